namespace Kelvar.Battle;

/// <summary>How an attack went, the stronger the larger; from <see cref="OverTime"/> on, the cases that have no strength.</summary>
public enum DamageType
{
    Invalid = -1,
    Weak = 0,
    Basic = 1,
    Strong = 2,
    Critical = 3,
    OverTime = 4,
    Missed = 5,
    DragonMissing = 6,
    Shield = 7,
}

/// <summary>Where damage comes from.</summary>
public enum DamageOrigin
{
    Invalid = -1,
    Basic = 0,
    Ability = 1,
    CounterAttack = 2,
}

/// <summary>The points of a turn at which effects run down.</summary>
public enum AbilityEffectTickType
{
    Invalid = -1,
    PlayerTurnStart = 0,
    PlayerTurnEnd = 1,
    BoardResolveStart = 2,
    BoardResolveEnd = 3,
    EnemyTurnStart = 4,
    EnemyTurnEnd = 5,
}

/// <summary>How far a battle is.</summary>
public enum BattleGameState
{
    Invalid = -1,
    Started = 0,
    Won = 1,
    Lost = 2,
}

/// <summary>Who makes the player's moves.</summary>
public enum AutoplayMode
{
    Off = 0,
    Auto = 1,
}

/// <summary>The kinds of tiles, as the board engine's special index holds them.</summary>
public enum TileType
{
    Base = 0,
    Row = 1,
    Column = 2,
    Bomb = 3,
    Color = 4,
}
