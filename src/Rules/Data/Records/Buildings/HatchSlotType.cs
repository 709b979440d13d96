/*
 * SlotData builds its text keys from these names in lower case, so RareGreen gives
 * "hatch_raregreen_slot_title".
 */
namespace Kelvar.Data;

/// <summary>The kinds of hatchery slot.</summary>
public enum HatchSlotType
{
    Common = 0,
    Uncommon = 1,
    Green = 2,
    Blue = 3,
    Red = 4,
    Yellow = 5,
    Purple = 6,
    Rare = 7,
    RareGreen = 8,
    RareBlue = 9,
    RareRed = 10,
    RareYellow = 11,
    RarePurple = 12,
    Epic = 13,
}
