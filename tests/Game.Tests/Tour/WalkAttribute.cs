namespace Kelvar.Game.Tests;

/// <summary>Marks a static method that takes a <see cref="Tourist"/> through a feature. The tour finds it and walks it in each language.</summary>
/// <param name="player">The prepared player who stands in the village when it begins; none for a walk that starts the game itself.</param>
/// <param name="stops">All the stops that it makes.</param>
[AttributeUsage(AttributeTargets.Method)]
internal sealed class WalkAttribute(string? player, params string[] stops) : Attribute
{
    public string? Player => player;

    public string[] Stops => stops;
}
