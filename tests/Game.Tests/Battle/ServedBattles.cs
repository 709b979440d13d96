using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Backend;

/// <summary>Battles on the map for tests that are about what comes before or after them.</summary>
internal static class ServedBattles
{
    /// <summary>Pays for the battle of a node, with the player's first team.</summary>
    public static void Start(ServedGame served, string node = "R1C1N1", BattleType type = BattleType.Exploration)
    {
        var team = ApplicationFacade.GetModel<PlayerModel>().GetTeam(0);
        var battle = served.Ask(ServedGame.Backend.GetBattle(new GetBattleRequest { BattleType = (int)type, BattleId = node, RestrictedTeam = team }));
        ApplicationFacade.GetEventBus<RefillEventBus>().UpdateBattleEnergies.Invoke(battle.UpdatedResources);
        served.ChangeOnServer(player => player.Battles.Pay(player.Battles.Current!));
    }

    /// <summary>Begins the battle and reports a victory, which the server is made to believe. It drops no loot.</summary>
    public static BattleEndResponse Win(ServedGame served, string node = "R1C1N1", BattleType type = BattleType.Exploration)
    {
        Start(served, node, type);
        served.ChangeOnServer(player => player.State.Battle = player.State.Battle! with { Enemies = null, Loot = [] });
        return served.Ask(ServedGame.Backend.BattleEnd(new BattleEndRequest(new BattleEndData { BattleType = type, BattleId = node, IsPlayerVictory = true })));
    }
}
