/*
 * Numbers the choices of dragons from 0, so the enum's default value is AllAllies and Invalid must
 * be set explicitly.
 */
namespace Kelvar.Data;

/// <summary>Which dragons an effect reaches.</summary>
public enum DragonTargetType
{
    Invalid = -1,
    AllAllies = 0,
    AllEnemies = 1,
    ExcludeSelf = 2,
    PreviousEffectTarget = 3,
    Ricochet = 4,
    Self = 5,
    SingleEnemy = 6,
    WeakestAlly = 7,
    Ally = 8,
    Barrage = 9,
    EffectTarget = 10,
    Nurture = 11,
    Retaliation = 12,
}
