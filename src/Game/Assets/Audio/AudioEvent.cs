using Kelvar.Engine;

namespace AudioSystem;

public delegate void DoneFadingDelegate(AudioSource source);

/// <summary>How one sound of the game plays: which recordings, how loud, and how many at once.</summary>
public abstract class AudioEvent(string name)
{
    public string Name { get; } = name;

    public AudioGroup? Group { get; init; }

    /// <summary>Larger numbers win when all voices are busy.</summary>
    public int Priority { get; init; }

    /// <summary>Below 1 is no limit.</summary>
    public int MaxSimultaneousSounds { get; init; } = -1;

    /// <summary>The volume that it shares with other sounds.</summary>
    public SoundGroup? OutputMixer { get; init; }

    /// <summary>Sets the source up and starts it.</summary>
    public abstract void Play(AudioSource source);

    /// <summary>Called once a frame while the source is claimed.</summary>
    public abstract void UpdateSource(AudioSource source);

    /// <summary>A fade belongs to the source, so that two copies of a sound can fade in opposite ways.</summary>
    public void FadeOut(AudioSource source, float duration, DoneFadingDelegate? doneFadeCallback = null) => source.Fade(0, duration, doneFadeCallback);

    /// <summary>Starts the source if it rests. A volume of 1 is the sound's own.</summary>
    public void FadeIn(AudioSource source, float duration, float targetVolume, DoneFadingDelegate? doneFadeCallback = null)
    {
        source.Start(level: 0);
        source.Fade(targetVolume, duration, doneFadeCallback);
    }
}
