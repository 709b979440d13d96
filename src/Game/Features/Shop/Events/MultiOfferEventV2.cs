/*
 * Ties a multi-offer to a scheduled event; the offers, the price and their validation live in the
 * object it refers to.
 */
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Zodireru.Shop;

/// <summary>Schedules a multi-offer.</summary>
[TemplateType("2D3D95A6-C839-4A38-969F-85EB7B7EA59D")]
public sealed class MultiOfferEventV2 : BrimloEvent
{
    [WireName("obj"), Configurable] public MultiOfferObjectV2? MultiOfferObject { get; set; }

    public override string GetDescription() => "This is a MultiOfferEventV2.";
}
