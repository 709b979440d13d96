namespace Kelvar.Data;

/// <summary>A quest line that is played tier by tier.</summary>
[Record]
public partial class TieredQuestData : IComponent, IIdentifiableData
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial TieredQuestType QuestType { get; set; }
    [Field(4)] public partial List<TieredQuestTierInfo>? QuestTierInfoList { get; set; }
    [Field(5), Refers(To.Nothing)] public partial string? BattleSequenceId { get; set; }

    public void SetupFields() => QuestTierInfoList = [];

    /// <summary>Refers to a quest line.</summary>
    public sealed class TieredQuestDataReference : DataReference<TieredQuestData>;
}
