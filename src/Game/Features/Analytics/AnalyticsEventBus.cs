using Kelvar.Battle;
using Kelvar.Core;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>What the game reports about the player's behaviour. Who fires these events never depends on a listener.</summary>
public sealed class AnalyticsEventBus : EventBus
{
    /// <summary>Payload: stepCurrent.</summary>
    public readonly BusEvent<string> BootstrapStep = new();

    public readonly BusEvent BootstrapOnlineDatabaseDownloaded = new();
    public readonly BusEvent AutoPlayEnabled = new();
    public readonly BusEvent PlayerTurn = new();
    public readonly BusEvent WaveCompleted = new();
    public readonly BusEvent BattleLost = new();
    public readonly BusEvent BattleWon = new();
    public readonly BusEvent BattleFled = new();
    public readonly BusEvent BattleOutOfTurn = new();
    public readonly BusEvent<BattleDragonModel> BattleOnAbilityLaunched = new();
    public readonly BusEvent<BattleDragonModel> BattleOnDragonExhausted = new();
    public readonly BusEvent BattleContinueUsed = new();
    public readonly BusEvent PlayerLevelUp = new();
    public readonly BusEvent SettingsChanged = new();
    public readonly BusEvent RosterExpanded = new();

    /// <summary>Payload: id.</summary>
    public readonly BusEvent<string> BasicTutorialStep = new();

    public readonly BusEvent TutorialActivateStep = new();

    public readonly BusEvent<SubscriptionPurchaseEntryPoint, IapAnalyticsAction> RuvadaVevuEvent = new();

    /// <summary>Payload: entryPoint, result, product, type.</summary>
    public readonly BusEvent<PurchaseEntryPoint, PurchaseResult, string, string> InAppPurchase = new();

    /// <summary>Payload: entryPoint, products, types. Like all lists on this bus they are given up by the sender.</summary>
    public readonly BusEvent<PurchaseEntryPoint, ListPool.List<string>, ListPool.List<string>> InAppScroll = new();

    /// <summary>Payload: entryPoint, product, type.</summary>
    public readonly BusEvent<PurchaseEntryPoint, string, string> InAppClicks = new();

    /// <summary>Payload: entryPoint, products, types.</summary>
    public readonly BusEvent<PurchaseEntryPoint, ListPool.List<string>, ListPool.List<string>> InAppViews = new();

    /// <summary>Payload: type, targets.</summary>
    public readonly BusEvent<NotifType, ListPool.List<string>> NotificationsViews = new();

    /// <summary>Payload: type, target.</summary>
    public readonly BusEvent<NotifType, string> NotificationsClicks = new();

    /// <summary>Payload: type, targets, claimAll.</summary>
    public readonly BusEvent<NotifType, ListPool.List<string>, bool> NotificationsClaim = new();

    /// <summary>Payload: type, feature, target.</summary>
    public readonly BusEvent<NotifType, TrackingFeature, string> NotificationsSend = new();

    /// <summary>Payload: type, target.</summary>
    public readonly BusEvent<ViewType, string?> HudView = new();

    /// <summary>Payload: target.</summary>
    public readonly BusEvent<string> HudClick = new();

    /// <summary>Payload: duration.</summary>
    public readonly BusEvent<float> HudScroll = new();

    /// <summary>Payload: target, duration.</summary>
    public readonly BusEvent<string, float> HudPet = new();

    /// <summary>Payload: fileName.</summary>
    public readonly BusEvent<string> CdnAssetDownloadFinished = new();

    /// <summary>Payload: fileName.</summary>
    public readonly BusEvent<string> CdnAssetDownloadStarted = new();

    /// <summary>What happened, the megabytes that were downloaded, and the seconds that it took.</summary>
    public readonly BusEvent<DownloadAssetsState, float, float> DownloadAllAssets = new();

    public readonly BusEvent IdfaStatusChanged = new();

    /// <summary>Payload: placementCategory, funnel, rewardId.</summary>
    public readonly BusEvent<PlacementCategory?, RewardVideoFunnel, string> RewardVideoInteract = new();

    /// <summary>Payload: team.</summary>
    public readonly BusEvent<IReadOnlyList<PlayerTeamData.Member>> DefenseTeamSet = new();
}
