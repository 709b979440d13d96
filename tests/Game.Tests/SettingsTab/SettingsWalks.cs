using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.SettingsTab;

internal static class SettingsWalks
{
    [Walk("veteran", "settings-film", "settings-rate")]
    public static void WatchAndRate(Tourist tourist)
    {
        ApplicationFacade.GetManager<RewardVideoManager>().WatchVideoForPlacement(PlacementCategory.HomeView);
        tourist.Pass(1.3f);
        tourist.Stop("settings-film");
        tourist.Film("settings-film-strip", seconds: 6);
        tourist.Until(() => Tourist.Screen.OutsideScreen == null);
        tourist.Settle();

        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<RateAppPopupHandler>(out _);
        tourist.WaitForPopup<RateAppPopupHandler>();
        tourist.Pass(1);
        tourist.Stop("settings-rate");
    }

    [Walk("veteran", "arena-settings", "settings-credits", "settings-questions", "settings-conversation")]
    public static void AskForHelp(Tourist tourist)
    {
        tourist.Tap("ring");
        tourist.Tap("settingsTab");
        tourist.Settle();
        tourist.Stop("arena-settings");
        tourist.Tap("credits");
        tourist.Until(() => tourist.FindAll("paragraph").Count > 0);
        tourist.Settle();
        tourist.Stop("settings-credits");
        tourist.Back();

        TestGame.Application.OpenFaq.Invoke();
        tourist.Tap("SupportQuestion");
        tourist.Settle();
        tourist.Stop("settings-questions");
        tourist.Tap("conversationTab");
        tourist.Tap("draft");
        tourist.Type("My <b>dragon</b> has eaten all the fish. Is that normal?");
        tourist.Tap("send");
        tourist.Until(() => tourist.FindAll("SupportAnswer").Count == 1);
        tourist.Settle();
        tourist.Stop("settings-conversation");
    }
}
