using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Marks the enemy at which abilities aim: whom one is about to hit, or else whom the player has chosen, or who draws them to himself. Where there is no such
/// enemy, or several draw them, it is whom the next one would hit that is ready, but not while gems are held or fly, which hit others. Nor is he marked before
/// the player has heard that he could choose: he would look for what he has done.
/// </summary>
public sealed partial class BattleDragonFocusListener : Component
{
    [Authored] private BattleEnemyTeamUI _enemyTeamUi;

    private readonly BusConnections _connections = new();

    /// <summary>Whom abilities will hit that are being charged, by their casters.</summary>
    private readonly Dictionary<BattleDragonModel, BattleDragonModel> _targets = [];

    private readonly HashSet<BattleDragonModel> _aims = [];
    private BattleManager? _battle;
    private IBattleDragon? _chosen;
    private bool _knowsOfChoice;
    private bool _isGemHeld;
    private bool _areGemsFlying;

    public void Initialize(BattleManager battle)
    {
        (_battle, _knowsOfChoice) = (battle, BattleRemarks.CountTold(BattleRemarks.ChooseTarget) > 0);
        var (bus, board) = (battle.EventBus, battle.OutputEventBus);
        _connections.Connect(bus.ShowNotification, remark => _knowsOfChoice |= remark == BattleRemarks.ChooseTarget);
        _connections.Connect(bus.FocusedDragonChanged, dragon => _chosen = dragon);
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
        if (_aims.Count == 0 && (FindOnlyAim() ?? FindNextAim()) is { } aim)
        {
            _aims.Add(aim);
        }

        foreach (var plate in _enemyTeamUi.Plates)
        {
            plate.SetFocused(_aims.Contains(plate.Dragon.Model) && (_knowsOfChoice || plate.Dragon == _chosen));
        }
    }

    private BattleDragonModel? FindOnlyAim()
    {
        using var taunting = _battle?.BattleSystem.EnemyDragonsWithTaunt;
        return taunting is { Count: > 1 } ? null : _chosen?.Model;
    }

    private BattleDragonModel? FindNextAim() => !_isGemHeld && !_areGemsFlying && _battle is { AbilityInputEnabled: true } battle ? battle.FindMark() : null;

    private void OnAbility(VfxParameters ability, bool isCharged)
    {
        if (isCharged && ability is SingleDragonVfxParameters { Caster.IsPlayer: true, Target: { IsPlayer: false } target })
        {
            _targets[ability.Caster] = target;
        }
    }
}
