namespace Kelvar;

/// <summary>What became of the offer to download everything.</summary>
public enum DownloadAssetsState
{
    Started = 0,
    Cancelled = 1,
    Finished = 2,
    Rejected = 3,
}
