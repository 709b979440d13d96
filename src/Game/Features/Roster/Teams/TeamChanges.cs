using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a player has changed in an editor of teams and not yet confirmed when he goes back.</summary>
public static class TeamChanges
{
    /// <summary>Backing out of the question leads back to the editor.</summary>
    public static void AskWhatBecomesOfThem(Action keep, Action drop)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<YesNoPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("roster_team_changed_title", "roster_team_changed_content");
        (popup.ConfirmButtonLocalizationKey, popup.CancelButtonLocalizationKey) = ("roster_team_changed_keep", "roster_team_changed_drop");
        popup.ShowClose = true;
        popup.Question.Then(keep).Otherwise(why =>
        {
            if (why == Hindrance.Declined)
            {
                drop();
            }
        });
    }
}
