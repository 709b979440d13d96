using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Marks the enemy at which the player's dragons aim: the one that he has chosen, otherwise whom the abilities that are ready would hit.</summary>
public sealed partial class BattleDragonFocusListener : Component
{
    [Authored] private BattleEnemyTeamUI _enemyTeamUi;

    private readonly BusConnections _connections = new();
    private BattleManager? _battle;
    private IBattleDragon? _chosen;

    public void Initialize(BattleManager battle)
    {
        _battle = battle;
        _connections.Connect(battle.EventBus.FocusedDragonChanged, dragon => _chosen = dragon);
    }

    public void Deinitialize()
    {
        _battle = null;
        _connections.Dispose();
    }

    /// <summary>Every move and every cast draws anew whom the next ability would hit.</summary>
    protected override void OnFrame()
    {
        foreach (var plate in _enemyTeamUi.Plates)
        {
            plate.SetFocused(_chosen is null ? IsAimedAt(plate.Dragon.Model) : plate.Dragon == _chosen);
        }
    }

    private bool IsAimedAt(BattleDragonModel enemy)
    {
        if (_battle is not { AbilityInputEnabled: true })
        {
            return false;
        }

        foreach (var dragon in _battle.BattleSystem.ActivePlayerDragons)
        {
            if (_battle.FindAim(dragon) == enemy)
            {
                return true;
            }
        }

        return false;
    }
}
