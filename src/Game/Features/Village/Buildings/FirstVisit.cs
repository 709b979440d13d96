/*
 * Shows a text about a building's purpose on the first visit and keeps the names of visited
 * buildings in a saved preference list. Welcome reads that list first, and the outcome of its
 * offer decides whether the name is added, removed or left alone.
 */
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Says what a building is for to whoever comes there for the first time. Where a lesson begins, that tells it.</summary>
internal static class FirstVisit
{
    private const string Visited = "Visited buildings";

    public static void Welcome(BuildingType building)
    {
        var name = building.ToString().ToLowerInvariant();
        if (BattleRemarks.HasHeardAll || FindVisited().Contains(name))
        {
            return;
        }

        var purpose = $"global_unlock_{name}_content";
        ScreenGate.Offer(
            () => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(Localization.Get(purpose), seen: Remember, unread: () =>
            {
                // A text taken back unread makes the building count as unvisited, so the next
                // Welcome can offer it again.
                if (FindVisited().Contains(name) && BattleRemarks.TakeBack(purpose))
                {
                    Save([.. FindVisited().Where(other => other != name)]);
                }
            }),
            otherwise: () =>
            {
                // During a tutorial the text is given up for good.
                if (ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive())
                {
                    Remember();
                }
            });

        // Union keeps a name from being listed twice.
        void Remember() => Save([.. FindVisited().Union([name])]);
    }

    private static List<string> FindVisited() => SocialManager.Services.GetPreference<List<string>>(Visited) ?? [];

    private static void Save(List<string> visited)
    {
        SocialManager.Services.SetPreference(Visited, visited);
        SocialManager.Services.SavePreferences();
    }
}
