using Kelvar.Battle;
using Kelvar.Data;
using Social;
using BattleTrackedData = Kelvar.Battle.BattleTrackedData;

namespace Kelvar;

/// <summary>What makes a duel hard, as far as a look at both teams can tell. Power alone doesn't.</summary>
internal static class DuelReason
{
    private const string Striker = "role_damager_title";
    private const string Healer = "role_healer_title";

    /// <summary>As a share of the damage that the player has dealt.</summary>
    private const double MuchHealing = 0.2;

    /// <summary>As a share of all that the opponents have dealt. Where they strike alike, none of them is to blame.</summary>
    private const double MuchDamage = 0.3;

    /// <param name="seen">Those defenders that the player has seen.</param>
    /// <param name="defenders">How many there are.</param>
    /// <returns>One short sentence, or null when there is nothing in particular.</returns>
    public static string? Find(IReadOnlyCollection<DragonData> team, IReadOnlyList<DragonData> seen, int defenders)
    {
        var unanswered = seen.Select(static kind => kind.ClassType).Where(color => BattleUtil.DragonClassWeaknesses.TryGetValue(color, out var answer)
            && !team.Any(member => member.ClassType == answer)).ToList();
        return unanswered is [var color, ..] ? Localization.Format("arena_reason_colour", Sign(color), Sign(BattleUtil.DragonClassWeaknesses[color]))
            : Count(Striker) * 2 > defenders ? Localization.Get("arena_reason_strikers")
            : Count(Healer) > 0 ? Localization.Get("arena_reason_healer")
            : defenders > team.Count ? Localization.Format("arena_reason_number", defenders, team.Count)
            : null;

        int Count(string role) => seen.Count(kind => kind.GetSpecialty()?.NameLocKey == role);
    }

    /// <summary>What the lost duel itself has shown: who kept them on their feet, or else who hit far harder than the others. Null when nobody stood out.</summary>
    public static string? Explain(BattleTrackedData? duel)
    {
        var turns = duel?.BattleTurnInfos.Values.ToList() ?? [];
        var dealt = Sum(static turn => [turn.BasicDamageDealtPerPlayerDragon, turn.AbilityDamageDealtPerPlayerDragon]).Values.Sum();
        var healed = Sum(static turn => [turn.PointsHealedPerEnemyDragon]);
        var struck = Sum(static turn => [turn.BasicDamageDealtPerEnemyDragon, turn.AbilityDamageDealtPerEnemyDragon]);
        return healed.Values.Sum() > dealt * MuchHealing ? Tell("arena_reason_healed", healed, static (points, _) => Numbers.Write(points))
            : struck.Count > 0 && struck.Values.Max() > struck.Values.Sum() * MuchDamage ? Tell("arena_reason_struck", struck, static (points, all) => Numbers.Percent(Math.Round(points * 100.0 / all)))
            : null;

        Dictionary<BattleDragonModel, int> Sum(Func<BattleTrackedData.BattleTurnInfo, IEnumerable<BattleTrackedData.DragonValues>> counted) =>
            turns.SelectMany(counted).SelectMany(static values => values.Values).AggregateBy(static entry => entry.Key, 0, static (sum, entry) => sum + entry.Value).ToDictionary();
    }

    private static string Tell(string key, Dictionary<BattleDragonModel, int> deeds, Func<int, int, string> describe)
    {
        var (dragon, points) = deeds.MaxBy(static deed => deed.Value);
        return Localization.Format(key, Sign(dragon.Data.Data.ClassType) + LocalizationUtils.GetDragonName(dragon.DragonId), describe(points, deeds.Values.Sum()));
    }

    private static string Sign(DragonClass color) => $"<sprite={(int)FontUtil.GetFontIconFromClass(color)}>";
}
