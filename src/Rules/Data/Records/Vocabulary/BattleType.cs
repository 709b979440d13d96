/*
 * Numbers the kinds of battle; an unset value reads as Exploration.
 */
namespace Kelvar.Data;

/// <summary>The kinds of battle.</summary>
public enum BattleType
{
    Exploration = 0,
    Quests = 1,
    PvP = 2,
    Alpha = 3,
    WorldAlpha = 4,
    Test = 5,
    TestPvP = 6,
    DefenseTest = 7,
    TieredQuest = 8,
}
