namespace Zodireru.Cdn;

/// <summary>Owns the one downloader of the program.</summary>
public interface ICdnManager
{
    CdnAssetDownloader Downloader { get; }
}
