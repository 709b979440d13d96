/*
 * Turns wishes to upgrade or hurry a building into payments and server requests, and brings the
 * answers into the player model. A wish passes a check of the worker, then the payment, then the
 * request. Independently of these, each registered assignment starts a routine that waits for its
 * time to run out and asks the server to validate the upgrade. The requests share one switch,
 * which tells whether an answer is still awaited. Answers are stored in the model before events
 * are raised, so listeners find the new state there.
 */
using System.Collections;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Upgrades buildings: one at a time, for coins, and sooner for runes.</summary>
public sealed class UpgradeController : IController
{
    /// <summary>
    /// Seconds between two looks at a running upgrade.
    /// </summary>
    private const float Step = 1;

    private readonly BusConnections _connections = new();
    private readonly ApplicationEventBus _applicationEventBus = ApplicationFacade.GetEventBus<ApplicationEventBus>();
    private readonly NavigationEventBus _navigationEventBus = ApplicationFacade.GetEventBus<NavigationEventBus>();
    private readonly UpgradeBuildingEventBus _upgradeEventBus = ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>();
    /// <summary>
    /// Held from the sending of a request until its answer. Upgrading and speeding up send nothing
    /// while it is held; validation takes hold of it without asking.
    /// </summary>
    private readonly LeasedSwitch _sending = new();
    /// <summary>
    /// Holds back the watches after a failed validation. A validation that succeeds ends the delay,
    /// and so does a login.
    /// </summary>
    private readonly Patience _patience = new();

    /// <summary>Set when the server has found an upgrade not done yet: its clock is a little behind ours.</summary>
    private bool _wasTooEarly;

    public UpgradeController()
    {
        _connections.Connect(_applicationEventBus.PlayerGameUpdated, CheckUpgradeAvailable);
        _connections.Connect(_applicationEventBus.AppInitDone, CheckUpgradeAvailable);
        _connections.Connect(_navigationEventBus.ViewLoaded, CheckForUpgrade);
        _connections.Connect(_upgradeEventBus.UpgradeBuilding, ValidateUpgradeWorker);
        _connections.Connect(_upgradeEventBus.SpeedupUpgradeBuilding, ValidateSpeedUpPurchase);
        _connections.Connect(_upgradeEventBus.RegisterUpgradeInProgress, QueueValidateUpgrade);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, _patience.Recover);
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().SchedulePushNotifications, SchedulePushNotifications);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private void CheckForUpgrade(Type view)
    {
        if (view == typeof(HomeView))
        {
            CheckUpgradeAvailable();
        }
    }

    private void CheckUpgradeAvailable()
    {
        // Upgradability can't be judged without the building content. A later event or the next
        // loaded home view repeats the check.
        if (!DatabaseManager.TryGetDatabase<BuildingDatabase>(out _))
        {
            return;
        }

        foreach (var building in BuildingDatabase.Types)
        {
            // Sent with false as well, so that a listener also learns when an upgrade is no longer
            // possible.
            _upgradeEventBus.UpgradeAvailable.Invoke(building, BuildingUtil.IsUpgradable(building));
        }
    }

    /// <summary>There is one worker. While it is busy the player can only have it finish sooner; the new wish is dropped.</summary>
    private void ValidateUpgradeWorker(BuildingType type)
    {
        // No building site means that the worker is free, and the wish goes on to the payment.
        if (BuildingUtil.FindBuildingSite() is not { } building)
        {
            ValidateUpgradePurchase(type);
            return;
        }

        if (BuildingUtil.GetUpgradeTimeLeft(building) == 0)
        {
            // Done, only the server hasn't said so yet: there is nothing left to speed up.
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("village_builder_is_done"));
            return;
        }

        // Nobody pays for a builder who then finds no room.
        var message = BuildingUtil.IsNestTaken(type) ? "popup_upgrade_active_nest" : "popup_upgrade_active_content";
        // Both callbacks use the building under construction, not the one wished for: paying ends
        // the running work and doesn't start the new one. The time left is a function, so it can
        // be read afresh while the popup is open.
        SpeedUpUtil.ShowSpeedUpPopup("popup_upgrade_active_title", message, () => BuildingUtil.GetUpgradeTimeLeft(building))
            .Then(() => _upgradeEventBus.SpeedupUpgradeBuilding.Invoke(building));
    }

    private void ValidateUpgradePurchase(BuildingType type)
    {
        // Without a next level, or without upgrade data for it, the wish ends here and no coins
        // are asked for.
        if (BuildingUtil.GetNextLevel(type)?.Upgrade is { } next)
        {
            Spend.Coins(next.Cost).Then(() => SendUpgradeBuildingRequest(type, isInstantUpgrade: false));
        }
    }

    private void SendUpgradeBuildingRequest(BuildingType type, bool isInstantUpgrade)
    {
        // Checked after the payment was agreed to, because another request may have gone out
        // meanwhile. A retry comes through here too and builds its request anew.
        if (_sending.IsHeld || BuildingCommands.Upgrade(type) is not { } request)
        {
            return;
        }

        request.InstantUpgrade = isInstantUpgrade;
        var promise = _sending.HoldUntilAnswered(Backend.UpgradeBuilding(request));
        promise.AddFailed(error => Retry(error, () => SendUpgradeBuildingRequest(type, isInstantUpgrade), _upgradeEventBus.BuildingStartedUpgrading.Invoke));
        promise.AddFulfilled(answer =>
        {
            // The model comes first: views refresh from it as soon as the events below are raised.
            Player.BuildingsState = answer.Buildings;
            Player.SetResources(answer.UpdatedResources);
            _applicationEventBus.PlayerGameUpdated.Invoke();
            _upgradeEventBus.BuildingStartedUpgrading.Invoke();
            AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetBuildingUpgrade());
        });
    }

    /// <summary>A building that has been finished while the player was asked needs nothing more.</summary>
    private void ValidateSpeedUpPurchase(BuildingType type)
    {
        if (!BuildingUtil.IsBuildingUpgrading(type))
        {
            return;
        }

        // Stops before any runes are asked for.
        if (BuildingUtil.GetNextLevel(type) == null)
        {
            NetworkUtil.HandleOnlyIfServerError(
                new BackendError(ErrorType.SpeedUpBuildingReward, $"Some data is missing to speed up the {type}. Nothing was sent."), null);
            return;
        }

        // The price is passed as a function because it falls with the time left while the player
        // decides.
        Spend.Runes(() => BuildingUtil.GetSpeedUpCost(type), LocalizationManager.GetLocalizedValue("spend_finish_now")).Then(() => SendSpeedUpBuildingRequest(type));
    }

    private void SendSpeedUpBuildingRequest(BuildingType type)
    {
        // The upgrade may have ended while the player was deciding about the runes, so its state
        // is checked once more before sending.
        if (_sending.IsHeld || !BuildingUtil.IsBuildingUpgrading(type) || BuildingCommands.SpeedUp(type) is not { } request)
        {
            return;
        }

        var promise = _sending.HoldUntilAnswered(Backend.SpeedUpBuilding(request));
        promise.AddFailed(error => Retry(error, () => SendSpeedUpBuildingRequest(type), _upgradeEventBus.BuildingUpgraded.Invoke));
        promise.AddFulfilled(answer =>
        {
            FinishUpgrade(answer.Buildings, answer.BuildingParameters, answer.UpdatedResources);
            AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetSpeedUp());
        });
    }

    private static void Retry(BackendError error, Action retry, Action whenDone) => NetworkUtil.HandleErrorWithRetry(error, retry, inBootstrap: false, whenDone);

    /// <summary>
    /// Common end of a speed-up and a validation. A validation passes no resources, so that
    /// argument is null there. All three parts of the model are updated before the first event, and
    /// the general event precedes the one that lets a view announce the new level.
    /// </summary>
    private void FinishUpgrade(BuildingsStateData buildings, ResourceBuildingServerData? producer, List<ResourceData>? resources = null)
    {
        Player.UpdateProducer(producer);
        Player.BuildingsState = buildings;
        Player.SetResources(resources);
        _applicationEventBus.PlayerGameUpdated.Invoke();
        _upgradeEventBus.BuildingUpgraded.Invoke();
    }

    /// <summary>Every new state of the village brings a new watch. Those of older states end without a word.</summary>
    private void QueueValidateUpgrade(BuildingsStateData.Assignment assignment) => RuntimeHook.StartRoutine(Watch(assignment));

    /// <summary>
    /// The expected level is taken at the start: a building at level 3 is validated for level 4,
    /// even if its level changes while the routine waits.
    /// </summary>
    private IEnumerator Watch(BuildingsStateData.Assignment assignment)
    {
        var type = (BuildingType)assignment.AssignedBuilding;
        var level = BuildingUtil.GetLevel(type) + 1;
        if (BuildingUtil.GetNextLevel(type)?.Upgrade is not { } next)
        {
            yield break;
        }

        // Waits for the clock, the patience and the connection together, looking once per step.
        // With 2.5 seconds left and nothing else in the way, the looks after 1 and 2 seconds still
        // find time left, and the one after 3 lets the request go.
        while (_wasTooEarly || !_patience.IsOver(Now) || BuildingUtil.GetTimeLeft(assignment, next) > 0 || !ApplicationFacade.GetModel<LoginModel>().IsConnected())
        {
            // Cleared inside the loop, so a premature answer costs at least one more step and
            // can't hold the watch forever.
            _wasTooEarly = false;
            yield return new WaitForSeconds(Step);
        }

        // An assignment that the current state no longer lists, such as one finished with runes,
        // sends nothing.
        if (Player.BuildingsState.WorkAssignments.Contains(assignment))
        {
            SendValidateUpgradeBuildingRequest(type, level, askAgain: () => QueueValidateUpgrade(assignment));
        }
    }

    private void SendValidateUpgradeBuildingRequest(BuildingType type, int level, Action askAgain)
    {
        if (BuildingCommands.ValidateUpgrade(type) is not { } request)
        {
            return;
        }

        request.ExpectedLevel = level;
        // Nobody hurries what may be done by now.
        var promise = _sending.HoldUntilAnswered(Backend.ValidateUpgradeBuilding(request));
        // The delay is set before the new watch starts, since that watch looks at the patience
        // before it sends anything. Asking again goes through the whole watch, including its check
        // that the assignment still stands.
        promise.AddFailed(_ =>
        {
            _patience.Wait(Now);
            askAgain();
        });
        promise.AddFulfilled(answer =>
        {
            _patience.Recover();
            // The building still being at work in the answer means that the request came too
            // early. This must be known before FinishUpgrade publishes the state, because a watch
            // started for it reads the flag at once.
            _wasTooEarly = answer.BuildingsState.WorkAssignments.Exists(worker => worker.AssignedBuilding == (int)type);
            FinishUpgrade(answer.BuildingsState, answer.BuildingParameters);
        });
    }

    private static void SchedulePushNotifications()
    {
        // Leaves out None and whatever lies below it, and keeps the buildings with work in
        // progress.
        foreach (var type in Enum.GetValues<BuildingType>().Where(static type => type > BuildingType.None && BuildingUtil.IsBuildingUpgrading(type)))
        {
            // The name becomes part of the text key: a Fishery gives
            // "global_notif_progress_fishery_upgrade_complete", while the Meadery needs "treasury"
            // in that place.
            var name = type == BuildingType.Meadery ? "treasury" : type.ToString().ToLowerInvariant();
            // A type without a feature of its own still gets its reminder, marked Invalid.
            var feature = type switch
            {
                BuildingType.Meadery => TrackingFeature.Meadhall,
                BuildingType.Fishery => TrackingFeature.Fishery,
                BuildingType.Hatchery => TrackingFeature.Hatchery,
                BuildingType.Breedery => TrackingFeature.Breedery,
                BuildingType.Missions => TrackingFeature.Missions,
                _ => TrackingFeature.Invalid,
            };
            var timeLeft = TimeSpan.FromMilliseconds(BuildingUtil.GetUpgradeTimeLeft(type));
            Reminders.Add($"global_notif_progress_{name}_upgrade_complete", NotificationFlag.Progress, timeLeft, feature);
        }
    }
}
