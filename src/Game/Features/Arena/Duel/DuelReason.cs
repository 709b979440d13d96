using Kelvar.Battle;
using Kelvar.Data;
using Social;

namespace Kelvar;

/// <summary>What makes a duel hard, as far as a look at both teams can tell. Power alone doesn't.</summary>
internal static class DuelReason
{
    private const string Striker = "role_damager_title";
    private const string Healer = "role_healer_title";

    /// <param name="seen">Those defenders that the player has seen.</param>
    /// <param name="defenders">How many there are.</param>
    /// <returns>One short sentence, or null when there is nothing in particular.</returns>
    public static string? Find(IReadOnlyCollection<DragonData> team, IReadOnlyList<DragonData> seen, int defenders)
    {
        var unanswered = seen.Select(static kind => kind.ClassType).Where(color => BattleUtil.DragonClassWeaknesses.TryGetValue(color, out var answer)
            && !BattleUtil.IsStrongAgainstItsWeakness(color) && !team.Any(member => member.ClassType == answer)).ToList();
        return unanswered is [var color, ..] ? Localization.Format("arena_reason_colour", Sign(color), Sign(BattleUtil.DragonClassWeaknesses[color]))
            : Count(Striker) * 2 > defenders ? Localization.Get("arena_reason_strikers")
            : Count(Healer) > 0 ? Localization.Get("arena_reason_healer")
            : defenders > team.Count ? Localization.Format("arena_reason_number", defenders, team.Count)
            : null;

        int Count(string role) => seen.Count(kind => kind.GetSpecialty()?.NameLocKey == role);
    }

    private static string Sign(DragonClass color) => $"<sprite={(int)FontUtil.GetFontIconFromClass(color)}>";
}
