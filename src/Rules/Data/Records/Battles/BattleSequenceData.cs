namespace Kelvar.Data;

/// <summary>A chain of battles, fought in order.</summary>
[Record]
public partial class BattleSequenceData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.QuestBattle)] public partial List<string>? Battles { get; set; }

    public void SetupFields() => Battles = [];
}
