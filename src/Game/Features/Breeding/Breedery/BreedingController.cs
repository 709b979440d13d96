/*
 * Runs breeding from the choice of a pair to the hatched dragon, driven by the events that the
 * constructor connects. OnSetBreedingDragons and OnSetDragonBreeding change the pair on a free
 * spot only. Breeding, speeding up for runes and collecting go to the backend through Send, and
 * their answers are written to the models before listeners are told. The last two both end in
 * OnCompleteBreeding. Speeding up by video has a request of its own outside Send and only takes
 * over new times and resources. Update notices when a spot's time runs out.
 */
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Places pairs on the breeding spot, sends the commands of breeding one at a time, and takes the answers in.</summary>
public sealed class BreedingController : IController
{
    public const string BreedSpotId = BreedingPair.SpotId;

    private const string TutorialPairStep = "TapPair";

    private readonly BusConnections _connections = new();
    private readonly BreedingEventBus _breedingEventBus = ApplicationFacade.GetEventBus<BreedingEventBus>();
    private readonly VideoSpeedUp _video = new(PlacementCategory.BreederySpeedup);
    /// <summary>
    /// Held from a request until its answer, and shared by breeding, speeding up for runes and
    /// collecting, so none of them can overlap another. The video request doesn't take it.
    /// </summary>
    private readonly LeasedSwitch _sending = new();
    /// <summary>
    /// Server time of the previous Update. At the largest value no end time can lie after it, so
    /// the first Update reports nothing and only sets the mark.
    /// </summary>
    private long _lastLook = long.MaxValue;

    public BreedingController()
    {
        _connections.Connect(_breedingEventBus.BreedDragons, OnBreedDragons);
        _connections.Connect(_breedingEventBus.SpeedUpBreeding, ValidateOnSpeedUpBreeding);
        _connections.Connect(_breedingEventBus.SpeedUpBreedingVideo, PlaySpeedUpVideoAd);
        _connections.Connect(_breedingEventBus.CollectEgg, OnCollectEgg);
        _connections.Connect(_breedingEventBus.SetTwoBreedingDragons, OnSetBreedingDragons);
        _connections.Connect(_breedingEventBus.SetDragonToBreedingSpot, OnSetDragonBreeding);
        _connections.Connect(_breedingEventBus.RestoreBreedSpot, RestoreBreedSpot);
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().SchedulePushNotifications, SchedulePushNotifications);
        _connections.Connect(ApplicationFacade.GetEventBus<BrimloEventBus>().BrimloUpdated, LoadEvents);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().ModelsReady.ConnectOnce(CheckBreedSpeedUpResource);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static BreedingModel Model => ApplicationFacade.GetModel<BreedingModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    /// <summary>
    /// Free in the breeding tutorial and once the time is up. Otherwise the price follows the time
    /// left at the moment of the call, so callers should ask again rather than keep it.
    /// </summary>
    public static int GetSpeedUpCost(PlayerBreedSpotData spot) =>
        ApplicationFacade.GetModel<TutorialsModel>().IsInBreedingTutorial() || spot.TimeLeft <= 0 ? 0 : OrvaneConfig.GetSpeedUpCost(spot.TimeLeft);

    /// <summary>With the egg its parents are free again, on every screen that shows them.</summary>
    public void Update()
    {
        var (before, now) = (_lastLook, ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp);
        _lastLook = now;
        foreach (var spot in Player.BreedSpots.Values)
        {
            // True only in the Update that steps over the end time. With an end at 1010, a look at
            // 1000 and the next at 1016 report it; the one after compares 1010 with 1016 and stays
            // silent.
            if (spot.ExpectedEndTime > before && spot.ExpectedEndTime <= now)
            {
                ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
            }
        }
    }

    public void Dispose()
    {
        _connections.Dispose();
        _video.Dispose();
    }

    /// <summary>A pair that has begun stays where it is.</summary>
    private static PlayerBreedSpotData? FindFreeSpot(string spotId) => Player.BreedSpots.GetValueOrDefault(spotId) is { IsStarted: false } spot ? spot : null;

    /// <summary>
    /// Started covers both a pair that still needs time and an egg that waits to be collected. Who
    /// needs the first alone must test IsDone as well.
    /// </summary>
    private static PlayerBreedSpotData? FindBusySpot(string spotId) => Player.BreedSpots.GetValueOrDefault(spotId) is { IsStarted: true } spot ? spot : null;

    private static void OnSetBreedingDragons(string uidA, string uidB, bool goToBreeding)
    {
        // A busy spot keeps its pair, yet the screen below is still opened.
        if (FindFreeSpot(BreedSpotId) is { } spot)
        {
            (spot.CurrentDragonAId, spot.CurrentDragonBId) = (uidA, uidB);
        }

        if (goToBreeding)
        {
            // Sent to the server as the entry point when this pair is bred.
            Model.EntryPointIntoBreeding = HudEntryPoint.DragonsHUD;
            ApplicationFacade.GetManager<KelvarNavigationManager>().GoToView<BreedingView>();
        }
    }

    /// <summary>Takes a dragon off the spot, or puts it on: in the first free place, or else instead of the second dragon.</summary>
    private static void OnSetDragonBreeding(string spotId, string uid)
    {
        if (FindFreeSpot(spotId) is { } spot)
        {
            // Removal is tested before placing, so one dragon can't fill both places. From (A, B),
            // A gives (empty, B) and C gives (A, C); from (empty, B), C gives (C, B).
            var (first, second) = (spot.CurrentDragonAId, spot.CurrentDragonBId);
            (spot.CurrentDragonAId, spot.CurrentDragonBId) = first == uid ? ("", second)
                : second == uid ? (first, "")
                : string.IsNullOrEmpty(first) ? (uid, second)
                : (first, uid);
        }
    }

    /// <summary>What the server says of a breeding holds over what was remembered here.</summary>
    private static void RestoreBreedSpot()
    {
        var tutorials = ApplicationFacade.GetModel<TutorialsModel>();
        if (tutorials.IsTutorialActive())
        {
            // In any other tutorial step the spot stays as it is, and the remembered one is kept
            // for later.
            if (tutorials.GetCurrentTutorialStep() is { Id: TutorialPairStep } step && step.Dragons is [var first, var second, ..])
            {
                OnSetBreedingDragons(Player.GetDragonUid(first), Player.GetDragonUid(second), goToBreeding: false);
            }
        }
        else if (Model.CachedSpot is { } cached)
        {
            // Forgotten before it is looked at, so it is used once at most, and is dropped too
            // when its pair had already begun.
            Model.CachedSpot = null;
            if (!cached.IsStarted)
            {
                // One of them may have been released on another device meanwhile.
                OnSetBreedingDragons(Player.GetDragonUid(cached.CurrentDragonAId ?? ""), Player.GetDragonUid(cached.CurrentDragonBId ?? ""), goToBreeding: false);
            }
        }
    }

    private static void LoadEvents()
    {
        // The list is refilled rather than added to, or each update would repeat the events of the
        // last.
        Model.BrimloBreedingEvents.Clear();
        Model.BrimloBreedingEvents.AddRange(ApplicationFacade.GetModel<BrimloModel>().BrimloEvents.OfType<BreedingEventV2>());
    }

    private static void SchedulePushNotifications()
    {
        if (!Player.BuildingsState.GetBuildingUnlocked(BuildingType.Breedery))
        {
            return;
        }

        // One reminder for the spot that takes longest: with 5 and 20 minutes left it comes after
        // 20. The nullable maximum gives null instead of throwing when no spot is occupied, and
        // the resulting 0 is dropped by Remind.
        Remind("global_notif_progress_breedery_breeding_complete", Player.BreedSpots.Values.Where(static spot => spot.Occupied).Max(static spot => (long?)spot.TimeLeft) ?? 0);
        if (Model.GetLatestBoostState().BreedingOddsBoost > 0 && !Player.IsBreeding())
        {
            // Counts back from the end of the boost. If notice were set to 3 hours, 10 hours left
            // would give a reminder in 7, while 2 hours left would give a negative time, which
            // Remind drops.
            Remind("popup_breedery_boost_expiring", Model.GetTimeRemaining() - (long)(OrvaneConfig.BreedBoostNotificationHours * TimeModel.HoursToMs));
        }
    }

    private static void Remind(string bodyKey, long milliseconds)
    {
        if (milliseconds > 0)
        {
            Reminders.Add(bodyKey, NotificationFlag.Progress, TimeSpan.FromMilliseconds(milliseconds), TrackingFeature.Breedery);
        }
    }

    private void OnBreedDragons(string spotId, string uidA, string uidB)
    {
        if (FindFreeSpot(spotId) != null)
        {
            Model.Undisturbed = [];
            var request = new BreedDragonsRequest
            {
                DragonIdA = uidA,
                DragonIdB = uidB,
                BreedSpotId = spotId,
                EntryPoint = (int)Model.EntryPointIntoBreeding,
            };
            Send(() => Backend.BreedDragons(request), OnBreedDragonsSuccess, () => _breedingEventBus.BreedDragonsCompleted.Invoke(false));
        }
    }

    private void OnBreedDragonsSuccess(BreedDragonsResponse answer)
    {
        Player.SetResources(answer.UpdatedResources);
        Player.UpdateDragons([answer.DragonA, answer.DragonB], updateCache: true);
        Player.BreedSpots[answer.BreedSpot.Id] = answer.BreedSpot;
        // One shared parent is enough to drop the whole proposal, as that dragon is now taken.
        if (Model.Proposed.Intersect([answer.DragonA.Uid, answer.DragonB.Uid]).Any())
        {
            Model.Proposed = [];
        }

        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        _breedingEventBus.BreedDragonsCompleted.Invoke(true);
    }

    private void ValidateOnSpeedUpBreeding(string spotId)
    {
        // Send would drop the command while another is under way, so the player isn't asked to
        // spend anything for it. Send checks again afterwards, since the questions take time.
        if (FindBusySpot(spotId) is { } spot && !_sending.IsHeld)
        {
            // Room may cost runes too, so it comes first.
            Spend.RoomForDragons(1).And(() => Spend.Runes(() => GetSpeedUpCost(spot), Localization.Get("spend_finish_now"))).Then(() => OnSpeedUpBreeding(spotId));
        }
    }

    /// <summary>
    /// The answer already brings the hatched dragon, so no collection follows. Unlike a failed
    /// collection, a failure here doesn't raise CollectEggCompleted.
    /// </summary>
    private void OnSpeedUpBreeding(string spotId) => Send(() => Backend.SpeedUpBreeding(new() { BreedSpotId = spotId }), answer =>
    {
        Player.SetResources(answer.UpdatedResources);
        OnCompleteBreeding(answer.BreedSpot, answer.HatchedDragon, new(
            answer.BreedBoostIncrement, answer.BreedBoostTimestamp, answer.BreedBoostFirstTimeOverSeen, answer.BreedBoostFirstHighestRaritySeen));
        AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetSpeedUp());
    });

    private void OnCollectEgg(string spotId)
    {
        if (FindBusySpot(spotId) != null && !_sending.IsHeld)
        {
            // The null tells listeners that the collection failed. If no room is made, no request
            // is sent and the event isn't raised from here.
            Spend.RoomForDragons(1).Then(() => Send(() => Backend.CollectEgg(new() { BreedSpotId = spotId }), OnCollectEggSuccess, () => _breedingEventBus.CollectEggCompleted.Invoke(null)));
        }
    }

    private void OnCollectEggSuccess(CollectEggResponse answer) => OnCompleteBreeding(answer.BreedSpot, answer.Dragon, new(
        answer.BreedBoostIncrement, answer.BreedBoostTimestamp, answer.BreedBoostFirstTimeOverSeen, answer.BreedBoostFirstHighestRaritySeen));

    private void OnCompleteBreeding(PlayerBreedSpotData spot, PlayerDragonData newDragon, BreedingModel.BreedingBoostState nextBoost)
    {
        // Must come before the next line, so that it runs while NextBoostState still holds its
        // earlier value.
        Model.UpdateBoostState();
        (Model.NextBoostState, Model.MustDisplayBoostIncrement) = (nextBoost, true);
        // Parents are found by the mark they carry, not by the pair in the answer's spot. Without
        // clearing it they would still count as sitting there.
        foreach (var parent in Player.Dragons.AllDragons.Where(dragon => dragon.BreedSpot == spot.Id))
        {
            parent.BreedSpot = "";
        }

        // Has to be stored before the welcome: BookBreedingPath reads the spot when
        // CollectEggCompleted arrives, to see whether it is free.
        Player.BreedSpots[spot.Id] = spot;
        Newborns.Welcome([newDragon], () => _breedingEventBus.CollectEggCompleted.Invoke(newDragon));
        ApplicationFacade.GetEventBus<TrackingEventBus>().DragonBreed.Invoke();
    }

    /// <summary>A video may have been watched to its end while the game never got to spend its token.</summary>
    private void CheckBreedSpeedUpResource()
    {
        if (FindBusySpot(BreedSpotId) is { IsDone: false } && VideoSpeedUp.GetState(PlacementCategory.BreederySpeedup) == RewardVideoPlacementState.ReadyToCollect)
        {
            PlaySpeedUpVideoAd(BreedSpotId);
        }
    }

    private void PlaySpeedUpVideoAd(string spotId)
    {
        Model.IsInVideoSpeedupFlow = true;
        _video.Obtain(() => OnAdWatched(spotId), EndVideoFlow);
    }

    /// <summary>When the egg has come during the video, its token is kept for another wait.</summary>
    private void OnAdWatched(string spotId)
    {
        if (FindBusySpot(spotId) is not { IsDone: false })
        {
            EndVideoFlow();
            return;
        }

        // Set again because a retry enters here after EndVideoFlow has cleared it.
        Model.IsInVideoSpeedupFlow = true;
        var promise = Backend.SpeedUpBreedingVideo(new() { BreedSpotId = spotId, PlacementId = _video.PlacementId, AdContext = _video.AdContext });
        promise.AddFailed(error =>
        {
            // EndVideoFlow is also passed on as whenDone, so listeners to
            // SpeedUpBreedingVideoCompleted must bear hearing it more than once for one video.
            EndVideoFlow();
            NetworkUtil.HandleErrorWithRetry(error, () => OnAdWatched(spotId), inBootstrap: false, whenDone: EndVideoFlow);
        });
        promise.AddFulfilled(answer =>
        {
            // Looked up anew, since the egg may have been hatched for runes during the request;
            // the resources are taken either way. Only the times are copied, into the same object,
            // so popups that hold the spot see the shorter wait.
            if (FindBusySpot(spotId) is { } spot)
            {
                (spot.BreedStartTime, spot.ExpectedEndTime) = (answer.BreedSpot.BreedStartTime, answer.BreedSpot.ExpectedEndTime);
            }

            Player.SetResources(answer.UpdatedResources);
            EndVideoFlow();
            _video.Celebrate(spotId);
        });
    }

    private void EndVideoFlow()
    {
        // Cleared before the event, so that its listeners find the flow over.
        Model.IsInVideoSpeedupFlow = false;
        _breedingEventBus.SpeedUpBreedingVideoCompleted.Invoke();
    }

    /// <summary>Dropped while another answer is awaited.</summary>
    private void Send<TAnswer>(Func<Promise<TAnswer, BackendError>> ask, Action<TAnswer> take, Action? failed = null)
    {
        // Silent for the caller: neither take nor failed is run.
        if (_sending.IsHeld)
        {
            return;
        }

        var promise = _sending.HoldUntilAnswered(ask());
        promise.AddFailed(error =>
        {
            // A retry passes through Send again and takes the switch anew, so it too is dropped if
            // another command got in first. As failed runs for each attempt, listeners may hear of
            // a failure and later of a success.
            NetworkUtil.HandleErrorWithRetry(error, () => Send(ask, take, failed), inBootstrap: false);
            failed?.Invoke();
        });
        promise.AddFulfilled(take);
    }
}
