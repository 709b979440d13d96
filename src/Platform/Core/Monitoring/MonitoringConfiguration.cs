/*
 * Carries the attribute limit for a span, 36 unless configured otherwise, which MonitoringService
 * hands to its TracerProvider.
 */
using System.ComponentModel;
using OmbrelNet.Framework;

namespace OmbrelNet.Monitoring;

[Configuration(Name)]
public sealed class MonitoringConfiguration
{
    public const string Name = "Monitoring";

    [Description("Maximum attributes allowed in a span when sent.")]
    public int MaxAttributes { get; set; } = 36;
}
