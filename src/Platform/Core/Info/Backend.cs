namespace OmbrelNet.Framework;

/// <summary>Names the families of services, wherever something is kept for each of them.</summary>
public static class Backend
{
    /// <summary>The game's own servers.</summary>
    public sealed class Pirro1;

    public sealed class Pirro2;

    public sealed class Dozeve;
}
