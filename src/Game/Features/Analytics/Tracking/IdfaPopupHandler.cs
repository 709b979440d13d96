using Zodireru.Navigation;

namespace Kelvar;

/// <summary>A question about tracking. It is answered once, and closing it without a button is a no.</summary>
public abstract class IdfaPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public Action? AcceptCallback { get; set; }

    public Action? RefuseCallback { get; set; }

    /// <summary>The answer is taken.</summary>
    public bool ConsumeInput { get; private set; }

    public void OnRespond(bool userAccepts)
    {
        if (!ConsumeInput)
        {
            ConsumeInput = true;
            Close();
            (userAccepts ? AcceptCallback : RefuseCallback)?.Invoke();
        }
    }

    public override void OnClose()
    {
        if (!ConsumeInput)
        {
            ConsumeInput = true;
            RefuseCallback?.Invoke();
        }
    }

    /// <param name="declineKey">None leaves only the button that accepts.</param>
    protected void Ask(string titleKey, string messageKey, string acceptKey, string? declineKey)
    {
        PopupView.Title.ShowWithLocalization(titleKey);
        PopupView.Message.ShowWithLocalization(messageKey);
        var accept = new ButtonsComponentBlock.ButtonDefinition(() => OnRespond(true), acceptKey, ButtonColor: Swatches.Buttons.GetConfirmActive());
        if (declineKey == null)
        {
            PopupView.ConfirmationButton.ShowButton(accept);
        }
        else
        {
            PopupView.YesNoButtons.ShowButtons(accept, new(() => OnRespond(false), declineKey, ButtonColor: Swatches.Buttons.GetDefault()));
        }

        RebuildLayout();
    }
}
