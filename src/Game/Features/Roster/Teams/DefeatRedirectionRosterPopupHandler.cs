using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>After a defeat: shows the player's best dragons, and the way to make them better.</summary>
public sealed class DefeatRedirectionRosterPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public IReadOnlyList<string> BestDragonsUids { get; set; } = [];

    /// <summary>Guests can't be trained.</summary>
    public bool HadGuests { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_post_battle_defeat_tip_title");
        PopupView.InfoBox.DefeatRedirectionRoster.Show(BestDragonsUids);
        PopupView.InfoBox.InfoText.ShowWithLocalization(HadGuests ? "popup_post_battle_defeat_with_guests" : "popup_post_battle_defeat_level_dragons");
        PopupView.InfoBox.Show();
        PopupView.ConfirmationButton.ShowButton(new(GoToRoster, "popup_goto_roster_btn", null, Swatches.Buttons.GetConfirmActive()));
        PopupView.Close.Show();
        base.OnShow();
    }

    private void GoToRoster()
    {
        Close();
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<BookOfDragonsView>(removeLoadScreen: true);
    }
}
