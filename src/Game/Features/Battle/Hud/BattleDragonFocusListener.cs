using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Marks the enemy at which the player's dragons aim.</summary>
public sealed partial class BattleDragonFocusListener : Component
{
    [Authored] private BattleEnemyTeamUI _enemyTeamUi;

    private readonly BusConnections _connections = new();

    public void Initialize(Battle4EventBus eventBus) => _connections.Connect(eventBus.FocusedDragonChanged, FocusChanged);

    public void Deinitialize() => _connections.Dispose();

    private void FocusChanged(IBattleDragon? dragon)
    {
        foreach (var plate in _enemyTeamUi.Plates)
        {
            plate.SetFocused(plate.Dragon == dragon);
        }
    }
}
