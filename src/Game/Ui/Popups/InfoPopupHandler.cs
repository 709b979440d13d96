/*
 * Fills its popup with a title, a message and a close block, which stand in the order of these
 * calls, and leaves any follow-up to the callback.
 */
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Says something and can only be closed.</summary>
public sealed class InfoPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string? TitleLocalizationKey { get; set; }

    public string? TitleText { get; set; }

    public string? MessageLocalizationKey { get; set; }

    public string? MessageText { get; set; }

    public Action? CloseCallback { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.Show(TitleLocalizationKey, TitleText);
        PopupView.Message.Show(MessageLocalizationKey, MessageText);
        PopupView.Close.Show();
        base.OnShow();
    }

    /// <summary>
    /// Runs on closing; a handler without a callback closes silently.
    /// </summary>
    public override void OnClose() => CloseCallback?.Invoke();
}
