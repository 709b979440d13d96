/*
 * Gathers the animator parameter names, state names and tuning values that the care stage and its
 * touch area share, so that both address the dragon's animator with the same strings.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The names in a dragon's animation at home, and how lively it is there.</summary>
public sealed partial class NurturingConfig : Component
{
    public const string FingerXParam = "finger_x";
    public const string FingerYParam = "finger_y";
    public const string PetDragonParam = "pet";
    public const string AnnoyDragonParam = "angry";
    public const string GreetDragonParam = "hop";
    public const string DragonIdleBreakParam = "idle_break";
    public const string DragonBlinkParam = "blink";
    public const string EvolveDragonParam = "evolve";
    public const string SwayDragonParam = "swing";
    public const string IdleState = "idle_nurturing_neutral";
    public const string LevelUpState = "level_up";
    public const string ShowWingsState = "show_wings";
    public const string GatheringState = "gathering";

    /// <summary>The least and the most seconds between two.</summary>
    [Authored] public Vector2 BlinkInterval { get; set; } = new(1, 7);
    [Authored] public Vector2 IdleBreakInterval { get; set; } = new(5, 15);

    /// <summary>
    /// The tap that reaches this count annoys the dragon and starts the count again. At 3 it hops
    /// twice, then gets angry; at 1 each counted tap annoys it.
    /// </summary>
    [Authored] public int AnnoyNumberOfTaps { get; set; } = 1;
    /// <summary>
    /// Halved before use.
    /// </summary>
    [Authored] public float FollowFingerBlendSpeed { get; set; } = 20;
}
