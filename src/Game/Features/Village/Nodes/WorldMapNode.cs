using System.Collections;
using System.Globalization;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What lies over a building of the village: a place to tap, its level, and what it has to tell.</summary>
public sealed partial class WorldMapNode : Component
{
    /// <summary>Seconds until what was collected has arrived.</summary>
    private const float CollectionFlies = 1.5f;
    private const float IconBursts = 0.9f;

    private readonly BusConnections _connections = new();

    [Authored] private WorldMapIcon _icon;
    [Authored] private GameObject _plaque;
    [Authored] private Label _levelText;
    [Authored] private AnimationPlayer _levelUpAnimation;
    [Authored] private Picture _levelUpArrow;
    [Authored] private Material _restingMaterial;
    [Authored] private GameObject _island;
    [Authored] private LockSign _lock;
    [Authored] private CountBadge _notificationBadge;
    [Authored] private GameObject _upgradeDone;
    [Authored] private AudioEvent? _collectionSound;
    [Authored] private AudioEvent? _activationSound;

    private bool _upgradable;
    private bool _timerShown;

    [Authored]
    public BuildingType BuildingType { get; set; }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>The player's level has opened it, and a tap builds it.</summary>
    public bool WaitsToBeBuilt => _icon.OffersSomething && Player.BuildingsState.IsBuildingNewlyUnlocked(BuildingType);

    /// <summary>Nobody has to build the first one.</summary>
    private bool IsYetToBeBuilt => BuildingType != BuildingType.Meadery && Player.BuildingsState.IsBuildingNewlyUnlocked(BuildingType);

    public bool OffersSomething => _icon.OffersSomething && !_timerShown;

    private int UnlockLevel => BuildingDatabase.Get().Get(BuildingType, 1)?.Upgrade?.PlayerMinLevel ?? 0;

    public void ConnectEvents()
    {
        var application = ApplicationFacade.GetEventBus<ApplicationEventBus>();
        _connections.Connect(ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>().UpgradeAvailable, SetUpgradable);
        _connections.Connect(application.PlayerGameUpdated, SetupVisualInfo);
        _connections.Connect(application.PlayerGameUpdated, UpdateNotificationBadge);
        _connections.Connect(ApplicationFacade.GetEventBus<NavigationEventBus>().Back, UpdateNotificationBadge);
    }

    public void DisconnectEvents() => _connections.Dispose();

    /// <summary>A building that is yet to be built has no level.</summary>
    public void SetupVisualInfo()
    {
        var level = BuildingUtil.GetLevel(BuildingType);
        _levelText.Text = level.ToString(CultureInfo.InvariantCulture);
        _plaque.Active = level > 0 && !IsYetToBeBuilt;
    }

    /// <summary>Each building that has an icon of its own has its line here.</summary>
    public void SetupCollectionIcon()
    {
        IWorldMapIcon? behaviour = BuildingType switch
        {
            BuildingType.Meadery => new ResourceCollectionIcon(_icon, ResourceType.Coin),
            BuildingType.Fishery => new ResourceCollectionIcon(_icon, ResourceType.Fish),
            BuildingType.Hatchery => new HatcheryCollectionIcon(_icon),
            BuildingType.Breedery => new BreederyCollectionIcon(_icon),
            BuildingType.Missions => new MissionsCollectionIcon(_icon),
            _ => null,
        };
        if (behaviour != null)
        {
            _icon.ShowTimerCallback += SetTimerShown;
            _icon.Setup(behaviour);
        }
    }

    /// <summary>A finished upgrade says so. Otherwise it counts what could be done inside.</summary>
    public void UpdateNotificationBadge()
    {
        _upgradeDone.Active = Player.BuildingsState.IsBuildingNewlyUpgraded(BuildingType);
        _notificationBadge.Show(_upgradeDone.Active ? 0 : CountWhatCouldBeDone(), isRed: false);
    }

    public void UpdateVisuals()
    {
        if (!GameObject.ActiveInHierarchy)
        {
            return;
        }

        _icon.UpdateVisuals();
        _levelUpAnimation.GameObject.Active = _upgradable && !_timerShown;
        var hasCoins = BuildingUtil.HasCoinsForUpgrade(BuildingType);
        _levelUpArrow.Material = hasCoins ? null : _restingMaterial;
        if (!hasCoins)
        {
            _levelUpAnimation.Rewind();
        }
        else if (_levelUpAnimation is { IsPlaying: false, NormalizedTime: < 1 })
        {
            // Once. What goes on moving here asks for a tap.
            _levelUpAnimation.Play();
        }
    }

    public void SetCalls(bool calls) => _icon.SetCalls(calls);

    /// <summary>A building that is still locked shows the level that opens it instead.</summary>
    public void SetVisible(bool visible)
    {
        _island.Active = visible;
        _lock.Show(!Player.BuildingsState.GetBuildingUnlocked(BuildingType), UnlockLevel);
    }

    public void OnTap()
    {
        if (!Player.BuildingsState.GetBuildingUnlocked(BuildingType))
        {
            AudioPlayer.PlayOnce(_activationSound);
            BuildingLockedPopupHandler.Show(BuildingType, UnlockLevel);
        }
        else if (Player.BuildingsState.IsBuildingNewlyUnlocked(BuildingType))
        {
            ApplicationFacade.GetEventBus<BuildingEventBus>().BuildBuilding.Invoke(BuildingType, OnBuilt);
        }
        else if (!ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial())
        {
            CollectOrEnter();
        }
    }

    /// <summary>The arrow beside the level asks the player in, also while there is something to collect.</summary>
    public void OnUpgradeTap()
    {
        if (Player.BuildingsState.IsBuildingNewlyUnlocked(BuildingType) || ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial())
        {
            OnTap();
        }
        else
        {
            Enter();
        }
    }

    private int CountWhatCouldBeDone()
    {
        if (IsYetToBeBuilt || BuildingType is not (BuildingType.Hatchery or BuildingType.Breedery))
        {
            return 0;
        }

        if (BuildingType == BuildingType.Hatchery)
        {
            return Player.GetHatchableCount();
        }

        Player.UpdateCanBreed();
        return Player.CanBreed ? 1 : 0;
    }

    private void SetUpgradable(BuildingType type, bool isUpgradable)
    {
        if (type == BuildingType)
        {
            _upgradable = isUpgradable;
        }
    }

    private void SetTimerShown(bool shown) => _timerShown = shown;

    private void OnBuilt()
    {
        ApplicationFacade.GetEventBus<WorldMapEventBus>().ShowUnlock.Invoke(BuildingType);
        RefreshBadges();
        if (this.IsAlive)
        {
            _icon.UpdateVisuals();
            SetupVisualInfo();
        }
    }

    private void CollectOrEnter()
    {
        if (!_icon.HandleTap())
        {
            Enter();
            return;
        }

        AudioPlayer.PlayOnce(_collectionSound);

        // Who taps the icon again, since it takes a moment to burst, doesn't mean the door behind it.
        GetComponent<Button>()!.Renew(IconBursts);

        // An egg leads away from the village. Its building tells of the upgrade itself when it is entered.
        if (BuildingType is BuildingType.Meadery or BuildingType.Fishery && Player.BuildingsState.IsBuildingNewlyUpgraded(BuildingType))
        {
            StartRoutine(TellOfUpgrade());
        }
    }

    /// <summary>
    /// Whoever only collects here would never learn what the upgrade has brought. But who has pressed something else meanwhile would take
    /// this for the answer, and who moves the pointer is about to: his press would end on the popup. It then waits inside, and for the next time.
    /// </summary>
    private IEnumerator TellOfUpgrade()
    {
        var pointer = Stage.Current.Pointer;
        var place = pointer.Position;
        for (var left = CollectionFlies; left > 0; left -= FrameTime.DeltaTime)
        {
            yield return null;
            if (pointer.WentDown)
            {
                yield break;
            }

            if (pointer.Position != place)
            {
                (left, place) = (CollectionFlies, pointer.Position);
            }
        }

        ScreenGate.Offer(() => BuildingUpgradeSummaryPopupHandler.Show(BuildingType).Then(RefreshBadges));
    }

    private void RefreshBadges()
    {
        ApplicationFacade.GetEventBus<NotificationEventBus>().RefreshNotificationBadges.Invoke();
        if (this.IsAlive)
        {
            UpdateNotificationBadge();
        }
    }

    /// <summary>Each building that has a screen has its line here.</summary>
    private void Enter()
    {
        AudioPlayer.PlayOnce(_activationSound);
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        switch (BuildingType)
        {
            case BuildingType.Meadery:
                navigation.LoadMenuViewsWith<MeadeHallView>(true);
                break;
            case BuildingType.Fishery:
                navigation.LoadMenuViewsWith<FisheryView>(true);
                break;
            case BuildingType.Hatchery:
                navigation.LoadMenuViewsWith<HatcheryView>(true);
                break;
            case BuildingType.Breedery:
                ApplicationFacade.GetModel<BreedingModel>().EntryPointIntoBreeding = HudEntryPoint.ThruskHUD;
                navigation.LoadMenuViewsWith<BreedingView>(true);
                break;
            case BuildingType.Missions:
                navigation.LoadMenuViewsWith<MissionsView>(true);
                break;
        }
    }
}
