using Kelvar.Data.OnlineOptions;
using Ombrel.Brimlo;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The interstitials that are scheduled, and which of them are due.</summary>
public sealed class InterstitialModel : IDisposable
{
    public List<InterstitialItemModel> AllInterstitialItems { get; } = [];

    /// <summary>In the order of showing.</summary>
    public List<InterstitialItemModel> UnseenInterstitialItems { get; } = [];

    /// <summary>When they last came by themselves, in the server's Unix milliseconds.</summary>
    public long LastInterstitialSeen { get; private set; }

    /// <summary>The popup, for as long as it is open.</summary>
    public InterstitialGenericPopupView? View { get; set; }

    /// <summary>Without it there are no priorities, no repeats and no limit.</summary>
    public static bool IsImproved => ApplicationFacade.GetModel<PlayerModel>().IsFeatureAvailable(Feature.InterstitialImprovement);

    private static SocialConfig? Config => OrvaneConfig.LoadedConfig?.SocialConfig;

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public void UpdateInterstitialsFromServer(List<ScheduledEvent> events) =>
        ScheduledMessages.Merge(AllInterstitialItems, events, static item => item.InterstitialEvent, static live => new InterstitialItemModel(live));

    public void UpdateInterstitialStatus(GameServerMap statusMap, GameServerMap timestampMap)
    {
        // For what was seen in this session the game knows the time better than the server, which is told later.
        foreach (var item in AllInterstitialItems.Where(static item => item.Status != MessageStatus.Read))
        {
            var id = item.InterstitialEvent.TrackingId;
            item.Status = statusMap.StatusOfNews(id, item.Status);
            item.RepeatTimestamp = IsImproved && timestampMap.TryGetValue(id, out var time) ? DataUtil.UnboxToLong(time) : -1;
        }
    }

    public void UpdateQueue()
    {
        var due = AllInterstitialItems.Where(static item => item.IsValid()).Order(new InterstitialItemModelComparer());
        UnseenInterstitialItems.Clear();
        UnseenInterstitialItems.AddRange(IsImproved ? due.Take(Config?.InterstitialQueueMaximum ?? 0) : due);
    }

    public bool CanDisplay() => Now >= LastInterstitialSeen + ((Config?.InterstitialRedisplaySeconds ?? 0) * TimeSpan.MillisecondsPerSecond);

    public InterstitialItemModel? GetNextUnseenInterstitial() => UnseenInterstitialItems.FirstOrDefault();

    public void UpdateDisplay() => LastInterstitialSeen = Now;

    public void Dispose() => View = null;
}
