/*
 * Feeds the one downloader from three event buses and lets analytics follow it. The constructor
 * subscribes the handlers: finished online options set the base address, while updated live events
 * and loaded gachas start downloads. Preloading returns nothing to its caller; a picture lands in
 * the downloader's memory, where a later request for the same path finds it. A preload that runs
 * before the address is known fails with a logged warning and is not remembered, so a later one
 * tries again.
 */
using Kelvar.Core;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Shop;
using OmbrelNet.Framework;
using Zodireru.Cdn;
using Zodireru.Mvc;
using Zodireru.Shop;

namespace Kelvar;

/// <summary>Tells the downloader where the server's files are, fetches the pictures of live events ahead, and reports each download.</summary>
public sealed class CdnManager : IManager, ICdnManager
{
    private const string CacheDirectoryName = "CdnCache";

    /// <summary>Pictures of offers are seldom wanted for longer.</summary>
    private static readonly TimeSpan LifeSpan = TimeSpan.FromDays(30);

    private readonly BusConnections _connections = new();

    public CdnManager()
    {
        var analytics = ApplicationFacade.GetEventBus<AnalyticsEventBus>();
        // The property initialiser of Downloader has run before this body, so it can be subscribed
        // to here.
        Downloader.OnAssetLoadStartEvent += analytics.CdnAssetDownloadStarted.Invoke;
        // The success flag is dropped, so analytics counts a failed download as finished too.
        Downloader.OnAssetLoadedEvent += (_, name, _) => analytics.CdnAssetDownloadFinished.Invoke(name);
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().InitOnlineOptionsComplete, InitializeDownloader);
        _connections.Connect(ApplicationFacade.GetEventBus<BrimloEventBus>().BrimloUpdated, PreloadImages);
        _connections.Connect(ApplicationFacade.GetEventBus<ShopEventBus>().GachaLoaded, PreloadGachaImages);
    }

    public CdnAssetDownloader Downloader { get; } = new(
        ApplicationFacade.GetService<IHttpProtocol>()!,
        new CdnCache(Path.Combine(Device.PersistentDataPath, CacheDirectoryName), FrameTime.Provider));

    /// <summary>Nothing happens without a path: a live event may lack a picture.</summary>
    public void PreloadImage(string? fullAssetPath, bool replaceRequired = false)
    {
        // The downloader raises its start and finish events even for a picture it holds in memory,
        // so the check here keeps such repeats out of analytics.
        if (!string.IsNullOrEmpty(fullAssetPath) && Downloader.LoadAssetFromMemory(fullAssetPath) is null)
        {
            _ = Downloader.LoadTextureAsync(fullAssetPath, replaceRequired);
        }
    }

    public void PreloadImages()
    {
        foreach (var liveEvent in ApplicationFacade.GetModel<BrimloModel>().BrimloEvents)
        {
            switch (liveEvent)
            {
                case SpecialOfferEventV2 { SpecialOfferObject: { } offer }:
                    // An empty name has to become null before the prefix is added, because the
                    // prefix alone would pass as a path.
                    PreloadImage(string.IsNullOrEmpty(offer.Art) ? null : ShopModel.CdnUrlPath + offer.Art, replaceRequired: true);
                    PreloadImage(offer.IconImage);
                    break;
                case MultiOfferEventV2 { MultiOfferObject.Art: { Length: > 0 } art }:
                    PreloadImage(ShopModel.CdnUrlPath + art, replaceRequired: true);
                    break;
                case TieredQuestEventV2 { TieredQuest: { } quest }:
                    PreloadImage(quest.BackgroundImage);
                    PreloadImage(quest.ButtonImage);
                    break;
                case EarlyAccessEventV2 { EarlyAccess: { } access }:
                    PreloadImage(access.Background);
                    PreloadImage(access.ButtonImage);
                    break;
            }
        }
    }

    public void PreloadGachaImages() => ApplicationFacade.GetModel<ShopModel>().GetDisplayableGachas(order: false)
        .ForEach(gacha => PreloadImage(ShopUtil.GetArtPath(gacha), replaceRequired: gacha.Type != Data.GachaType.Event));

    public void Update()
    {
    }

    public void Dispose()
    {
        // This clears the disk only. A file's age counts from its last read or write there; a hit
        // in memory does not renew it.
        Downloader.CleanUpOldAssets(LifeSpan);
        _connections.Dispose();
    }

    private void InitializeDownloader() => Downloader.CdnUrl = OrvaneConfig.OrvaneEnvConfig?.CdnTarget;
}
