namespace Kelvar.Data;

/// <summary>Series of numbers that balance the game.</summary>
[EcsDatabase("Curves", "BIN_CURVES")]
public sealed class CurvesDatabase : EcsDatabase<CurvesDatabase>
{
    public const string RosterCapacity = "roster capacity";

    private const string EnergyCapacity = "energy max";
    private const string EggCapacity = "egg capacity";

    /// <summary>By which the player's room grows with his level.</summary>
    public static readonly IReadOnlyList<string> Capacities = [EnergyCapacity, EggCapacity, RosterCapacity];

    public override bool KeepEntityNameCache => true;

    /// <summary>The experience from each player level to the next.</summary>
    public IntCurveData? PlayerXpForLevelUpCurve { get; private set; }

    public override void BuildCache() => PlayerXpForLevelUpCurve = GetIntCurveById("xp required to level up");

    public IntCurveData? GetIntCurve(string? entityGuid) => FindByGuid<IntCurveData>(entityGuid);

    public IntCurveData? GetIntCurveById(string? curveId) => FindByName<IntCurveData>(curveId);

    public DoubleCurveData? GetDoubleCurve(string? entityGuid) => FindByGuid<DoubleCurveData>(entityGuid);

    public DoubleCurveData? GetDoubleCurveById(string? curveId) => FindByName<DoubleCurveData>(curveId);

    /// <summary>Of the map's energy.</summary>
    public int GetEnergyCapacity(int playerLevel) => GetIntCurveById(EnergyCapacity).Nearest(playerLevel - 1);

    /// <summary>Without what was bought on top, as with the next.</summary>
    public int GetEggCapacity(int playerLevel) => GetIntCurveById(EggCapacity).Nearest(playerLevel - 1);

    public int GetRosterCapacity(int playerLevel) => GetIntCurveById(RosterCapacity).Nearest(playerLevel - 1);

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
