using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// Marks the enemy at which the player's dragons aim: the one that he has chosen, otherwise whom an ability is about to hit, or whom the next one
/// would hit.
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

    public void Initialize(BattleManager battle)
    {
        _battle = battle;
        var bus = battle.EventBus;
        _connections.Connect(bus.FocusedDragonChanged, dragon => _chosen = dragon);
        _connections.Connect(bus.PlayAbilityVfx, OnAbility);
        _connections.Connect(bus.CameToRest, _targets.Clear);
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
        if (_chosen is not null)
        {
            _aims.Add(_chosen.Model);
        }
        else if (_targets.Count > 0)
        {
            _aims.UnionWith(_targets.Values);
        }
        else if (_battle is { AbilityInputEnabled: true } && _battle.FindMark() is { } mark)
        {
            _aims.Add(mark);
        }

        foreach (var plate in _enemyTeamUi.Plates)
        {
            plate.SetFocused(_aims.Contains(plate.Dragon.Model));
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
