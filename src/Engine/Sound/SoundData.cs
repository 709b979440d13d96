namespace Kelvar.Engine;

/// <summary>How one recording is played.</summary>
public sealed class SoundData
{
    public float Volume { get; init; } = 1;

    public bool Loop { get; init; }

    /// <summary>By how much its pitch may differ each time: 0.05 is up to a twentieth.</summary>
    public float Vary { get; init; }

    /// <summary>Seconds in which it grows at its beginning.</summary>
    public float FadeIn { get; init; }

    /// <summary>Seconds in which it dies away at its end.</summary>
    public float FadeOut { get; init; }

    /// <summary>Sounds of one group may push each other out, the less important first.</summary>
    public string? Group { get; init; }

    public int Priority { get; init; }

    /// <summary>How many of it play at once; below 1 is no limit.</summary>
    public int AtOnce { get; init; } = -1;
}
