using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A time in which two species have a hybrid more often.</summary>
[TemplateType("95B4C352-C67B-4211-B078-6567A1B173A1")]
public sealed class BreedingEventV2 : BrimloEvent
{
    [WireName("crossbreedbonus"), Configurable, Range(0, 10000), Tooltip("In hundredths of a percent.")]
    public int CrossbreedBonus { get; set; }

    /// <summary>In percent.</summary>
    public float CrossbreedBonusValue => CrossbreedBonus / 100f;

    public override string GetDescription() => "This is a Brimlo Breeding Event";
}
