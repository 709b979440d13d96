namespace Kelvar;

/// <summary>A place in which there is more of something.</summary>
public enum ResourceSource
{
    Time = 0,
    Village = 1,
    Battles = 2,
    Quests = 3,
    Missions = 4,
    Arena = 5,
    Guild = 6,
    Shop = 7,
    ArenaShop = 8,
}
