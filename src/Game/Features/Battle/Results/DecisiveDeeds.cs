using Kelvar.Battle;
using Social;
using BattleTrackedData = Kelvar.Battle.BattleTrackedData;

namespace Kelvar;

/// <summary>What has decided a lost battle, as its own statistics tell. Each sentence says what to do about it.</summary>
internal static class DecisiveDeeds
{
    /// <summary>Who only waits for the right moment has found it by then.</summary>
    private const int ManyMoves = 5;

    /// <summary>As a share of the damage that the player has dealt.</summary>
    private const double MuchHealing = 0.2;

    /// <summary>As a share of all that the enemies have dealt.</summary>
    private const double MuchDamage = 0.2;

    /// <summary>Where the enemies strike alike, none of them is to blame.</summary>
    private const double FarMoreThanOthers = 1.5;

    /// <summary>An ability of the player that stood ready and was not used.</summary>
    public static string? TellWhatWaited(BattleTrackedData? battle) =>
        battle?.LongestWaits.Values.Where(static waited => waited.Value >= ManyMoves).OrderByDescending(static waited => waited.Value).ToList() is [var (dragon, moves), ..]
            ? Localization.Format("defeat_reason_waited", Name(dragon), moves)
            : null;

    /// <summary>What the enemies have done: struck back, healed, or else hit far harder than the others. Null when nobody stood out.</summary>
    public static string? TellWhoWon(BattleTrackedData? battle)
    {
        var turns = battle?.BattleTurnInfos.Values.ToList() ?? [];
        var dealt = Sum(static turn => [turn.BasicDamageDealtPerPlayerDragon, turn.AbilityDamageDealtPerPlayerDragon]).Values.Sum();
        var healed = battle?.HealedOthers.Values.ToDictionary() ?? [];
        var struck = Sum(static turn => [turn.BasicDamageDealtPerEnemyDragon, turn.AbilityDamageDealtPerEnemyDragon]);
        var struckBack = battle?.StruckBack.Values.ToDictionary() ?? [];
        var all = struck.Values.Sum();
        return struckBack.Values.Sum() > all * MuchDamage ? Tell("defeat_reason_struck_back", struckBack, static points => Numbers.Write(points))
            : healed.Values.Sum() > dealt * MuchHealing ? Tell("defeat_reason_healed", healed, static points => Numbers.Write(points), "defeat_reason_healed_behind")
            : struck.Count > 1 && struck.Values.Max() > Math.Max(all * MuchDamage, struck.Values.Average() * FarMoreThanOthers) ? Tell("defeat_reason_struck", struck, points => Numbers.Percent(Math.Round(points * 100.0 / all)), "defeat_reason_struck_behind")
            : null;

        Dictionary<BattleDragonModel, int> Sum(Func<BattleTrackedData.BattleTurnInfo, IEnumerable<BattleTrackedData.DragonValues>> counted) =>
            turns.SelectMany(counted).SelectMany(static values => values.Values).AggregateBy(static entry => entry.Key, 0, static (sum, entry) => sum + entry.Value).ToDictionary();
    }

    private static string Tell(string key, Dictionary<BattleDragonModel, int> deeds, Func<int, string> write, string? keyBehind = null)
    {
        var (dragon, points) = deeds.MaxBy(static deed => deed.Value);
        return Localization.Format(keyBehind is not null && IsOutOfReach(dragon) ? keyBehind : key, Name(dragon), write(points));
    }

    /// <summary>Others stand before it and catch most gems, so that it can't be the first to fall.</summary>
    private static bool IsOutOfReach(BattleDragonModel enemy)
    {
        var before = enemy.Battle.BattleSystem.AllEnemyDragons.FindAll(other => other.Data.Row < enemy.Data.Row);
        var columns = Enumerable.Range(0, BattleSystem.GridWidth).Where(enemy.IsOver).ToList();
        return columns.Count(column => before.Exists(other => other.IsOver(column))) * 2 > columns.Count;
    }

    private static string Name(BattleDragonModel dragon) => WayToGrow.Name(dragon.Data.Data);
}
