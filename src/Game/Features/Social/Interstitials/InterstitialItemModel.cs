using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>An interstitial, and what the player has seen of it.</summary>
public sealed class InterstitialItemModel(InterstitialEventV2 interstitialEvent)
{
    public InterstitialEventV2 InterstitialEvent { get; } = interstitialEvent;

    public MessageStatus Status { get; set; }

    /// <summary>The server's time in Unix milliseconds from which it may be shown again; -1 for never.</summary>
    public long RepeatTimestamp { get; set; }

    private bool IsDue => Status == MessageStatus.Unread
        || (RepeatTimestamp >= 0 && RepeatTimestamp <= ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp);

    /// <summary>Whether its button would still lead the player to something that he hasn't had.</summary>
    private bool IsOfUse => InterstitialEvent.Type switch
    {
        InterstitialEventType.SpecialOffer => ApplicationFacade.GetModel<IapModel>().State == IapState.Initialized
            && ShopUtil.GetBannerableOffer(InterstitialEvent.FeatureId) is { Offer: var offer }
            && (!offer.HasPurchaseLimit || ShopUtil.GetRemainingPurchaseCount(offer) > 0),
        InterstitialEventType.Quest => !ApplicationFacade.GetModel<TieredQuestsModel>().HasBegunEvent(),
        InterstitialEventType.Facebook => SocialManager.Services.GetFacebookService().IsValid && !SocialUtil.IsFacebookLinked,
        _ => true,
    };

    /// <summary>Whether its event is running.</summary>
    public bool ValidateWithBrimlo() => InterstitialEvent.Actual.IsActive();

    /// <summary>Whether it may be shown now.</summary>
    public bool IsValid() =>
        ScheduledMessages.IsForPlayer(InterstitialEvent.ExcludesCoppa, InterstitialEvent.MinLevel, InterstitialEvent.MaxLevel) && ValidateWithBrimlo() && IsDue && IsOfUse;
}

/// <summary>By priority and then by begin, or where there are no priorities by type.</summary>
public sealed class InterstitialItemModelComparer : IComparer<InterstitialItemModel>
{
    public int Compare(InterstitialItemModel? x, InterstitialItemModel? y) => Rank(x!.InterstitialEvent).CompareTo(Rank(y!.InterstitialEvent));

    private static (int, DateTimeOffset) Rank(InterstitialEventV2 live) => InterstitialModel.IsImproved ? (-live.Priority, live.Actual.UtcBeginAt) : ((int)live.Type, default);
}
