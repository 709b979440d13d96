using AudioSystem;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The sounds that the game asks for by category and name: every recording in a folder of "events".</summary>
public sealed class AudioEventAsset
{
    private const string Folder = "events";

    /// <summary>None for an unknown category or name.</summary>
    public AudioEvent? GetAudioEvent(string categoryId, string id) => AudioEventLibrary.Find($"{Folder}/{categoryId}/{id}");

    public List<string> GetCategoryIds() => [.. NamesBelow(Folder).Select(static name => name[..name.IndexOf('/')]).Distinct()];

    public List<string> GetAudioIds(string categoryId) => [.. NamesBelow($"{Folder}/{categoryId}")];

    private static IEnumerable<string> NamesBelow(string folder) =>
        SoundClips.Names.Where(name => name.StartsWith(folder + '/', StringComparison.Ordinal)).Select(name => name[(folder.Length + 1)..]);
}
