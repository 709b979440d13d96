/*
 * Numbers the kinds of battle: even for attacks, odd for defences.
 */
namespace Kelvar;

public enum ArenaBattleType
{
    Offensive = 0,
    Defensive = 1,
    OffensiveRevenge = 2,
    DefensiveRevenge = 3,
    OffensiveRetry = 4,
    DefensiveRetry = 5,
}
