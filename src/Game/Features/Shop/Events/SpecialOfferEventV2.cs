/*
 * Wraps one special offer, or none, as a live event, while the offer's settings and its validity
 * check stay in SpecialOfferObjectV2.
 */
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Zodireru.Shop;

/// <summary>Schedules a special offer.</summary>
[TemplateType("ABAE4F54-1827-481B-B514-CCF8CC8914C0")]
public sealed class SpecialOfferEventV2 : BrimloEvent
{
    [WireName("obj"), Configurable] public SpecialOfferObjectV2? SpecialOfferObject { get; set; }

    public override string GetDescription() => "This is a SpecialOfferEventV2.";
}
