using Ombrel.Brimlo;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>A time in which two species have a hybrid more often.</summary>
[TemplateType("95B4C352-C67B-4211-B078-6567A1B173A1")]
public sealed class BreedingEventV2 : BrimloEvent
{
    /// <summary>In hundredths of a percent.</summary>
    [WireName("crossbreedbonus")] public int CrossbreedBonus { get; set; }

    /// <summary>In percent.</summary>
    public float CrossbreedBonusValue => CrossbreedBonus / 100f;

    public override string GetDescription() => "This is a Brimlo Breeding Event";
}
