namespace Kelvar;

/// <summary>Tells that Sign in with Apple has failed.</summary>
public sealed partial class AppleErrorPopupHandler : LoginPopup
{
    public Action? OnClose { get; set; }

    public static void Show(Action? onClose) => Open<AppleErrorPopupHandler>().OnClose = onClose;

    public void ClosePopup()
    {
        if (IsOpen)
        {
            Close();
            OnClose?.Invoke();
        }
    }
}
