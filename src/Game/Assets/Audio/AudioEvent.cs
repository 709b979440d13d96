namespace AudioSystem;

/// <summary>How one sound of the game plays: which recordings, how loud, and how many at once.</summary>
public abstract class AudioEvent(string name)
{
    public string Name { get; } = name;

    public AudioGroup? Group { get; init; }

    /// <summary>Larger numbers win when all voices are busy.</summary>
    public int Priority { get; init; }

    /// <summary>Below 1 is no limit.</summary>
    public int MaxSimultaneousSounds { get; init; } = -1;

    /// <summary>Sets the source up and starts it.</summary>
    public abstract void Play(AudioSource source);

    /// <summary>Called once a frame while the source is claimed.</summary>
    public abstract void UpdateSource(AudioSource source);
}
