namespace Kelvar.Data;

/// <summary>Decides when the tips of the battle tags that name it are shown.</summary>
[Record]
public partial class TipTriggerData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial BattleMoment Moment { get; set; }
    [Field(3)] public partial List<TipTriggerCondition>? Conditions { get; set; }

    /// <summary>No condition is ever found to be met, so only a trigger without any fires, at every moment.</summary>
    public bool IsActivated(BattleRoleDatabase.BattleContextData contextData) => Conditions is not { Count: > 0 };
}
