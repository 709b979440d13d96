/*
 * Numbers the leagues in rising order, so standings can be compared by value: Wood3 (2) lies below
 * Copper1 (3), and None (-1) below them all.
 */
namespace Kelvar.Data;

/// <summary>The leagues of the arena, rising.</summary>
public enum ArenaStanding
{
    None = -1,
    Wood1 = 0,
    Wood2 = 1,
    Wood3 = 2,
    Copper1 = 3,
    Copper2 = 4,
    Copper3 = 5,
    Bronze1 = 6,
    Bronze2 = 7,
    Bronze3 = 8,
    Silver1 = 9,
    Silver2 = 10,
    Silver3 = 11,
    Gold1 = 12,
    Gold2 = 13,
    Gold3 = 14,
    Crystal1 = 15,
    Crystal2 = 16,
    Crystal3 = 17,
    Challenger1 = 18,
    Challenger2 = 19,
    Champion = 20,
}
