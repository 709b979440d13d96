/*
 * Gives read-only access to the collections of the PlayerModel without copying them, so that a
 * reader sees later changes and mustn't change the dragons while enumerating. The uid lookups and
 * the enumerator read the dictionary itself. The lists and the search by kind read caches that
 * UpdateDragonCache refills, so they lag behind after an update that was told not to refresh them.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Kelvar;

/// <content>How everyone else reads the dragons.</content>
public sealed partial class PlayerModel
{
    /// <summary>The owned dragons by their uids. All lists follow the model.</summary>
    public sealed class DragonsAccessor(PlayerModel model) : IReadOnlyCollection<KeyValuePair<string, PlayerDragonData>>
    {
        public IReadOnlyList<PlayerDragonData> AllDragons => model._allDragonsCache;

        public IReadOnlyList<string> AllDragonUids => model._allDragonsUidCache;

        public IReadOnlyList<PlayerDragonData> TrainableDragons => model._trainableDragonsCache;

        public IReadOnlyDictionary<string, PlayerDragonData> PlayerDragons => model._playerDragons;

        /// <summary>Every kind that the player has ever owned.</summary>
        public IReadOnlySet<string> OwnedDragons => model._ownedDragons;

        public int Count => AllDragons.Count;

        /// <summary>
        /// Counts kinds, not dragons: three dragons of one kind give 1 here and 3 in Count.
        /// </summary>
        public int OwnedCount => OwnedDragons.Count;

        public int TrainableCount => TrainableDragons.Count;

        /// <summary>
        /// Throws for an unknown uid; TryGetValue is for uids that may be gone.
        /// </summary>
        public PlayerDragonData this[string uid] => model._playerDragons[uid];

        public bool ContainsKey(string uid) => model._playerDragons.ContainsKey(uid);

        public bool TryGetValue(string uid, [NotNullWhen(true)] out PlayerDragonData? dragon) => model._playerDragons.TryGetValue(uid, out dragon);

        public bool IsOwned(string kind) => OwnedDragons.Contains(kind);

        /// <summary>Adds all other dragons of the same kind to a list.</summary>
        public void GetAllCopies(PlayerDragonData dragon, List<PlayerDragonData> copies) => copies.AddRange(CopiesOf(dragon));

        public int GetAllCopiesCount(PlayerDragonData dragon) => CopiesOf(dragon).Count();

        /// <summary>
        /// Includes every dragon held of the kind, and is 0 for an unknown one.
        /// </summary>
        public int CountOwnedDragonOfSpecies(string kind) => model._dragonIdCache[kind].Count();

        public IEnumerator<KeyValuePair<string, PlayerDragonData>> GetEnumerator() => model._playerDragons.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

        /// <summary>
        /// Leaves out the dragon itself by its uid, so that three of a kind give two copies.
        /// </summary>
        private IEnumerable<PlayerDragonData> CopiesOf(PlayerDragonData dragon) =>
            model._dragonIdCache[dragon.Id].Where(other => other.Uid != dragon.Uid);
    }
}
