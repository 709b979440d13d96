/*
 * Names what quests yield. IsScale tests the range from BlueScale to Special2, 1 to 7, so only
 * scales may stand there.
 */
namespace Kelvar.Data;

/// <summary>What a quest is played for.</summary>
public enum QuestRewardType
{
    Egg = 0,
    BlueScale = 1,
    GreenScale = 2,
    RedScale = 3,
    PurpleScale = 4,
    YellowScale = 5,
    Special1 = 6,
    Special2 = 7,
    Fish = 8,
    Coin = 9,
    Xp = 10,
    Rune = 11,
    Trust = 12,
    BasicToken = 13,
    EpicToken = 14,
    Dragon = 15,
    Sheep = 16,
}
