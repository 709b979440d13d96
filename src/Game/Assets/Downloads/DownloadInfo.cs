namespace Kelvar;

/// <summary>How far a download is.</summary>
/// <param name="DownloadSize">In megabytes.</param>
/// <param name="Progress">From 0 to 1.</param>
public readonly record struct DownloadInfo(decimal DownloadSize, float Progress);
