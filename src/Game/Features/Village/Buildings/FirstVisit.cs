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
        var visited = SocialManager.Services.GetPreference<List<string>>(Visited) ?? [];
        if (!visited.Contains(name))
        {
            Remember([.. visited, name]);
            ScreenGate.Offer(() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(
                Localization.Get($"global_unlock_{name}_content"),
                unread: () => Remember([.. (SocialManager.Services.GetPreference<List<string>>(Visited) ?? []).Where(other => other != name)])));
        }
    }

    private static void Remember(List<string> visited)
    {
        SocialManager.Services.SetPreference(Visited, visited);
        SocialManager.Services.SavePreferences();
    }
}
