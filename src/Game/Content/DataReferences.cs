using Kelvar.Data;

namespace Kelvar;

/// <summary>Refers to a kind of dragon.</summary>
public sealed class DragonDataReference : DataReference<DragonData>;

/// <summary>Refers to a box of the draws.</summary>
public sealed class DraftBoxReference : DataReference<DraftBoxData>;

/// <summary>Refers to a curve of whole numbers.</summary>
public sealed class IntCurveDataReference : DataReference<IntCurveData>;

/// <summary>Refers to a curve of fractions.</summary>
public sealed class DoubleCurveDataReference : DataReference<DoubleCurveData>;

/// <summary>Refers to a quest line.</summary>
public sealed class TieredQuestDataReference : DataReference<TieredQuestData>;

/// <summary>Refers to a reward.</summary>
public sealed class RewardsDatabaseReference : DataReference<RewardTypeData>;
