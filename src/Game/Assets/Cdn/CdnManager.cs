using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Framework;
using Zodireru.Cdn;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells the downloader where the server's files are, and reports each download.</summary>
public sealed class CdnManager : IManager, ICdnManager
{
    private const string CacheDirectoryName = "CdnCache";

    /// <summary>Pictures of offers are seldom wanted for longer.</summary>
    private static readonly TimeSpan LifeSpan = TimeSpan.FromDays(30);

    private readonly ApplicationEventBus _application = ApplicationFacade.GetEventBus<ApplicationEventBus>();

    public CdnManager()
    {
        var analytics = ApplicationFacade.GetEventBus<AnalyticsEventBus>();
        Downloader.OnAssetLoadStartEvent += analytics.CdnAssetDownloadStarted.Invoke;
        Downloader.OnAssetLoadedEvent += (_, name, _) => analytics.CdnAssetDownloadFinished.Invoke(name);
        _application.InitOnlineOptionsComplete.Connect(InitializeDownloader);
    }

    public CdnAssetDownloader Downloader { get; } = new(
        ApplicationFacade.GetService<IHttpProtocol>()!,
        new CdnCache(Path.Combine(Device.PersistentDataPath, CacheDirectoryName), FrameTime.Provider));

    public void Update()
    {
    }

    public void Dispose()
    {
        Downloader.CleanUpOldAssets(LifeSpan);
        _application.InitOnlineOptionsComplete.Disconnect(InitializeDownloader);
    }

    private void InitializeDownloader() => Downloader.CdnUrl = OrvaneConfig.OrvaneEnvConfig?.CdnTarget;
}
