using System.Text.Json;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Finds the harnesses and starts them.</summary>
public static class Harnesses
{
    /// <summary>By their names on the command line: "shop-gacha" for a ShopGachaTestHarness.</summary>
    public static SortedDictionary<string, Type> All => new(typeof(TestHarness).Assembly.GetTypes()
        .Where(type => !type.IsAbstract && type.IsSubclassOf(typeof(TestHarness)))
        .ToDictionary(type => JsonNamingPolicy.KebabCaseLower.ConvertName(type.Name.Replace("Test", "").Replace("Harness", ""))));

    /// <summary>False while the game has not come as far as the village: a harness needs the content that the boot loads.</summary>
    public static bool TryStart(Type harness)
    {
        if (!ApplicationFacade.TryGetModel<KelvarNavigationModel>(out var screen) || screen.CurrentView is not HomeView || SplashScreenView.IsShown)
        {
            return false;
        }

        Templates.Get(harness.Name).Instantiate(null);
        return true;
    }
}
