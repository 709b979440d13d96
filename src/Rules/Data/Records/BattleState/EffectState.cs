/*
 * Describes what a lasting effect acts on, how many ticks it has left and which ability it came
 * from. ActiveAbilityState holds a list of these beside the index of the caster.
 */
namespace Kelvar.Data;

/// <summary>A running effect of an ability.</summary>
[Record]
public partial class EffectState
{
    [Field(1), Refers(To.Nothing)] public partial string? Uid { get; set; }
    [Field(2)] public partial int NbTicksRemaining { get; set; }

    /// <summary>-1 for an effect on the board.</summary>
    [Field(3)] public partial int DragonTargetIndex { get; set; }
    /// <summary>
    /// Nullable, unlike DragonTargetIndex, which uses -1 to say that no dragon is meant.
    /// </summary>
    [Field(4)] public partial Coordinates? BoardTargetCoords { get; set; }
    [Field(5)] public partial int StepId { get; set; }
    [Field(6)] public partial bool IsTargetPlayer { get; set; }
    [Field(7), Refers(To.Nothing)] public partial string? OriginalAbilityId { get; set; }
    [Field(8)] public partial short TurnCast { get; set; }
}
