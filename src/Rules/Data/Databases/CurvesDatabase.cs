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
}
