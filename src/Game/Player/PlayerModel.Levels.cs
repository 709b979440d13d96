/*
 * Derives the level from the stored experience on each call and reads the capacities for it from
 * named curves. Nothing is cached here, so a change of Exp or CapacityState shows in the next
 * answer.
 */
using Kelvar.Data;

namespace Kelvar;

/// <content>The player's level and the room that comes with it.</content>
public sealed partial class PlayerModel
{
    private const string EggCapacity = "egg capacity";
    private const string RosterCapacity = "roster capacity";
    private const string EnergyMax = "energy max";

    public static int GetLevel(int exp) => CurvesDatabase.Get().GetPlayerLevel(exp);

    public static int GetMaxLevel() => CurvesDatabase.Get().PlayerXpForLevelUpCurve?.Count ?? 0;

    public static int GetXpForLevel(int level) => CurvesDatabase.Get().GetXpForPlayerLevel(level);

    public int GetCurrentLevel() => GetLevel(Exp);

    public int GetEggCapacityAtLevel(int level) => ReadCurve(EggCapacity, level) + (CapacityState?.ExtraEggStorage ?? 0);

    public int GetEggCapacity() => GetEggCapacityAtLevel(GetCurrentLevel());

    /// <summary>
    /// Both extras come on top of the curve and count as 0 while CapacityState is null.
    /// </summary>
    public int GetRosterCapacityAtLevel(int level) =>
        ReadCurve(RosterCapacity, level) + (CapacityState?.ExtraRosterStorage ?? 0) + (CapacityState?.ExtraVipRosterStorage ?? 0);

    public int GetRosterCapacity() => GetRosterCapacityAtLevel(GetCurrentLevel());

    /// <summary>
    /// With a curve of 10, 12, 15, level 2 gives 12, level 9 gives 15 and level 0 gives 10; a
    /// missing or empty curve gives 0.
    /// </summary>
    public int GetEnergyCapacityAtLevel(int level) => ReadCurve(EnergyMax, level);

    /// <summary>The last value holds for all higher levels.</summary>
    private static int ReadCurve(string name, int level) =>
        CurvesDatabase.Get().GetIntCurveById(name) is { Count: > 0 } curve ? curve[Math.Clamp(level - 1, 0, curve.Count - 1)] : 0;
}
