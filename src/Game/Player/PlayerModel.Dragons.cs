using Kelvar.Data;

namespace Kelvar;

/// <content>The dragons that the player owns, by their uids, and lists made from them.</content>
public sealed partial class PlayerModel
{
    private readonly Dictionary<string, PlayerDragonData> _playerDragons = [];
    private readonly List<string> _allDragonsUidCache = [];
    private readonly List<PlayerDragonData> _allDragonsCache = [];
    private readonly List<PlayerDragonData> _trainableDragonsCache = [];
    private readonly HashSet<string> _ownedDragons = [];
    private ILookup<string, PlayerDragonData> _dragonIdCache = Enumerable.Empty<PlayerDragonData>().ToLookup(dragon => dragon.Id);

    public DragonsAccessor Dragons { get; }

    /// <summary>Takes a dragon, unless the content doesn't know its kind.</summary>
    /// <returns>Whether the player never owned this kind before.</returns>
    public bool UpdateDragon(PlayerDragonData dragon, bool updateCache)
    {
        if (dragon.Data == null)
        {
            return false;
        }

        _playerDragons[dragon.Uid] = dragon;
        var isNew = _ownedDragons.Add(dragon.Id);
        if (updateCache)
        {
            UpdateDragonCache();
        }

        return isNew;
    }

    /// <returns>The kinds that the player never owned before.</returns>
    public List<string> UpdateDragons(IEnumerable<PlayerDragonData> dragons, bool updateCache)
    {
        var newKinds = dragons.Where(dragon => UpdateDragon(dragon, updateCache: false)).Select(dragon => dragon.Id).ToList();
        if (updateCache)
        {
            UpdateDragonCache();
        }

        UpdateCanBreed();
        return newKinds;
    }

    /// <summary>Replaces all dragons. The kinds ever owned stay.</summary>
    public void SetDragons(IEnumerable<PlayerDragonData> dragons)
    {
        _playerDragons.Clear();
        UpdateDragons(dragons, updateCache: true);
    }

    public void ResetOwnedDragons(IEnumerable<string> kinds)
    {
        _ownedDragons.Clear();
        SetOwnedDragons(kinds);
    }

    public void SetOwnedDragons(IEnumerable<string> kinds) => _ownedDragons.UnionWith(kinds);

    /// <summary>The kind of an owned dragon; empty for a stranger.</summary>
    public string GetDragonId(string uid) => _playerDragons.GetValueOrDefault(uid)?.Id ?? "";

    /// <summary>Accepts a uid or the id of a kind, for which it names the first dragon.</summary>
    public string GetDragonUid(string uidOrKind) =>
        _playerDragons.ContainsKey(uidOrKind) ? uidOrKind : _allDragonsCache.Find(dragon => dragon.Id == uidOrKind)?.Uid ?? "";

    public void UpdateDragonCache()
    {
        FillDragonCaches();
        UpdateDragonBreedStates();
        UpdateBreedingCache();
    }

    private void FillDragonCaches()
    {
        ClearDragonCaches();
        _allDragonsUidCache.AddRange(_playerDragons.Keys);
        _allDragonsCache.AddRange(_playerDragons.Values);
        _trainableDragonsCache.AddRange(_allDragonsCache.Where(dragon => dragon.Data?.Species.CanBeTrained() ?? false));
        _dragonIdCache = _allDragonsCache.ToLookup(dragon => dragon.Id);
    }

    private void ClearDragons()
    {
        _playerDragons.Clear();
        _ownedDragons.Clear();
        ClearDragonCaches();
    }

    private void ClearDragonCaches()
    {
        _allDragonsUidCache.Clear();
        _allDragonsCache.Clear();
        _trainableDragonsCache.Clear();
    }
}
