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

    /// <summary>Puts the second gift into the first.</summary>
    public static RewardPayload Add(RewardPayload first, RewardPayload second)
    {
        foreach (var (resource, amount) in second.RawResourcesGiven)
        {
            first.AddResource((ResourceType)resource, amount, second.RawResourceOverflow.GetValueOrDefault(resource));
        }

        foreach (var (dragon, points) in second.RawTrustsGiven.Concat(second.RawTrustsOverflow))
        {
            first.NoteTrust(dragon, points, wasComplete: second.RawTrustsOverflow.ContainsKey(dragon));
        }

        first.PlayerDragonsGiven.AddRange(second.PlayerDragonsGiven);
        return first;
    }

    /// <param name="overflow">How much of it had no room.</param>
    public void AddResource(ResourceType resource, int amount, int overflow)
    {
        Add(RawResourcesGiven, resource, amount);
        if (overflow > 0)
        {
            Add(RawResourceOverflow, resource, overflow);
        }
    }

    /// <summary>The game is told where the trust stands, not what was added, and of each dragon once.</summary>
    public void NoteTrust(string dragonId, int points, bool wasComplete)
    {
        RawTrustsGiven.Remove(dragonId);
        (wasComplete || RawTrustsOverflow.ContainsKey(dragonId) ? RawTrustsOverflow : RawTrustsGiven)[dragonId] = points;
    }

    private static void Add(Dictionary<int, int> amounts, ResourceType resource, int amount) =>
        amounts[(int)resource] = amounts.GetValueOrDefault((int)resource) + amount;

    /// <summary>Those of the server come in random order, the same at every look.</summary>
    public IReadOnlyList<PlayerDragonData> GetDragonsInShownOrder() => _shownDragons ??= [.. PlayerDragonsGiven.Shuffle()];
}
