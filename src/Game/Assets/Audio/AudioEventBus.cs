/*
 * Events for music and effects on one bus; AudioManager invokes SfxEnabled or SfxDisabled here
 * when its Silence switch reports a change.
 */
using Kelvar.Core;

namespace Kelvar;

/// <summary>Music and sound effects, switched on and off.</summary>
public sealed class AudioEventBus : EventBus
{
    public readonly BusEvent PlayMusic = new();
    public readonly BusEvent StopMusic = new();
    public readonly BusEvent SfxEnabled = new();
    public readonly BusEvent SfxDisabled = new();
    public readonly BusEvent StopSfxLoop = new();
    public readonly BusEvent ResumeSfxLoop = new();
}
