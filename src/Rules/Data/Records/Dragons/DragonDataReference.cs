namespace Kelvar.Data;

/// <summary>Refers to a kind of dragon.</summary>
public sealed class DragonDataReference : DataReference<DragonData>;
