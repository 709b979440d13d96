namespace OmbrelNet.Framework;

/// <summary>Tells to which family of services a source of connectivity belongs, and whether the family needs it.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class ConnectivityAttribute(Type group, bool isRequired) : Attribute
{
    public Type Group { get; } = group;

    public bool IsRequired { get; } = isRequired;
}

/// <summary>The framework's own sources of connectivity.</summary>
public static class ConnectivityTags
{
    [Connectivity(typeof(Backend.Pirro1), true)]
    public sealed class GameServer;

    [Connectivity(typeof(Backend.Pirro1), false)]
    public sealed class Chat;

    [Connectivity(typeof(Backend.Pirro1), false)]
    public sealed class Presence;

    [Connectivity(typeof(Backend.Pirro2), true)]
    public sealed class Pirro2;

    [Connectivity(typeof(Backend.Pirro2), false)]
    public sealed class WebSocket;

    [Connectivity(typeof(Backend.Dozeve), true)]
    public sealed class Dozeve;
}
