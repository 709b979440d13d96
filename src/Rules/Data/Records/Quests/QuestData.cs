/*
 * Describes a plain quest as its type and a list of battles, which starts empty rather than null.
 */
namespace Kelvar.Data;

/// <summary>A plain quest.</summary>
[Record]
public partial class QuestData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial QuestType Type { get; set; }
    [Field(3)] public partial List<QuestMissionInfo>? QuestMissionInfos { get; set; }

    public void SetupFields() => QuestMissionInfos = [];
}
