/*
 * Holds two separate lists of bundle names, one default and one for battles, and a size limit for
 * the download prompt.
 */
namespace Kelvar.Data.OnlineOptions;

/// <summary>Which asset bundles are loaded together.</summary>
[Record]
public partial class AssetBundleConfig
{
    [Field(1), Refers(To.Bundle)] public partial List<string>? DefaultBundles { get; set; }
    [Field(2), Refers(To.Bundle)] public partial List<string>? BattleBundles { get; set; }

    /// <summary>In megabytes.</summary>
    [Field(3)] public partial int MinBundleSizeToPromptDownload { get; set; }
}
