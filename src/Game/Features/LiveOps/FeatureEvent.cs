using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Switches a feature on or off for a time. The server acts on it; the player's state tells the result.</summary>
[TemplateType("D29B08A6-3153-4F4C-82BD-8911167C1F1A")]
public sealed class FeatureEvent : BrimloEvent
{
    /// <summary>What can be switched.</summary>
    public enum BrimloFeature
    {
        [WireName("levelupoffers")] LevelUpOffers = 0,
    }

    [WireName("feature"), Configurable] public BrimloFeature Feature { get; set; }

    [WireName("availability"), Configurable] public bool Available { get; set; }

    public override string GetDescription() => "Feature Event";

    public Data.OnlineOptions.Feature? GetFeature() => Feature == BrimloFeature.LevelUpOffers ? Data.OnlineOptions.Feature.LevelUpOffers : null;
}

/// <summary>What the control group of an experiment gets: nothing.</summary>
[TemplateType("86A5C106-42B0-436D-BC92-2FA92AA4531C")]
public sealed class PlaceboEvent : BrimloEvent
{
    public override string GetDescription() => "Placebo Event";
}
