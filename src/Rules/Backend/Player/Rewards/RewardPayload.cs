using Kelvar.Data;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What an action gave the player.</summary>
public sealed class RewardPayload
{
    private PlayerDragonData[]? _shownDragons;

    public RewardPayload()
    {
    }

    /// <summary>For showing what the player has got in another way. The dragons keep their order.</summary>
    public RewardPayload(
        IReadOnlyDictionary<ResourceType, int>? resources,
        IEnumerable<PlayerDragonData> dragons,
        IReadOnlyDictionary<string, int>? trustGiven,
        IReadOnlyDictionary<string, int>? trustOverflow)
    {
        RawResourcesGiven = resources?.ToDictionary(given => (int)given.Key, given => given.Value) ?? [];
        PlayerDragonsGiven = [.. dragons];
        RawTrustsGiven = trustGiven?.ToDictionary() ?? [];
        RawTrustsOverflow = trustOverflow?.ToDictionary() ?? [];
        _shownDragons = [.. PlayerDragonsGiven];
    }

    /// <summary>By the number of the <see cref="ResourceType"/>.</summary>
    [SfcParameter("res")] public Dictionary<int, int> RawResourcesGiven { get; set; } = [];

    /// <summary>What the player had no room for.</summary>
    [SfcParameter("rof")] public Dictionary<int, int> RawResourceOverflow { get; set; } = [];
    [SfcParameter("drg")] public List<PlayerDragonData> PlayerDragonsGiven { get; set; } = [];

    /// <summary>The trust that a kind of dragon has now, by its id.</summary>
    [SfcParameter("trust")] public Dictionary<string, int> RawTrustsGiven { get; set; } = [];

    /// <summary>What is left over where the trust was complete and has brought its dragon.</summary>
    [SfcParameter("tof")] public Dictionary<string, int> RawTrustsOverflow { get; set; } = [];

    /// <summary>Whether it is one resource and nothing else, and all of that found room.</summary>
    public bool IsSingleResource => RawResourcesGiven.Count == 1 && !RawResourceOverflow.Values.Any(static lost => lost > 0)
        && PlayerDragonsGiven.Count == 0 && RawTrustsGiven.Count == 0 && RawTrustsOverflow.Count == 0;

    /// <summary>Those of the server come in random order, the same at every look.</summary>
    public IReadOnlyList<PlayerDragonData> GetDragonsInShownOrder() => _shownDragons ??= [.. PlayerDragonsGiven.Shuffle()];
}
