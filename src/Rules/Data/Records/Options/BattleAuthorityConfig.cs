namespace Kelvar.Data.OnlineOptions;

/// <summary>How many moves are sent to the server at once.</summary>
[Record]
public partial class BattleAuthorityConfig
{
    [Field(1)] public partial int ValidationBatchCount { get; set; }
    [Field(2)] public partial short AuthorityFilter { get; set; }

    public BattleAuthorityConfig() => ValidationBatchCount = 1;
}
