using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>What the server says about the moves of a battle.</summary>
public sealed class AuthorityEventBus : EventBus
{
    public readonly BusEvent ServerValidationSucceeded = new();

    /// <summary>The whole battle was accepted after a reconnection.</summary>
    public readonly BusEvent ServerReValidationSucceeded = new();

    /// <summary>Payload: the server's own state.</summary>
    public readonly BusEvent<GameState> ServerValidationFailed = new();

    /// <summary>The server no longer knows the battle, so it can't be finished.</summary>
    public readonly BusEvent ServerRevalidateNoBattle = new();
}
