/*
 * Numbers the events that can start an effect or a step. The default value is AbilityCast (0), so
 * an absent trigger needs Invalid (-1) set explicitly.
 */
namespace Kelvar.Data;

/// <summary>What sets an effect or a step in motion.</summary>
public enum TriggerType
{
    Invalid = -1,
    AbilityCast = 0,
    FirstAdjacentMatch = 1,
    AdjacentMatch = 2,
    AgeExpiration = 3,
    AllBoardEffectsRemoved = 4,
    FirstMatch = 5,
    Match = 6,
    NewTurnTick = 7,
    ProjectileHit = 8,
    Shuffle = 9,
    TileReachedTopRow = 10,
    AllTogglesOff = 11,
    CastAndTick = 12,
    SingleToggleOff = 13,
    SingleToggleOn = 14,
    AgeEquals = 15,
    DragonAttack = 16,
}
