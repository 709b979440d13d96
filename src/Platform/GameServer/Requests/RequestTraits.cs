namespace OmbrelNet.Framework;

/// <summary>What becomes of a stored command when the account comes back on another device: a low one is dropped.</summary>
public enum CriticalLevel
{
    Low = 0,
    High = 1,
}

/// <summary>A command that must not be lost: it is kept on disk until it is answered and sent again after a reconnection.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class IsCriticalAttribute(CriticalLevel level) : Attribute
{
    public CriticalLevel Level { get; } = level;
}

/// <summary>A command that is given up when it would have to wait for its turn.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CancelInsteadOfQueueAttribute : Attribute;

/// <summary>A web request that may go out while the game-server session is down.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SendWhenDisconnectedAttribute : Attribute;

/// <summary>A web request that may go out while the game-server session is down but could be renewed.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SendWhenDisconnectedRefreshableAttribute : Attribute;

/// <summary>A web request whose answer changes the session token.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class TokenModifierAttribute : Attribute;
