using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Dresses the village, the place of dragon care or both for a season.</summary>
[TemplateType("388A18EE-1B3D-46E6-ABD5-C0E6C256E3A3")]
public sealed class ThruskSkinEventV2 : BrimloEvent, ISelfValidating
{
    [WireName("skin"), Configurable] public MainThruskSkin SkinBundle { get; set; }
    [WireName("nurt"), Configurable] public NurtureThruskSkin NurturingSkinBundle { get; set; }

    [WireName("dummyField")] public bool mandatoryBrimloEventDefaultField { get; set; } = true;

    public override string GetDescription() => "This is a Brimlo Thrusk Skin Event";

    public bool IsValid(string? fallbackName) => SkinBundle != MainThruskSkin.Default || NurturingSkinBundle != NurtureThruskSkin.Default;
}

/// <summary>The older form of the event, which schedules may still hold. It changes nothing.</summary>
[TemplateType("0BFE5C6B-E4A4-43D6-92D8-0DE1926F039E")]
public sealed class ThruskSkinEvent : BrimloEvent
{
    [WireName("skin"), Configurable] public string? SkinBundle { get; set; } = "";
    [WireName("nurt"), Configurable] public string? NurturingSkinBundle { get; set; } = "";

    public override string GetDescription() => "Thrusk Skin Event";
}
