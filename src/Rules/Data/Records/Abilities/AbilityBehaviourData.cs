namespace Kelvar.Data;

/// <summary>One step of an effect: which behaviour runs, and on which trigger.</summary>
[Record]
public partial class AbilityBehaviourData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2)] public partial int StepId { get; set; }

    /// <summary>The behaviour in the same entity that runs; empty for the first of its kind.</summary>
    [Field(3), Refers(To.Nothing)] public partial string? BehaviourGuid { get; set; }
    [Field(4)] public partial AbilityContextType BehaviourType { get; set; }
    [Field(5)] public partial TriggerType ApplicationTrigger { get; set; }

    /// <summary>Names a curve over the caster's stars that replaces the amount.</summary>
    [Field(6), Refers(To.FractionCurve)] public partial string? BehaviourInput { get; set; }
    [Field(7)] public partial double BehaviourInputAmount { get; set; }

    /// <summary>Names a curve over the caster's stars that replaces the trigger's amount.</summary>
    [Field(8), Refers(To.FractionCurve)] public partial string? TriggerInput { get; set; }
    [Field(9)] public partial double TriggerInputAmount { get; set; }

    /// <summary>Runs only after another step has unlocked it.</summary>
    [Field(10)] public partial bool IsLocked { get; set; }
    [Field(11)] public partial TurnRestriction TriggerTurn { get; set; }
    [Field(12)] public partial bool IsMultiAbilityBehaviour { get; set; }

    internal AbilityBehaviourData Copy() => (AbilityBehaviourData)MemberwiseClone();
}
