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
        if (!FindVisited().Contains(name))
        {
            Remember([.. FindVisited(), name]);
            var purpose = $"global_unlock_{name}_content";
            ScreenGate.Offer(() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(Localization.Get(purpose), unread: () =>
            {
                if (BattleRemarks.TakeBack(purpose))
                {
                    Remember([.. FindVisited().Where(other => other != name)]);
                }
            }));
        }
    }

    private static List<string> FindVisited() => SocialManager.Services.GetPreference<List<string>>(Visited) ?? [];

    private static void Remember(List<string> visited)
    {
        SocialManager.Services.SetPreference(Visited, visited);
        SocialManager.Services.SavePreferences();
    }
}
