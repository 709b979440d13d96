namespace Kelvar.Data;

/// <summary>What a step does on the board.</summary>
public enum BoardBehaviourType
{
    Invalid = -1,
    Duplicate = 0,
    ProjectileBlock = 1,
    Toggle = 2,
    ToggleOff = 3,
    ToggleOn = 4,
    MultiplyTileDamage = 5,
    Taunt = 6,
    Diminish = 7,
    FireProjectile = 8,
}
