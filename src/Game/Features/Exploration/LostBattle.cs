using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <summary>What a defeat can teach, kept until the player is back where he can try again.</summary>
/// <param name="HadGuests">Whether he fought with dragons that others had lent him.</param>
/// <param name="Reason">What he could have done better. None when it isn't known, and when his dragons were just too weak.</param>
public sealed record LostBattle(bool HadGuests = false, string? Reason = null)
{
    /// <returns>Null for a battle that was won or fled, or whose great dragon keeps its wounds: that one says so itself.</returns>
    public static LostBattle? Remember(BattleModel battle) =>
        battle.SetupInfo.Type.IsAlpha() || battle.BattleInstanceData?.CurrentState != BattleGameState.Lost
            ? null
            : new(battle.PlayerTeam.Exists(static dragon => dragon is { IsGuest: true }), WasTooWeak(battle) ? null : DefeatReason.Find(battle));

    /// <summary>A team with free places could have been stronger.</summary>
    private static bool WasTooWeak(BattleModel battle) =>
        battle.PlayerTeam.OfType<PlayerDragonData>().Count() == PlayerTeamData.TeamSize && Chances.Compare(battle.SetupInfo.PlayerTeamPower, battle.SetupInfo.EnemyTeamPower) == Chances.Hard;
}
