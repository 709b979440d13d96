namespace Kelvar.Data;

/// <summary>
/// Says what the text in a field names, so that the content check can look it up. A record whose text fields don't say so doesn't
/// compile, and each target is looked up by the content check.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class RefersAttribute(To target) : Attribute
{
    public To Target { get; } = target;
}

/// <summary>What the texts of the content can name.</summary>
public enum To
{
    /// <summary>It is the name of the record itself, or any words.</summary>
    Nothing,

    /// <summary>Another field says what it is, and a rule of its own looks it up.</summary>
    WhatItsTypeAsks,

    Ability,
    AbilityPool,
    Adjustment,
    ArenaBot,
    Behaviour,
    Bundle,
    Challenge,

    /// <summary>The look of a chest.</summary>
    Chest,
    Colour,
    Curve,
    Dialogue,
    DraftMeter,
    Dragon,

    /// <summary>Also one that is never won as such, as the sheep.</summary>
    DragonOrSheep,
    Formation,
    FractionCurve,

    /// <summary>One of those at the end of a region.</summary>
    GreatDragon,

    /// <summary>A guild of content/world.</summary>
    Guild,

    /// <summary>The number of an emblem.</summary>
    GuildIcon,

    /// <summary>The picture of a resource.</summary>
    Icon,

    /// <summary>A letter of content/world.</summary>
    Letter,
    LineUp,

    /// <summary>A node of the map.</summary>
    Node,
    Offer,

    /// <summary>The picture of an offer: one of the shop's own, or one that is served.</summary>
    OfferPicture,

    /// <summary>The address of a page. Below "cdn" lies content/served.</summary>
    Page,

    /// <summary>One that players reach.</summary>
    PlayerLevel,
    QuestBattle,
    QuestEconomy,
    QuestLine,
    Range,
    Reward,

    /// <summary>A picture below content/served/Shop/SpecialOffers.</summary>
    ServedOfferPicture,

    /// <summary>A picture below content/served.</summary>
    ServedPicture,
    ShopSection,
    Slot,
    Specialty,
    Subtag,
    Table,
    TeamRestriction,

    /// <summary>The key of a text.</summary>
    Text,
    TextTable,
    TipTrigger,
    TriggeredOffer,
}
