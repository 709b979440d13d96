using Ombrel.Brimlo;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Schedules a gift for every player.</summary>
[TemplateType("48463242-C691-4A49-8E31-BBD9075A88EE")]
public sealed class ResourceMailEvent : BrimloEvent
{
    [WireName("t")] public string TitleLocalizationId { get; set; } = "";

    [WireName("d")] public string DescriptionLocalizationId { get; set; } = "";

    [WireName("in")] public string CdnImagePath { get; set; } = "";

    /// <summary>The name of a reward.</summary>
    [WireName("res")] public string RewardId { get; set; } = "";

    public override string GetDescription() => "This is a Brimlo Resource Mail event";
}
