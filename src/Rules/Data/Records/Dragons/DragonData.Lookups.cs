/*
 * Resolves the names stored in the fields of DragonData to curves, tables, abilities and role tags
 * by asking the databases in Content. The getters for a single result return null while Content is
 * null; GetSubtags and GetRoles drop such nulls and return only what was found. Only the subtags
 * are kept between calls.
 */
namespace Kelvar.Data;

/// <content>The other content that a kind of dragon refers to.</content>
public partial class DragonData
{
    private List<BattleSubtag>? _cachedSubtags;

    public IntCurveData? GetHealthCurve() => Content?.Curves.GetIntCurve(HealthCurve);

    public IntCurveData? GetAttackCurve() => Content?.Curves.GetIntCurve(AttackCurve);

    public IntCurveData? GetDefenseCurve() => Content?.Curves.GetIntCurve(DefenseCurve);

    public IntCurveData? GetXpRequirementCurve() => Content?.Curves.GetIntCurve(XpCurve);

    public IntCurveData? GetFishCostCurve() => Content?.Curves.GetIntCurve(FishCostCurve);

    public IntCurveData? GetReleaseXpCurve() => Content?.Curves.GetIntCurve(ReleaseXpCurve);

    public DoubleCurveData? GetSizeCurve() => Content?.Curves.GetDoubleCurve(SizeCurve);

    public DoubleCurveData? GetCriticalChanceCurve() => Content?.Curves.GetDoubleCurve(CriticalChanceCurve);

    public DoubleTableData? GetSpeciesStatsModifiers() => Content?.Tables.GetTable<DoubleTableData>(SpeciesStatsModifiersTableId);

    public AbilityData? GetAbility() => Content?.Abilities.GetAbilityData(Ability);

    public BattleSpecialty? GetSpecialty() => Content?.BattleRoles.GetBattleSpecialty(SpecialtyId);

    public BattleSpecialty? GetSubSpecialty() => Content?.BattleRoles.GetBattleSpecialty(SubspecialtyId);

    public BattleRange? GetRange() => Content?.BattleRoles.GetBattleRange(RangeId);

    public BattleRange? GetSubRange() => Content?.BattleRoles.GetBattleRange(SubrangeId);

    /// <summary>
    /// The first call with a list of ids fixes the result, even an empty one, so Content and
    /// SubtagsId must be set before it. Callers share the kept list, so a change made by one shows
    /// up for the others.
    /// </summary>
    public List<BattleSubtag> GetSubtags() => SubtagsId is null
        ? []
        : _cachedSubtags ??= [.. SubtagsId.Select(id => Content?.BattleRoles.GetBattleSubtag(id)).OfType<BattleSubtag>()];

    /// <summary>All tags of the dragon's role: the main ones, the secondary ones, then the details.</summary>
    internal IEnumerable<IBattleTag> GetRoles() =>
        ((IBattleTag?[])[GetSpecialty(), GetRange(), GetSubSpecialty(), GetSubRange(), .. GetSubtags()]).OfType<IBattleTag>();
}
