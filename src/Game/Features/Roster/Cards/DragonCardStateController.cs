using Kelvar.Core;
using Zodireru.Mvc;
using static Kelvar.PlayerModel;

namespace Kelvar;

/// <summary>Decides which cards are marked as new, and which as ready to train. The new ones add up until the player has seen them or the roster.</summary>
public sealed class DragonCardStateController : IController
{
    private readonly BusConnections _connections = new();
    private readonly DragonCardStateEventBus _events = ApplicationFacade.GetEventBus<DragonCardStateEventBus>();
    private readonly HashSet<string> _newDragonIds = [];

    /// <summary>The player's dragons at the last look, and the kinds that had trust.</summary>
    private HashSet<string> _knownIds = [];

    public DragonCardStateController()
    {
        _connections.Connect(_events.RefreshCardsState, Refresh);
        _connections.Connect(_events.ClearCardsState, Clear);
        _connections.Connect(ApplicationFacade.GetEventBus<NurturingEventBus>().OpenNurturing, (id, _) => _newDragonIds.Remove(id));
        _connections.Connect(ApplicationFacade.GetEventBus<NurturingEventBus>().RankUpDragon, (id, _) => _newDragonIds.Remove(id));
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, () => _knownIds = Snapshot());
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private static HashSet<string> Snapshot() => [.. Player.Dragons.AllDragonUids, .. Player.GetTrusts().Where(static trust => trust.Value > 0).Select(static trust => trust.Key)];

    /// <summary>Sheep come by the dozen, and who fights for the player needs no introduction.</summary>
    private static bool IsFamiliar(string id) => Player.Dragons.TryGetValue(id, out var dragon)
        && (dragon.Data?.Species.CanBeTrained() != true || Player.GetTeams().Exists(team => team.ContainsDragon(id)));

    /// <summary>Another of a kind that the player has is no news. Of several that came together the first stands for all.</summary>
    private bool HasKnownTwin(string id) => Player.Dragons.TryGetValue(id, out var dragon)
        && Player.Dragons.AllDragons.Any(other => other.Id == dragon.Id && other.Uid != id && (!_newDragonIds.Contains(other.Uid) || string.CompareOrdinal(other.Uid, id) < 0));

    private void Clear()
    {
        _newDragonIds.Clear();
        Introductions.Remember(Player.Dragons.OwnedDragons);
        Refresh();
    }

    private void Refresh()
    {
        var current = Snapshot();
        if (_knownIds.Count > 0)
        {
            _newDragonIds.UnionWith(current.Except(_knownIds));
        }

        // One that has gone again would be counted on the tab, and be nowhere to be seen.
        _newDragonIds.IntersectWith(current);
        _newDragonIds.RemoveWhere(IsFamiliar);
        _newDragonIds.ExceptWith(_newDragonIds.Where(HasKnownTwin).ToList());
        _knownIds = current;

        var states = Player.DragonCardsStates;
        states.Clear();
        foreach (var id in _newDragonIds)
        {
            states[id] = [DragonCardState.New];
        }

        foreach (var dragon in Player.Dragons.TrainableDragons.Where(static dragon => dragon.NextTier >= 1 && dragon.IsReadyToTrain))
        {
            states[dragon.Uid] = [.. states.GetValueOrDefault(dragon.Uid) ?? [], DragonCardState.Trainable];
        }

        _events.RefreshRosterNotification.Invoke();
    }
}
