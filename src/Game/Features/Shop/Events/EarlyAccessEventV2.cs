using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Schedules the time in which an early access is sold. At its end the quest line opens to everybody.</summary>
[TemplateType("98EA1595-6993-455F-AD86-E927604C0943")]
public sealed class EarlyAccessEventV2 : BrimloEvent
{
    [WireName("earlyaccess"), Configurable("Early Access Object")] public EarlyAccessBrimloObjectV2? EarlyAccess { get; set; }

    [WireName("priorityoverride"), Configurable("Priority Override"), Tooltip("Negative for none.")]
    public int PriorityOverride { get; set; } = -1;

    [WireName("dummyField")] public bool mandatoryBrimloEventDefaultField { get; set; } = true;

    public override string GetDescription() => "This is a Brimlo Early Access event";
}
