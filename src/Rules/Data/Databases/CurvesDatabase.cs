namespace Kelvar.Data;

/// <summary>Series of numbers that balance the game.</summary>
[EcsDatabase("Curves", "BIN_CURVES")]
public sealed class CurvesDatabase : EcsDatabase<CurvesDatabase>
{
    public override bool KeepEntityNameCache => true;

    /// <summary>The experience from each player level to the next.</summary>
    public IntCurveData? PlayerXpForLevelUpCurve { get; private set; }

    public override void BuildCache() => PlayerXpForLevelUpCurve = GetIntCurveById("xp required to level up");

    public IntCurveData? GetIntCurve(string? entityGuid) => FindByGuid<IntCurveData>(entityGuid);

    public IntCurveData? GetIntCurveById(string? curveId) => FindByName<IntCurveData>(curveId);

    public DoubleCurveData? GetDoubleCurve(string? entityGuid) => FindByGuid<DoubleCurveData>(entityGuid);

    public DoubleCurveData? GetDoubleCurveById(string? curveId) => FindByName<DoubleCurveData>(curveId);

    /// <summary>The player level that an amount of experience makes. Nothing yet is level 1.</summary>
    public int GetPlayerLevel(int exp)
    {
        if (exp < 0 || PlayerXpForLevelUpCurve?.Curve is not { } steps)
        {
            return 0;
        }

        var (level, sum) = (0, 0);
        foreach (var step in steps)
        {
            sum += step;
            level++;
            if (exp < sum)
            {
                break;
            }
        }

        return level;
    }

    /// <summary>The experience at which a player level begins.</summary>
    public int GetXpForPlayerLevel(int level) => PlayerXpForLevelUpCurve?.Curve?.Take(level - 1).Sum() ?? 0;
}
