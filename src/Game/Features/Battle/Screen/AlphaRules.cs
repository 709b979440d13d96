using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Explains a great dragon the first time that the player meets its species, and has the server remember that.</summary>
internal static class AlphaRules
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>None for a battle without one.</summary>
    public static BattleDragonData? FindAlpha(BattleModel battle) =>
        battle.GetWaveData(0).Dragons.Find(static enemy => enemy.Data.Species.IsAlphaSpecies());

    /// <param name="pause">Keeps the battle waiting while the player reads.</param>
    public static void ShowIfUnseen(BattleModel battle, Func<IDisposable> pause)
    {
        if (FindAlpha(battle) is { } alpha && !Player.IsAlphaRuleSeen(alpha.Data.Species))
        {
            ShowAlphaRulePopup(alpha.Data.Species, alpha.DragonId, pause());
        }
    }

    private static void ShowAlphaRulePopup(DragonSpecies species, string dragonId, IDisposable pause)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<AlphaRulePopupHandler>(out var popup);
        popup.Alpha = species;
        popup.AlphaId = dragonId;
        popup.Question.Finally(pause.Dispose);
        RequestAlphaRuleSeen(species);
    }

    private static void RequestAlphaRuleSeen(DragonSpecies species)
    {
        var request = ApplicationFacade.GetManager<IBackend>().AlphaRuleSeen(new AlphaRuleSeenRequest { AlphaSpecies = (int)species });
        request.AddFulfilled(static response => Player.SetAlphaRulesSeen(response.AlphaRulesSeen));
        request.AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, () => RequestAlphaRuleSeen(species), inBootstrap: false));
    }
}
