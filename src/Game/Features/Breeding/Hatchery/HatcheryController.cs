/*
 * Connects the wishes on the HatcheryEventBus to checks against the player's current state, then
 * to requests to the backend. The requests go through Send, which holds the bus's Sending switch
 * until the answer is there and drops what comes meanwhile. Answers overwrite the nests and
 * resources in PlayerModel, and DataChanged or SpeedUpHatchingVideoCompleted then lets the screen
 * redraw. Hatched dragons take one path, TakeHatched, whether they were collected or sped up with
 * a payment; after a video, ready nests are collected through the Collect event.
 */
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Sends what the player does with the nests to the server, one thing at a time, and takes the answers in.</summary>
public sealed class HatcheryController : IController
{
    private readonly BusConnections _connections = new();
    private readonly HatcheryEventBus _hatcheryEventBus = ApplicationFacade.GetEventBus<HatcheryEventBus>();
    private readonly VideoSpeedUp _video = new(PlacementCategory.HatcherySpeedup);

    public HatcheryController()
    {
        _connections.Connect(_hatcheryEventBus.Start, ValidateHatchStart);
        _connections.Connect(_hatcheryEventBus.SpeedUp, ValidateOnSpeedUpHatching);
        _connections.Connect(_hatcheryEventBus.Collect, ValidateHatchCollect);
        _connections.Connect(_hatcheryEventBus.SpeedUpHatchingVideo, PlaySpeedUpVideoAd);
    }

    /// <summary>
    /// The names are sent to the server in lower case, as "add" and "remove", so renaming one
    /// changes the request.
    /// </summary>
    public enum HatchQueueOperation
    {
        Add = 0,
        Remove = 1,
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    public void Update()
    {
    }

    public void Dispose()
    {
        _connections.Dispose();
        _video.Dispose();
    }

    /// <summary>Since the screen offered it, an earlier tap may have taken the last warm place or begun an upgrade, or the egg's turn have come.</summary>
    private static bool IsStillPossible(SlotData slot, HatchQueueOperation operation)
    {
        // A nest that the player's data doesn't know counts as empty.
        var eggs = Player.Hatchery.TryGetHatcherySlot(slot.Guid!, out var nest) ? nest.Rewards : [];
        // The last egg can be taken out only while the one before it is still hatching, so a lone
        // egg stays. With end times 1000 and 2000, removal is possible at 900 but not at 1500,
        // when the last one's turn has come. Adding to a nest that holds eggs passes at once,
        // while an empty one needs a free warm place and no upgrade under way.
        return operation == HatchQueueOperation.Remove
            ? eggs is [.., var before, _] && before.EndTime > ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp
            : eggs.Count > 0 || (!BuildingUtil.IsBuildingUpgrading(BuildingType.Hatchery) && Player.CanWarmAnotherNest());
    }

    private void ValidateHatchStart(SlotData slot, HatchQueueOperation operation)
    {
        var costs = (slot.UseCosts ?? []).ToDictionary(cost => cost.ResourceType, cost => cost.Amount);
        // Takes the eggs out of the costs, so that Spend.All sees only the rest. A slot without an
        // egg price needs one egg.
        var eggs = costs.Remove(ResourceType.Egg, out var amount) ? amount : 1;
        if (!IsStillPossible(slot, operation))
        {
            // Nothing is sent, but the screen is redrawn from the current state, as what it
            // offered is out of date.
            _hatcheryEventBus.DataChanged.Invoke();
        }
        else if (operation == HatchQueueOperation.Remove)
        {
            HatchStart(slot.Guid!, operation);
        }
        else if (Player.GetResourceAmount(ResourceType.Egg) < eggs)
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ConfirmationPopupHandler>(out var popup);
            (popup.TitleLocalizationKey, popup.MessageLocalizationKey) = ("hatch_not_enough_egg_title", "hatch_not_enough_egg_content");
            (popup.Illustration, popup.ButtonLocalizationKey) = ("shop/goods/eggs_2", "popup_continue_btn");
        }
        else
        {
            Spend.All(costs).Then(() => HatchStart(slot.Guid!, operation));
        }
    }

    private void HatchStart(string slotId, HatchQueueOperation operation)
    {
        var request = new HatchStartRequest { SlotId = slotId, Operation = operation.ToString().ToLowerInvariant() };
        Send(() => Backend.HatchStart(request), OnHatchStartSuccess);
    }

    private void OnHatchStartSuccess(HatchStartResponse answer)
    {
        Player.HatcheryNextCallTime = answer.NextCallTime;
        Player.SetResources(answer.UpdateResources);
        // The first egg of a nest may bring a slot that the player's data doesn't have yet, which
        // is then inserted. An answer with an empty id changes no nest.
        if (Player.Hatchery.TryGetHatcherySlot(answer.HatcherySlot.Id, out var slot))
        {
            slot.UpdateHatcherySlot(answer.HatcherySlot);
        }
        else if (answer.HatcherySlot.Id.Length > 0)
        {
            Player.Hatchery.Insert(answer.HatcherySlot);
        }

        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        _hatcheryEventBus.DataChanged.Invoke();
    }

    private void ValidateOnSpeedUpHatching(string slotId)
    {
        // Checked before the player is asked to make room, since Send would drop the request
        // afterwards anyway.
        if (!_hatcheryEventBus.Sending.IsHeld && Player.Hatchery.TryGetHatcherySlot(slotId, out var slot))
        {
            Spend.RoomForDragons(slot.Rewards.Count).Then(() => Send(() => Backend.HatchSpeedUp(new() { SlotId = slotId }), OnHatchSpeedUpSuccess));
        }
    }

    private void OnHatchSpeedUpSuccess(HatchSpeedUpResponse answer)
    {
        Player.SetResources(answer.UpdateResources);
        TakeHatched(answer.HatcheryState, answer.UpdateDragons);
        AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetSpeedUp());
    }

    private void ValidateHatchCollect(IReadOnlyList<string> slotIds)
    {
        var now = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        // Counts the eggs that are done by the server's clock: with end times 100, 200 and 300,
        // two at 250. The number matters only when there is no room left.
        var hatched = Player.Hatchery.Slots.Where(slot => slotIds.Contains(slot.Id)).Sum(slot => slot.Rewards.Count(egg => egg.EndTime <= now));
        if (Player.HasRoomForDragon)
        {
            HatchCollect(slotIds);
        }
        else
        {
            Spend.RoomForDragons(hatched).Then(() => HatchCollect(slotIds));
        }
    }

    private void HatchCollect(IReadOnlyList<string> slotIds) =>
        Send(() => Backend.HatchCollect(new() { SlotIds = [.. slotIds] }), answer => TakeHatched(answer.HatcheryState, answer.UpdateDragons));

    private void TakeHatched(HatcheryStateData state, List<PlayerDragonData> dragons)
    {
        // The nests hand their dragons over one after the other, and have as many eggs less.
        var nests = Player.Hatchery.Slots.SelectMany(slot => Enumerable.Repeat(
            SlotsDatabase.Get().GetTable<SlotData>().Find(nest => nest.Guid == slot.Id)?.HatchType ?? default,
            Math.Max(0, slot.Rewards.Count - (state.TryGetHatcherySlot(slot.Id, out var left) ? left.Rewards.Count : 0))));
        // The nests are a lazy query over the old state, evaluated here, so this must come before
        // Player.Hatchery is replaced. A nest that goes from three eggs to one gives its type
        // twice, for the next two dragons. Of several dragons of a kind the first decides the
        // nest, as a dictionary takes each key once.
        var nestsByKind = dragons.Zip(nests).DistinctBy(static hatched => hatched.First.Id).ToDictionary(static hatched => hatched.First.Id, static hatched => hatched.Second);
        Player.Hatchery = state;
        // DataChanged is handed on as a callback and not raised here.
        Newborns.Welcome(dragons, _hatcheryEventBus.DataChanged.Invoke, nestsByKind);
    }

    private void PlaySpeedUpVideoAd(string slotId)
    {
        if (!_hatcheryEventBus.Sending.IsHeld)
        {
            _video.Obtain(() => OnAdWatched(slotId), _hatcheryEventBus.SpeedUpHatchingVideoCompleted.Invoke);
        }
    }

    /// <summary>When all have hatched during the video, its token is kept for another wait.</summary>
    private void OnAdWatched(string slotId)
    {
        // Checked after the video, because the eggs went on hatching while it played.
        if (Player.Hatchery.GetSlotPending().Contains(slotId))
        {
            Send(
                () => Backend.SpeedUpHatchingVideo(new() { SlotId = slotId, PlacementId = _video.PlacementId, AdContext = _video.AdContext }),
                OnSpeedUpVideoSuccess,
                again: () => OnAdWatched(slotId));
        }
        else
        {
            ShowSpedUp(slotId);
        }
    }

    private void OnSpeedUpVideoSuccess(HatchSpeedUpVideoResponse answer)
    {
        Player.Hatchery = answer.HatcheryState;
        Player.SetResources(answer.UpdatedResources);
        ShowSpedUp(answer.SlotId);
        _video.Celebrate(answer.SlotId);
    }

    private void ShowSpedUp(string slotId)
    {
        // Eggs that are done by now go straight on to collection, through the same checks as a
        // tap.
        if (Player.Hatchery.GetSlotReadyToCollectId().Contains(slotId))
        {
            _hatcheryEventBus.Collect.Invoke([slotId]);
        }

        _hatcheryEventBus.SpeedUpHatchingVideoCompleted.Invoke();
    }

    /// <summary>Dropped while another answer is awaited.</summary>
    /// <param name="again">Makes the wish anew when the server has never heard of it, if it may have come true by itself.</param>
    private void Send<TAnswer>(Func<Promise<TAnswer, BackendError>> ask, Action<TAnswer> take, Action? again = null)
    {
        if (_hatcheryEventBus.Sending.IsHeld)
        {
            return;
        }

        // The request is made only here, past the check, so a dropped wish never reaches the
        // server. Without its own way to try again, a failed request is repeated as it was; the
        // video passes OnAdWatched, which looks anew whether the nest still waits.
        var request = _hatcheryEventBus.Sending.HoldUntilAnswered(ask())
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, again ?? (() => Send(ask, take)), inBootstrap: false, whenDone: _hatcheryEventBus.DataChanged.Invoke))
            .AddFulfilled(take);
        ApplicationFacade.GetEventBus<NavigationEventBus>().EnableTopBannerNotifications.HoldDuring(request);
    }
}
