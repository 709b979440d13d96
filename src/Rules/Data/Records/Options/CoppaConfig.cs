/*
 * Holds one switch, reached through OrvaneConfig.CoppaConfig, which can be null.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>Children's privacy.</summary>
[Record]
public partial class CoppaConfig
{
    [Field(1)] public partial bool AmplitudeTracking { get; set; }
}
