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

    /// <summary>As a share of all the health that the enemies have taken.</summary>
    private const double MuchDamage = 0.2;

    /// <summary>Each of them, on average. Where the enemies strike alike, none of them is to blame.</summary>
    private const double FarMoreThanOthers = 1.5;

    /// <summary>An ability of the player that stood ready and was not used.</summary>
    public static string? TellWhatWaited(BattleTrackedData? battle) =>
        battle?.LongestWaits.Values.Where(static waited => waited.Value >= ManyMoves).OrderByDescending(static waited => waited.Value).ToList() is [var (dragon, moves), ..]
            ? Localization.Format("defeat_reason_waited", Name(dragon), moves)
            : null;

    /// <summary>What the enemies have done: struck back, healed, or else hit far harder than the others. Null when nobody stood out.</summary>
    public static string? TellWhoWon(BattleTrackedData? battle)
    {
        var dealt = battle?.BattleTurnInfos.Values.SelectMany(static turn => turn.BasicDamageDealtPerPlayerDragon.Values.Concat(turn.AbilityDamageDealtPerPlayerDragon.Values))
            .Sum(static blow => blow.Value);
        var healed = battle?.HealedOthers.Values.ToDictionary() ?? [];
        var struck = battle?.Taken.Values.ToDictionary() ?? [];
        var struckBack = battle?.StruckBack.Values.ToDictionary() ?? [];
        var all = struck.Values.Sum();
        var hardest = GroupByName(struck).Where(alike => StandsOut(alike.Sum(static deed => deed.Value), alike.Count())).SelectMany(static alike => alike).ToList();
        return struckBack.Values.Sum() > all * MuchDamage ? Tell("defeat_reason_struck_back", struckBack)
            : healed.Values.Sum() > dealt * MuchHealing ? Tell("defeat_reason_healed", healed, "defeat_reason_healed_behind")
            : hardest.Count > 0 ? Tell("defeat_reason_struck", hardest, "defeat_reason_struck_behind")
            : null;

        bool StandsOut(int points, int members) =>
            points > all * MuchDamage && points * (double)(struck.Count - members) > (all - points) * (double)members * FarMoreThanOthers;
    }

    /// <summary>The player tells enemies apart by their names, so all of one name answer for each other.</summary>
    private static IEnumerable<IGrouping<string, KeyValuePair<BattleDragonModel, int>>> GroupByName(IEnumerable<KeyValuePair<BattleDragonModel, int>> deeds) =>
        deeds.Where(static deed => deed.Value > 0).GroupBy(static deed => deed.Key.DragonId);

    private static string Tell(string key, IEnumerable<KeyValuePair<BattleDragonModel, int>> deeds, string? keyBehind = null)
    {
        var culprits = GroupByName(deeds).MaxBy(static alike => alike.Sum(static deed => deed.Value))!.Select(static deed => deed.Key).ToList();
        var name = Name(culprits[0]);
        return Localization.Format(keyBehind is not null && culprits.TrueForAll(IsOutOfReach) ? keyBehind : key, culprits.Count > 1 ? $"{name} {Numbers.Times(culprits.Count)}" : name);
    }

    /// <summary>Others stand before it and catch all gems, so that it can't be the first to fall. Who stood before those of earlier waves is forgotten.</summary>
    private static bool IsOutOfReach(BattleDragonModel enemy)
    {
        var wave = enemy.Battle.BattleSystem.AllEnemyDragons;
        var before = wave.FindAll(other => other.Data.Row < enemy.Data.Row);
        var columns = Enumerable.Range(0, BattleSystem.GridWidth).Where(enemy.IsOver).ToList();
        return wave.Contains(enemy) && columns.TrueForAll(column => before.Exists(other => other.IsOver(column)));
    }

    private static string Name(BattleDragonModel dragon) => WayToGrow.Name(dragon.Data.Data);
}
