namespace Kelvar.Engine;

/// <summary>How the recordings are mixed. Read from look/sounds.json, where a folder speaks for all sounds in it.</summary>
public sealed class SoundMix
{
    private static readonly Lazy<SoundMix> Content = new(static () => Look.Read("sounds", LookJson.Default.SoundMix));
    private static readonly SoundData Plain = new();

    public static SoundMix Current => Content.Value;

    /// <summary>How many sounds of a group play at once, by its name.</summary>
    public Dictionary<string, int> Groups { get; init; } = [];

    /// <summary>By the name of a recording or a folder.</summary>
    public Dictionary<string, SoundData> Sounds { get; init; } = [];

    /// <summary>What is said of the recording itself, or else of the nearest folder around it.</summary>
    public SoundData Of(string name)
    {
        for (var end = name.Length; end > 0; end = name.LastIndexOf('/', end - 1))
        {
            if (Sounds.TryGetValue(name[..end], out var data))
            {
                return data;
            }
        }

        return Plain;
    }
}
