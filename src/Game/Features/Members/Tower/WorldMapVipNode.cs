/*
 * Shows the state of the tower and plays what follows a collection. SetupCollectionIcon has to run
 * before runes can be announced, and SetupVisualInfo brings level, lock and decay timer in line
 * with the models. A level-up is held in _hasLevelUp until its popup is shown, and UpdateVisuals
 * shows it when the progress bar is gone and the screen is free. CountCollection therefore ends
 * with a call to UpdateVisuals.
 */
using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What lies over the members' tower in the village: its level, its runes, and the bar that counts them.</summary>
public sealed partial class WorldMapVipNode : Component
{
    /// <summary>
    /// The level last celebrated is kept in the preferences, so a level-up whose popup wasn't shown
    /// is found again after a restart.
    /// </summary>
    private const string CelebratedKey = "Celebrated tower level";
    private const string Appears = "appears";
    private const string Disappears = "disappears";
    private const string Upgrade = "upgrade";
    private const float StepSeconds = 0.4f;

    private static readonly WaitForSeconds Pause = new(0.9f);
    private static readonly WaitForSeconds Leaving = new(0.25f);

    private readonly BusConnections _connections = new();

    [Authored] private GameObject _island;
    [Authored] private LockSign _lock;
    [Authored] private WorldMapIcon _icon;
    [Authored] private Label _levelText;
    [Authored] private TimerComponent _decayTimer;
    [Authored] private VipStepBar _progressBar;
    [Authored, AnimationNeeds(States = [Appears, Upgrade, Disappears])] private AnimationPlayer _progressAnimation;
    [Authored] private RectTransform _burst;
    [Authored] private AudioEvent? _collectionSound;

    private VipCollectionIcon? _collectionIcon;

    /// <summary>Until its popup is shown, which waits if the player has left the village or closed the game meanwhile.</summary>
    private bool _hasLevelUp;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static SubscriptionModel Model => ApplicationFacade.GetModel<SubscriptionModel>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static int CelebratedLevel
    {
        get => SocialManager.Services.GetPreference<int>(CelebratedKey);
        set
        {
            SocialManager.Services.SetPreference(CelebratedKey, value);
            SocialManager.Services.SavePreferences();
        }
    }

    /// <summary>
    /// The icon is made before the event is connected, which is why OnDailyRunesCollected can rely
    /// on it being there.
    /// </summary>
    public void SetupCollectionIcon()
    {
        _icon.Setup(_collectionIcon = new(_icon));
        _connections.Connect(ApplicationFacade.GetEventBus<SubscriptionEventBus>().DailyRunesCollected, OnDailyRunesCollected);
    }

    public void SetupVisualInfo()
    {
        var level = Model.Data.SubscriptionLevel;
        // 0 means that nothing is stored yet, and a higher value that the level has fallen since.
        // Both take over the present level without a popup, so that climbing again is celebrated.
        if (CelebratedLevel == 0 || CelebratedLevel > level)
        {
            CelebratedLevel = level;
        }

        // Adds to the flag and doesn't replace it, so a level-up noted by a collection isn't lost.
        // Celebrated 2 and level 3 set it.
        _hasLevelUp |= Model.IsSubscribed() && CelebratedLevel < level;
        _island.Active = Player.IsFeatureOpen(Feature.Subscription);
        _lock.Show(!_island.Active, Player.IsFeatureAvailable(Feature.Subscription) ? PlayerModel.GetUnlockLevelForFeature(Feature.Subscription) : 0);
        // While the popup is pending the old level stays: at level 3 the chip says 2 until then.
        // Without membership or decay it is empty.
        _levelText.ShowInChip(Model.IsSubscribed() || Model.IsDecayInProgress() ? $"{level - (_hasLevelUp ? 1 : 0)}" : "");
        // Passes itself on to the timer, so that the tower is set up again when the decay runs
        // out.
        _decayTimer.SetTime(Model.IsDecayInProgress() ? Model.GetDecayTimeLeft() * TimeModel.MsToSeconds : 0, SetupVisualInfo);
        UpdateVisuals();
    }

    public void UpdateVisuals()
    {
        if (!_island.ActiveInHierarchy)
        {
            return;
        }

        _icon.UpdateVisuals();
        // The bar has to finish first, or the popup would cover it.
        if (_hasLevelUp && !_progressBar.GameObject.Active && ScreenGate.IsAtLeisure)
        {
            Navigation.ShowPopup<VipBuildingUpgradePopupHandler>().AddFulfilled(_ =>
                (_hasLevelUp, CelebratedLevel, _levelText.Text) = (false, Model.Data.SubscriptionLevel, $"{Model.Data.SubscriptionLevel}"));
        }
    }

    /// <summary>
    /// Runes that are ready come first. When the icon doesn't use the tap, a member gets to his
    /// view and anybody else gets the offer.
    /// </summary>
    public void Tap()
    {
        if (!Player.IsFeatureOpen(Feature.Subscription))
        {
            VipBuildingLockedPopupHandler.Show();
        }
        else if (_icon.HandleTap())
        {
            AudioPlayer.PlayOnce(_collectionSound);
        }
        else if (Model.IsSubscribed())
        {
            Navigation.LoadMenuViewsWith<VipView>(removeLoadScreen: true);
        }
        else
        {
            ApplicationFacade.GetEventBus<SubscriptionEventBus>().ShowSubscriptionPopup.Invoke(SubscriptionPurchaseEntryPoint.RuneCollector, null);
        }
    }

    /// <summary>
    /// A bar left active would hold back the level-up popup in UpdateVisuals.
    /// </summary>
    protected override void OnDisabled() => _progressBar.GameObject.Active = false;

    protected override void OnDestroyed() => _connections.Dispose();

    private void OnDailyRunesCollected(int amount, bool hasLevelUp)
    {
        // Stands before the early return, so a level-up is remembered even if the tower can't be
        // seen now.
        _hasLevelUp |= hasLevelUp;
        if (!_island.ActiveInHierarchy)
        {
            return;
        }

        _collectionIcon!.OnRunesCollected(amount);
        // The bar belongs to the level in which the runes were collected. After a step from 2 to 3
        // it is that of level 2.
        var level = Model.Data.SubscriptionLevel - (hasLevelUp ? 1 : 0);
        if (!OrvaneConfig.IsAtMaxDailyRunesLevel(level) && OrvaneConfig.GetCollectRequiredToLevelUpSubscription(level) is > 0 and var required)
        {
            // With 5 required, a level-up fills the bar from 4 to 5, and a count of 3 moves it
            // from 2 to 3. The minimum of 1 keeps the start from falling below 0.
            StartRoutine(CountCollection(hasLevelUp ? required : Math.Max(Model.Data.CollectCount, 1), required));
        }
    }

    private IEnumerator CountCollection(int count, int required)
    {
        _progressBar.GameObject.Active = true;
        _progressBar.Show(count - 1, required);
        _progressAnimation.Play(Appears);
        yield return Pause;
        for (var share = 0f; share < 1; share += FrameTime.DeltaTime / StepSeconds)
        {
            _progressBar.SetCollectCountProgress(count - 1 + share, required);
            yield return null;
        }

        // The loop ends before share 1 is drawn, so the exact count is set here. The burst needs
        // it too, as it is placed at the bar's tip.
        _progressBar.SetCollectCountProgress(count, required);
        _burst.AnchoredPosition = new Vector2(_progressBar.Tip, 0);
        _progressAnimation.Play(Upgrade);
        yield return Pause;
        _progressAnimation.Play(Disappears);
        yield return Leaving;
        _progressBar.GameObject.Active = false;
        UpdateVisuals();
    }
}
