using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Marks the enemy at which abilities aim: whom one is about to hit, or whom the next one would hit that is ready. Gems fly at others, so there is no
/// mark while one is held or they fly. An enemy that the player has just chosen is marked for a moment in any case. Whom chance has picked isn't marked
/// before the player has heard that he could choose: he would look for what he has done.
/// </summary>
public sealed partial class BattleDragonFocusListener : Component
{
    [Authored] private BattleEnemyTeamUI _enemyTeamUi;

    /// <summary>How long a choice is confirmed while no ability is ready.</summary>
    [Authored] private float _choiceTime = 1.5f;

    private readonly BusConnections _connections = new();

    /// <summary>Whom abilities will hit that are being charged, by their casters.</summary>
    private readonly Dictionary<BattleDragonModel, BattleDragonModel> _targets = [];

    private readonly HashSet<BattleDragonModel> _aims = [];
    private BattleManager? _battle;
    private IBattleDragon? _chosen;
    private double _chosenUntil;
    private bool _knowsOfChoice;
    private bool _isGemHeld;
    private bool _areGemsFlying;

    public void Initialize(BattleManager battle)
    {
        (_battle, _knowsOfChoice) = (battle, BattleRemarks.CountTold(BattleRemarks.ChooseTarget) > 0);
        var (bus, board) = (battle.EventBus, battle.OutputEventBus);
        _connections.Connect(bus.ShowNotification, remark => _knowsOfChoice |= remark == BattleRemarks.ChooseTarget);
        _connections.Connect(bus.FocusedDragonChanged, OnChosen);
        _connections.Connect(bus.PlayAbilityVfx, OnAbility);
        _connections.Connect(bus.CameToRest, _targets.Clear);
        _connections.Connect(bus.GridAction, () => _areGemsFlying = true);
        _connections.Connect(bus.GridReady, () => _areGemsFlying = false);
        _connections.Connect(board.InitializeDragTile, _ => _isGemHeld = true);
        _connections.Connect(board.EnteredTile, _ => _isGemHeld = false);
        _connections.Connect(board.TileTapped, _ => _isGemHeld = false);
        _connections.Connect(board.ReleasedTile, () => _isGemHeld = false);
        foreach (var dragon in battle.BattleSystem.AllPlayerDragons)
        {
            _connections.Connect(dragon.DragonInstance!.EventBus.AbilityVfxTriggered, () => _targets.Remove(dragon));
        }
    }

    public void Deinitialize()
    {
        _battle = null;
        _connections.Dispose();
    }

    protected override void OnFrame()
    {
        _aims.Clear();
        _aims.UnionWith(_targets.Values);
        if (_aims.Count == 0 && !_isGemHeld && !_areGemsFlying && _battle is { } battle)
        {
            FindNextAim(battle);
        }

        foreach (var plate in _enemyTeamUi.Plates)
        {
            plate.SetFocused(_aims.Contains(plate.Dragon.Model) && (_knowsOfChoice || plate.Dragon == _chosen));
        }
    }

    private void FindNextAim(BattleManager battle)
    {
        if (battle.AbilityInputEnabled && battle.FindMark() is { } mark)
        {
            _aims.Add(mark);
        }
        else if (_chosen is not null && FrameTime.GameTime < _chosenUntil)
        {
            _aims.Add(_chosen.Model);
        }
    }

    /// <summary>The battle tells after each turn anew who is chosen.</summary>
    private void OnChosen(IBattleDragon? dragon)
    {
        if (dragon != _chosen)
        {
            (_chosen, _chosenUntil) = (dragon, FrameTime.GameTime + _choiceTime);
        }
    }

    private void OnAbility(VfxParameters ability, bool isCharged)
    {
        if (isCharged && ability is SingleDragonVfxParameters { Caster.IsPlayer: true, Target: { IsPlayer: false } target })
        {
            _targets[ability.Caster] = target;
        }
    }
}
