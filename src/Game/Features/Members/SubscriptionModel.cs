using Kelvar.Data.OnlineOptions;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Answers what the game asks about the player's membership. Times are the server's, in Unix milliseconds.</summary>
public sealed class SubscriptionModel : IModel
{
    public const long SUBSCRIPTION_ONE_MONTH = SubscriptionData.OneMonth;
    public const long SUBSCRIPTION_ONE_MONTH_FREE_TRIAL = SubscriptionData.OneMonthWithFreeTrial;

    private const long GuildmatesRefreshInterval = 5 * TimeSpan.MillisecondsPerMinute;

    private static readonly SubscriptionData Unknown = new();

    public static SubscriptionConfig Config => OrvaneConfig.LoadedConfig?.SubscriptionConfig ?? new();

    public SubscriptionData Data => Player.SubscriptionData ?? Unknown;

    /// <summary>Where the last purchase began.</summary>
    public SubscriptionPurchaseEntryPoint PurchaseEntryPoint { get; set; }

    /// <summary>0 before the first answer.</summary>
    public long LastGuildMembersSubscriptionStatusRefresh { get; set; }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public bool IsSubscribed() => Data.IsSubscribed();

    /// <summary>Whether the membership is over while its level is still kept.</summary>
    public bool IsDecayInProgress() => Data.State == SubscriptionData.Decaying;

    public long GetDecayTimeLeft() => Data.DecayEndTimestamp - Now;

    public long GetNextCollectVipTime() => Data.GetNextCollectTime(Config);

    public long GetTimeToNextCollect() => GetNextCollectVipTime() - Now;

    /// <summary>Whether the membership lasts until there.</summary>
    public bool IsMemberAtNextCollect() => Data.WillRenew || GetNextCollectVipTime() < Data.ExpirationTimestamp;

    public bool IsVipReadyToCollect() => GetTimeToNextCollect() <= 0;

    /// <summary>Whether the tower calls for somebody who is no member.</summary>
    public bool IsCollectorPromptDue() => Data.LastTimeTapRunesCollector + (Config.IntervalSeeArrowHours * TimeSpan.MillisecondsPerHour) <= Now;

    public bool NeedVipGuildmatesRefresh() => Now >= LastGuildMembersSubscriptionStatusRefresh + GuildmatesRefreshInterval;

    /// <summary>Whether the time of its state is up, so that the server has another.</summary>
    public bool IsOutOfDate() => IsSubscribed() ? !Data.WillRenew && Now > Data.ExpirationTimestamp : IsDecayInProgress() && GetDecayTimeLeft() < 0;

    /// <summary>Each time that the trial was turned down, the next offer waits longer.</summary>
    public bool IsFreeTrialPromptDue()
    {
        var days = (Config.PromptFreeTrialInDays ?? []).Take(Data.FreeTrialPromptCount).LastOrDefault(1);
        return Player.IsFeatureOpen(Feature.Subscription)
            && Data.MayTry(Config, Player.GetCurrentLevel(), Now)
            && Data.LastFreeTrialPromptTime + (days * TimeSpan.MillisecondsPerDay) < Now;
    }

    public void Clear()
    {
    }
}
