namespace Social;

/// <summary>What the game itself knows of another player.</summary>
public abstract class GameInfoBase;
