namespace Kelvar.Data;

/// <summary>The standing draws: daily, epic and one for each day of the week.</summary>
[Record]
public partial class GachaData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial Gacha? Daily { get; set; }
    [Field(3)] public partial Gacha? Epic { get; set; }
    [Field(4)] public partial Gacha? Monday { get; set; }
    [Field(5)] public partial Gacha? Tuesday { get; set; }
    [Field(6)] public partial Gacha? Wednesday { get; set; }
    [Field(7)] public partial Gacha? Thursday { get; set; }
    [Field(8)] public partial Gacha? Friday { get; set; }

    /// <summary>Not the draw of any day.</summary>
    [Field(9)] public partial Gacha? Weekend { get; set; }
    [Field(10)] public partial Gacha? Saturday { get; set; }
    [Field(11)] public partial Gacha? Sunday { get; set; }
}
