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
            SocialManager.Services.SetPreference<List<string>>(Visited, [.. visited, name]);
            SocialManager.Services.SavePreferences();
            ScreenGate.Offer(() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(Localization.Get($"global_unlock_{name}_content")));
        }
    }
}
