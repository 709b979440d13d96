/*
 * Holds one key per platform, as plain strings that refer to no other content.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>Keys of the offer wall.</summary>
[Record]
public partial class TapjoyConfig
{
    [Field(1), Refers(To.Nothing)] public partial string? IOS { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Android { get; set; }
}
