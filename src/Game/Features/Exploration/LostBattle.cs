using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar;

/// <summary>What a defeat can teach, kept until the player is back where he can try again.</summary>
/// <param name="Team">Those that fought. Some may be guests that others had lent him.</param>
/// <param name="Reason">Why it was lost. None when it isn't known.</param>
/// <param name="WasTooWeak">Whoever fights again with the same team is likely to lose again.</param>
/// <param name="HadRules">The battle asked for certain dragons, so that the usual team wasn't in it.</param>
public sealed record LostBattle(IReadOnlyList<PlayerDragonData> Team, string? Reason = null, bool WasTooWeak = false, bool HadRules = false)
{
    public bool HadGuests => Team.Any(static member => member.IsGuest);

    /// <returns>Null for a battle that was won or fled, or whose great dragon keeps its wounds: that one says so itself.</returns>
    public static LostBattle? Remember(BattleModel battle) =>
        battle.SetupInfo.Type.IsAlpha() || battle.BattleInstanceData?.CurrentState != BattleGameState.Lost
            ? null
            : new(
                [.. battle.PlayerTeam.OfType<PlayerDragonData>()],
                DefeatReason.Find(battle),
                WasTooWeak: Chances.Compare(battle.PlayerTeam.OfType<PlayerDragonData>(), battle.SetupInfo.EnemyTeamPower, EnemyColors.Of(battle)) == Chances.Hard,
                HadRules: !string.IsNullOrEmpty(battle.Data.RawData?.TeamRestrictionId));
}
