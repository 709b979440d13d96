namespace Kelvar;

/// <summary>The sorting orders between the canvases of the battle at which effects lie that go behind something.</summary>
public enum BattleLayer
{
    BehindEnemies = -19,
    BehindTiles = -16,
    BehindCards = -13,
}
