using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Ombrel.Brimlo;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The way from the village to the quests, which have no building. It counts the new lines, and wears the picture and the clock of the event that is on.</summary>
public sealed partial class WorldMapFeatureNode : Component
{
    /// <summary>The first evening has enough to look at. How long an event lasts stands at its quests, too.</summary>
    private const int FirstLevelWithTimer = 7;

    [Authored] private Picture _background;
    [Authored] private Picture _icon;
    [Authored] private Picture _eventImage;
    [Authored] private Material _desaturatedMaterial;
    [Authored] private GameObject _lock;
    [Authored] private CountBadge _notificationBadge;
    [Authored] private TimerComponent _eventTimer;
    [Authored] private WorldMapIcon _collectionIcon;

    private string _artPath = "";

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    public void UpdateVisuals()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var (isUnlocked, shown) = (player.IsFeatureUnlocked(Feature.Quests), Quests.GetBrimloEventToShow());
        _background.Material = _icon.Material = _eventImage.Material = isUnlocked ? null : _desaturatedMaterial;
        _lock.Active = !isUnlocked;
        var hasNews = isUnlocked && ApplicationFacade.GetResource<LocalSaveFile>().HasSeenQuestsUnlock && ApplicationFacade.GetModel<NotificationModel>().Calls(NotificationModel.QuestsPlace);
        _notificationBadge.ShowCounts(hasNews ? Quests.GetNewQuestCount() : 0);
        _collectionIcon.UpdateVisuals();
        ShowArt(shown?.EarlyAccess?.ButtonImage is { Length: > 0 } early ? early : shown?.TieredQuest?.ButtonImage ?? "");

        // While its early access is sold to the player, the clock runs towards the event's opening.
        var (timed, text) = Quests.GetEarlyAccessEventById(shown?.EarlyAccess?.earlyAccessId) is { } sale && sale.Actual.IsActive() && !Quests.DidPlayerBuyEarlyAccess(sale)
            ? ((BrimloEvent)sale, "global_shop_daily_timer_var")
            : (shown, "global_time_left");
        var seconds = player.GetCurrentLevel() < FirstLevelWithTimer ? 0 : timed?.Actual.EndIn()?.TotalSeconds ?? 0;
        _eventTimer.SetTime(seconds, UpdateVisuals, Localization.Get(text));
    }

    public void OnQuestButtonPressed()
    {
        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.Quests, HudEntryPoint.EventQuestHUD, ViewType.Default);
        TieredQuestView.TryOpen();
    }

    protected override void OnCreated() => _collectionIcon.Setup(new QuestsCollectionIcon(_collectionIcon));

    /// <summary>The event's picture covers the plain icon as soon as it is there.</summary>
    private void ShowArt(string path)
    {
        if (path == _artPath)
        {
            return;
        }

        (_artPath, _eventImage.GameObject.Active) = (path, false);
        if (path.Length > 0)
        {
            GameObject.GetOrAddComponent<CdnTextureLoader>().LoadTexture(_eventImage, path);
        }
    }
}
