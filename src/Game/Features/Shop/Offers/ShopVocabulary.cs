using OmbrelNet.Framework;

namespace Zodireru.Shop;

/// <summary>What an offer is paid with. The numbers are those of the content's currencies.</summary>
public enum Currency
{
    [WireName("invalid")] Invalid = -1,
    [WireName("usdcash")] RealCash = 0,
    [WireName("hardcash")] HardCash = 1,
    [WireName("softcash")] SoftCash = 2,
    [WireName("fishcash")] Fish = 3,
    [WireName("freecash")] Free = 4,
    [WireName("tokecash")] Token = 5,
    [WireName("medalcash")] Medal = 6,
}

/// <summary>The size of an offer's banner.</summary>
public enum Size
{
    [WireName("none")] None = 0,
    [WireName("smol")] Small = 1,
    [WireName("medi")] Medium = 2,
    [WireName("larg")] Large = 3,
    [WireName("mSmol")] MultiSmall = 4,
    [WireName("mMedi")] MultiMedium = 5,
    [WireName("mLarg")] MultiLarge = 6,
    [WireName("cMedi")] ChestMedium = 7,
    [WireName("cLarg")] ChestLarge = 8,
    [WireName("ccLar")] CardChestLarge = 9,
}

/// <summary>Where an offer stands.</summary>
public enum ShopTarget
{
    /// <summary>In the place of one of the rune shop's own.</summary>
    [WireName("slot")] RuneSlot = 0,
    [WireName("rune")] RuneSpecial = 1,
    [WireName("pvp")] PvpSpecial = 2,
}

/// <summary>The section in which an offer takes the place of another. The members are named like the ids of the sections.</summary>
public enum SectionReplacement
{
    none = -1,
    global_shop_runes_title = 0,
}

/// <summary>How an offer is featured on the home screen.</summary>
public enum OfferFeatureType
{
    None = -1,
    Generic = 0,
    Resource = 1,
    Custom = 2,
}
