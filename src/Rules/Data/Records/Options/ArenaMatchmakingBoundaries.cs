namespace Kelvar.Data.OnlineOptions;

/// <summary>The trophy range of one search.</summary>
[Record]
public partial class ArenaMatchmakingBoundaries
{
    [Field(1)] public partial int LowerTrophiesRange { get; set; }
    [Field(2)] public partial int HigherTrophiesRange { get; set; }
}
