namespace Kelvar.Engine;

/// <summary>Sounds that share a volume, such as all music.</summary>
public sealed class SoundGroup(string name)
{
    public string Name { get; } = name;

    public float Volume { get; set; } = 1;
}
