using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>After a defeat: shows the player's best dragons, and the way to make them better.</summary>
public sealed class DefeatRedirectionRosterPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public IReadOnlyList<string> BestDragonsUids { get; set; } = [];

    /// <summary>What the player could have done better. None when there is nothing in particular.</summary>
    public string? Reason { get; set; }

    /// <summary>What would help most. None when there is nothing in particular.</summary>
    public WayToGrow? Way { get; set; }

    /// <summary>Guests can't be trained.</summary>
    public bool HadGuests { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_post_battle_defeat_tip_title");
        PopupView.InfoBox.DefeatRedirectionRoster.Show(BestDragonsUids);
        PopupView.InfoBox.InfoText.Show(Reason != null || Way != null
            ? Localization.Format("popup_post_battle_defeat_way", string.Join(' ', new[] { Reason, Way?.Text }.OfType<string>()))
            : Localization.Get(HadGuests ? "popup_post_battle_defeat_with_guests" : "popup_post_battle_defeat_level_dragons"));
        PopupView.InfoBox.Show();
        if (Way is { PlaceKey: { } place })
        {
            PopupView.MultiVerticalButtons.ShowButtons([new(GoToRoster, "popup_goto_roster_btn", null, Swatches.Buttons.GetDefault())]);
            PopupView.ConfirmationButton.ShowButton(new(GoThere, place, null, Swatches.Buttons.GetConfirmActive()));
        }
        else
        {
            PopupView.ConfirmationButton.ShowButton(new(GoToRoster, "popup_goto_roster_btn", null, Swatches.Buttons.GetConfirmActive()));
        }

        PopupView.Close.Show();
        base.OnShow();
    }

    private void GoThere()
    {
        Close();
        Way!.Go();
    }

    /// <summary>To the very dragon that the advice speaks of.</summary>
    private void GoToRoster()
    {
        if (Way is { PlaceKey: null })
        {
            GoThere();
            return;
        }

        Close();
        ApplicationFacade.GetManager<KelvarNavigationManager>().LoadMenuViewsWith<BookOfDragonsView>(removeLoadScreen: true);
    }
}
