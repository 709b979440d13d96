using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The row of the player's cards.</summary>
public sealed partial class BattleTeamUi : Component
{
    /// <summary>In the order of the team. Each shows an empty frame until it has a card.</summary>
    [Authored] private Picture[] _slots;
    [Authored] private BattleDragonUi _cardTemplate;

    private readonly BusConnections _connections = new();
    private readonly List<BattleDragonUi> _cards = [];

    public IReadOnlyList<BattleDragonUi> Cards => _cards;

    /// <summary>Whoever has only just begun gets an arrow.</summary>
    private static bool IsBeginner => ApplicationFacade.GetModel<ExplorationModelV2>() is var map
        && !map.HasReachedNode(ExplorationMode.Normal, 1, 1, 1, NodeState.Started)
        && !map.HasReachedNode(ExplorationMode.Vuzezovid, 0, 0, 0, NodeState.Started);

    public void Initialize(List<BattleDragon> dragons, Battle4EventBus eventBus, BattleProjectilesLayer layer, Color emptyColor)
    {
        Array.ForEach(_slots, slot => slot.Color = emptyColor);
        foreach (var dragon in dragons)
        {
            var slot = _slots[dragon.Model.TeamPosition];
            slot.Enabled = false;
            dragon.Transform.Position = slot.Transform.Position;
            var card = _cardTemplate.Instantiate(slot.Transform);
            card.Initialize(dragon, layer);
            _cards.Add(card);
        }

        _connections.Connect(eventBus.GridActionCompleted, OnGridActionCompleted);
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().FtueViewLoaded, PresentTeam);

        // A hand that points at a card while words speak of something else would only confuse. It comes back with the next move.
        _connections.Connect(eventBus.ShowNotification, _ => _cards.ForEach(static card => card.HideTutorialArrow()));
    }

    public void Deinitialize()
    {
        _cards.ForEach(static card => card.Deinitialize());
        _connections.Dispose();
    }

    /// <summary>Whoever has never seen a battle takes one of the dragons on the field for his own.</summary>
    private void PresentTeam()
    {
        if (ApplicationFacade.GetModel<TutorialsModel>().GetCurrentTutorialStep()?.Id == TutorialsModel.TutorialStepLongMatch)
        {
            _cards.ForEach(static card => card.Dragon.EventBus.PointedOut.Invoke());
        }
    }

    private void OnGridActionCompleted()
    {
        if (!_cards.Exists(static card => card.ShowsTutorialArrow && card.TryShowTutorialArrow()) && IsBeginner)
        {
            _cards.Find(static card => card.TryShowTutorialArrow());
        }
    }
}
