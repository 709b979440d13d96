/*
 * Finds a category's pairs by id: an unknown id gives null, and two pairs with the same id make
 * the constructor throw.
 */
namespace Kelvar;

/// <summary>The named sounds of one feature.</summary>
public sealed class AudioEventCategory(string id, IEnumerable<AudioEventPair> pairs)
{
    private readonly Dictionary<string, AudioEventPair> _pairs = pairs.ToDictionary(static pair => pair.Id);

    public string Id { get; } = id;

    public AudioEventPair? GetAudioEventPair(string pairId) => _pairs.GetValueOrDefault(pairId);

    public List<string> GetAudioIds() => [.. _pairs.Keys];
}
