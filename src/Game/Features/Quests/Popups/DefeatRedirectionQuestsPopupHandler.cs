using Zodireru.Navigation;

namespace Kelvar;

/// <summary>After a defeat, when the dragons can't grow for want of means: points to the quests.</summary>
public sealed class DefeatRedirectionQuestsPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_post_battle_defeat_tip_title");
        PopupView.InfoBox.DefeatRedirectionQuests.Show();
        PopupView.InfoBox.InfoText.ShowWithLocalization("popup_post_battle_defeat_collect_resources");
        PopupView.InfoBox.Show();
        PopupView.ConfirmationButton.ShowButton(new(GoToQuests, "popup_goto_quests", null, Swatches.Buttons.GetConfirmActive()));
        PopupView.Close.Show();
        base.OnShow();
    }

    private void GoToQuests()
    {
        Close();
        TieredQuestView.TryOpen();
    }
}
