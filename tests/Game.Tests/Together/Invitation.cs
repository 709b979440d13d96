namespace Kelvar.Game.Tests;

/// <summary>What a game needs to play in the world of another's services.</summary>
/// <param name="Now">The time there.</param>
public sealed record Invitation(int Port, string WebRoot, DateTimeOffset Now);
