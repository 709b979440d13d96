/*
 * Joins the settings of a quest line, and optionally those of its early access, to the schedule
 * inherited from BrimloEvent. Most list and offer properties just pass on Name, while art,
 * priority and validity come from TieredQuest.
 */
using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Schedules a quest line.</summary>
[TemplateType("70B58BFA-E05F-4C4A-A3D8-75CC17D663D3")]
public sealed class TieredQuestEventV2 : BrimloEvent, ICdnValidatable, IGuiListable, ISelfValidating
{
    [WireName("tieredquest"), Configurable("Tiered Quest")] public TieredQuestBrimloObjectV2? TieredQuest { get; set; }

    [WireName("earlyaccess"), Configurable("Early Access"), Tooltip("Only when the quest line is sold before it opens to everybody.")]
    public EarlyAccessBrimloObjectV2? EarlyAccess { get; set; }

    [WireName("priorityoverride"), Configurable("Priority Override"), Tooltip("Negative for none.")]
    public int PriorityOverride { get; set; } = -1;

    /// <summary>
    /// An override of 0 counts, since only negative ones mean none. With override -1 and a quest
    /// priority of 4 the result is 4; without a quest it is -1.
    /// </summary>
    public int Priority => PriorityOverride >= 0 ? PriorityOverride : TieredQuest?.Priority ?? -1;

    public string OfferId => Name;

    public string? OfferArt => TieredQuest?.BackgroundImage;

    public string DisplayName => Name;

    public string ReadableName => Name;

    public string UniqueId => Name;

    public bool IsHidden => false;

    [WireName("dummyField")] public bool mandatoryBrimloEventDefaultField { get; set; } = true;

    public override string GetDescription() => "This is a Brimlo Tiered Quest Event";

    public bool IsValid(string? fallbackName) => GenericValidator.IsValid(TieredQuest, fallbackName);
}
