namespace Kelvar.Data;

/// <summary>A box with a fixed stock of items, drawn one by one until it is empty.</summary>
[Record]
public partial class DraftBoxData : IComponent, IIdentifiableData
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }

    /// <summary>By the id of their reward.</summary>
    [Field(5)] public partial OrderedDictionary<string, DraftBoxItem>? ItemList { get; set; }

    public void SetupFields() => ItemList = [];
}
