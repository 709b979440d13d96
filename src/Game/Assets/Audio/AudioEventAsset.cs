using AudioSystem;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The sounds that the game asks for by category and name: each folder of "events" is a category, each recording in it a pair.</summary>
public sealed class AudioEventAsset
{
    private const string Folder = "events";

    private Dictionary<string, AudioEventCategory> Categories => field ??= SoundClips.Names
        .Where(static sound => !AudioEventLibrary.IsVariant(sound))
        .Select(static sound => (Sound: sound, Path: sound.Split('/')))
        .Where(static found => found.Path is [Folder, _, _])
        .GroupBy(static found => found.Path[1], static found => new AudioEventPair(found.Path[2], found.Sound))
        .ToDictionary(static pairs => pairs.Key, static pairs => new AudioEventCategory(pairs.Key, pairs));

    public AudioEventCategory? GetAudioEventCategory(string categoryId) => Categories.GetValueOrDefault(categoryId);

    /// <summary>An empty pair for an unknown category or name.</summary>
    public AudioEventPair GetAudioEventPair(string categoryId, string pairId) =>
        GetAudioEventCategory(categoryId)?.GetAudioEventPair(pairId) ?? new AudioEventPair();

    public List<string> GetCategoryIds() => [.. Categories.Keys];
}
