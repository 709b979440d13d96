namespace AudioSystem;

/// <summary>Sounds that share a limit, and of which one gives way to another when all voices are busy.</summary>
public sealed class AudioGroup(string name, int maxSimultaneousSounds = -1)
{
    public string Name { get; } = name;

    /// <summary>Below 1 is no limit.</summary>
    public int MaxSimultaneousSounds { get; } = maxSimultaneousSounds;
}
