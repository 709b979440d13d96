namespace Kelvar.Data;

/// <summary>The role of an enemy in a battle.</summary>
public enum CharacterType
{
    Minion = 0,
    Elite = 1,
    Alpha = 2,
    BossNoBonus = 3,
    BossVeryEasy = 4,
    BossEasy = 5,
    BossMedium = 6,
    BossHard = 7,
    BossVeryHard = 8,
    Weakling = 9,
    Pvp = 10,
}
