namespace Kelvar.Data;

/// <summary>Refers to a box of the draws.</summary>
public sealed class DraftBoxReference : DataReference<DraftBoxData>;
