/*
 * Holds the texts, picture path and reward name of a scheduled mail, each under a short wire name
 * of its own. MailboxImplementation reads it out of a ScheduledEvent and builds the list item from
 * it; an event that can't be read adds no mail.
 */
using Kelvar.Data;
using Ombrel.Brimlo;
using Ombrel.LiveOps.Serialization;
using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Schedules a gift for every player.</summary>
[TemplateType("48463242-C691-4A49-8E31-BBD9075A88EE")]
public sealed class ResourceMailEvent : BrimloEvent
{
    [WireName("t"), Configurable, Refers(To.Text)] public string TitleLocalizationId { get; set; } = "";

    [WireName("d"), Configurable, Refers(To.Text)] public string DescriptionLocalizationId { get; set; } = "";

    [WireName("in"), Configurable, Refers(To.ServedPicture)] public string CdnImagePath { get; set; } = "";

    [WireName("res"), Configurable, Refers(To.Reward), Tooltip("The name of a reward.")]
    public string RewardId { get; set; } = "";

    public override string GetDescription() => "This is a Brimlo Resource Mail event";
}
