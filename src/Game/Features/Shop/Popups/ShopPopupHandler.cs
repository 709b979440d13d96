/*
 * Fills the popup of an offer with its title, reward cards, optional subtitle and confirm button,
 * from properties that must be set before OnShow reads them.
 */
namespace Kelvar;

/// <summary>Lists all that an offer gives, and sells it.</summary>
public sealed class ShopPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public string? TitleText { get; set; }

    public string SubtitleText { get; set; } = "";

    public string? ButtonText { get; set; }

    public IReadOnlyList<string> RewardGuids { get; set; } = [];

    public override void OnShow()
    {
        PopupView.Title.Show(TitleText);
        PopupView.CardContainer.ShowRewards(RewardGuids);
        // The subtitle is optional: without one, Message.Show is simply not called.
        if (SubtitleText.Length > 0)
        {
            PopupView.Message.Show(SubtitleText);
        }

        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ButtonText: ButtonText, ButtonColor: Swatches.Buttons.GetConfirmActive()));
        PopupView.Close.Show();
        base.OnShow();
    }
}
