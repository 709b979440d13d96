using Kelvar.Core;

namespace Kelvar;

/// <summary>What happens between the parts of the game.</summary>
public sealed class AppFlowEventBus : EventBus
{
    /// <summary>Payload: victory.</summary>
    public readonly BusEvent<bool> BattleOver = new();
}
