namespace Kelvar;

/// <summary>Where a kind of dragon can be had.</summary>
[Flags]
public enum Availability
{
    None = 0,
    Draft = 1,
    Hatchery = 2,
    Breedery = 4,
    Events = 8,
    Quests = 16,
    ArenaShop = 32,
    AlphaChest = 64,
    Vip = 128,
    Map = 256,
}
