/*
 * Draws one nest from its SlotData and the player's saved slot, and turns taps into events on the
 * HatcheryEventBus. Initialize is the hub: it clears the view, picks the locked, hatching, done or
 * empty look, and runs again after a reveal, an opening or the timer's callback. Taking a dragon
 * out goes through OpenEgg, which keeps the action in _takeOut while the routine Open plays the
 * egg's leaving. If the nest is disabled meanwhile, OnDisabled hands the action to a routine that
 * lives elsewhere. Data has to be set before Initialize.
 */
using System.Collections;
using AudioSystem;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;
using static Kelvar.HatcheryController;
using static Kelvar.NestView;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>One nest on the hatchery's screen: locked, empty, hatching its eggs, or done.</summary>
public sealed partial class HatchingSlot : Component
{
    private const string RevealState = "anm_mfx_hatchery_unlock_slot";
    private const string UnlockEvent = "Unlock";

    private static readonly WaitForSeconds Second = new(1);

    [Authored] private NestView _nest;
    [Authored] private HatchingSlotInfos _unlockedPanel;
    [Authored] private HatchingSlotInfos _lockedPanel;
    [Authored] private GameObject _chains;

    /// <summary>Lies over a nest that can't be used for now.</summary>
    [Authored] private GameObject _lockedSlotOverlay;

    [Authored] private HatchingQueue _queue;
    [Authored] private Button _hatchButton;
    [Authored] private ButtonFaceBlock _hatchFace;
    [Authored] private Label _hatchText;

    /// <summary>What an egg takes here, beside the button that chooses the nest.</summary>
    [Authored] private Label _price;
    [Authored] private GameObject _collectButton;
    [Authored] private SpeedUpButtons _speedUp;
    [Authored] private ProgressComponent _progress;
    [Authored] private TimerComponent _timer;
    [Authored] private AudioEvent _leavingSound;

    [Authored, AnimationNeeds(States = [RevealState], Events = [UnlockEvent])]
    private Animator _reveal;

    private Routine? _ticking;
    /// <summary>
    /// Set only from OpenEgg until the egg is taken. TakeOut and OnDisabled both empty it, so one
    /// tap can't take the egg twice.
    /// </summary>
    private Action? _takeOut;
    /// <summary>
    /// Holds back redraws, queue changes and further openings until Open has ended or the nest is
    /// disabled.
    /// </summary>
    private bool _isOpening;
    private bool _awaitsReveal;

    public SlotData Data { get; set; } = new();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static HatcheryEventBus Events => ApplicationFacade.GetEventBus<HatcheryEventBus>();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    /// <summary>There the clock stands until the player has learned to hurry it, which is free.</summary>
    private static bool IsInTutorial => ApplicationFacade.GetModel<TutorialsModel>().IsInHatcheryTutorial();

    /// <summary>
    /// A saved slot without rewards counts as no slot at all, so null means an empty nest to the
    /// callers.
    /// </summary>
    private PlayerHatcherySlotData? State => Player.Hatchery.TryGetHatcherySlot(Data.Guid!, out var state) && state.Rewards.Count > 0 ? state : null;

    /// <summary>
    /// Looks at eggs alone, not at coins or other costs. A nest whose costs name no egg needs 0 and
    /// so passes.
    /// </summary>
    private bool HasEgg => Player.GetResourceAmount(ResourceType.Egg) >= (Data.UseCosts?.Find(static cost => cost.ResourceType == ResourceType.Egg)?.Amount ?? 0);

    private long EggTime => Data.UseTime * TimeModel.SecondsToMsLong;

    public void Initialize()
    {
        // A redraw would set the animator to another state while LetGo still waits for the egg to
        // be gone. Open calls Initialize itself at the end.
        if (_isOpening)
        {
            return;
        }

        var slots = SlotsDatabase.Get();
        // A nest that isn't found in the database or in the level table gets level 0, so its level
        // doesn't lock it.
        var unlockLevel = slots.HatcherySlotUnlockLevel.GetValueOrDefault(slots.GetEntityByData(Data)?.Name ?? "");
        var isLocked = _awaitsReveal || BuildingUtil.GetLevel(BuildingType.Hatchery) < unlockLevel;
        ClearView();
        _lockedPanel.GameObject.Active = _chains.Active = isLocked;
        _unlockedPanel.GameObject.Active = !isLocked;
        // Null matches too, so an empty nest hides the queue like a finished one. While eggs
        // hatch, the queue stays active through the redraw, because the routine that adds eggs
        // under a held finger runs on it.
        if (isLocked || State?.GetTimeLeft() is not > 0)
        {
            _queue.ClearView();
        }

        if (isLocked)
        {
            // Show draws the nest and also returns its look, whose colour tints the plate.
            _lockedPanel.SetLockedInfos(Data, _nest.Show(Data.HatchType, EggState.None).Color, unlockLevel);
        }
        else if (State is { } state)
        {
            SetPendingState(state);
        }
        else
        {
            SetReadyState(Player.CanWarmAnotherNest());
        }
    }

    /// <summary>It looks locked until it is revealed, whatever the level.</summary>
    public void PrepareForReveal()
    {
        _awaitsReveal = true;
        Initialize();
    }

    public void RevealSlot() => StartRoutine(Reveal());

    /// <summary>
    /// Zero in the tutorial, for an empty nest and for one that is done. OnSpeedUpClick passes on
    /// the method rather than its result, so the price can be worked out again as the time falls.
    /// </summary>
    public int GetSpeedUpCost() => !IsInTutorial && State?.GetTimeLeft() is > 0 and var timeLeft ? OrvaneConfig.GetSpeedUpCost(timeLeft) : 0;

    public void ShowHatchConfirm()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<HatchingPopupHandler>(out var popup);
        popup.SlotData = Data;
        popup.Question.Then(OnHatchClickAdd);
        // The player's amounts are read now, and the popup works out from them what is missing: a
        // cost of 3 with 1 at hand leaves 2.
        popup.Resources = [.. (Data.UseCosts ?? []).Where(static cost => cost.ResourceType != ResourceType.Coin)
            .Select(static cost => new RewardComponentBlock.ResourceReward(cost.ResourceType, cost.Amount, Player.GetResourceAmount(cost.ResourceType)))];
    }

    /// <summary>
    /// An upgrade under way is the first reason told, then the hatchery level that would allow more
    /// nests at once. When there is no such level, the button's own text is repeated.
    /// </summary>
    public void TellWhenItCanHatch() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowAbove(
        _hatchButton.Transform,
        BuildingUtil.IsBuildingUpgrading(BuildingType.Hatchery) ? GetLocalizedValue("popup_upgrade_hatchery_rests")
        : BuildingDatabase.Get().FindHatcheryForMore(Player.GetHatchingCapacity()) is { Upgrade: { } level, Hatchery: { } more }
            ? Numbers.Fill(GetLocalizedValue("hatch_more_at_once"), more.HatchingCapacity, level.Level)
            : _hatchText.Text);

    public void OnHatchClickAdd() => ChangeQueue(HatchQueueOperation.Add);

    public void OnHatchClickRemove() => ChangeQueue(HatchQueueOperation.Remove);

    public void TellWhyNoEggComesBack() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
        GetLocalizedValue(EggCapacityValidation() ? "hatch_last_egg_stays" : "hatch_storage_full_title"));

    public void OnCollectClick() => OpenEgg(1, () => Events.Collect.Invoke([Data.Guid!]));

    public void OnSpeedUpClick()
    {
        if (State is not { } state || _isOpening)
        {
            return;
        }

        // A nest that ran out of time before the tap is collected without a price. In the tutorial
        // the egg goes on to be hurried whatever its time, as the lesson asks for that step.
        if (state.GetTimeLeft() < 1 && !IsInTutorial)
        {
            OnCollectClick();
            return;
        }

        // Room may cost runes too, so it comes first.
        Spend.RoomForDragons(state.Rewards.Count).And(() => Spend.Runes(GetSpeedUpCost, GetLocalizedValue("spend_finish_now"))).Then(() => OpenEgg(state.Rewards.Count, Hurry));
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Popup);
    }

    public void SpeedUpHatchingVideo()
    {
        Events.SpeedUpHatchingVideo.Invoke(Data.Guid!);
        Initialize();
    }

    /// <summary>Who has hatched already is taken out without a question.</summary>
    public Question ShowSpeedUpMessageOnValidateUpgrade(string titleKey, string messageKey)
    {
        // The time is handed over as a function, so the popup can read it anew while it is open.
        if (State is { } state && state.GetTimeLeft() > 0)
        {
            return SpeedUpUtil.ShowSpeedUpPopup(titleKey, messageKey, () => state.GetTimeLeft()).Then(OnSpeedUpClick);
        }

        OnCollectClick();
        return Question.Agreed();
    }

    /// <summary>
    /// What was under way has ended with the routines. Whoever was about to leave the egg comes all the same, such as after another nest's
    /// baby, which is being shown now. Only a question about room would be out of place there.
    /// </summary>
    protected override void OnDisabled()
    {
        // The routines that would have cleared these flags no longer run. Left set, they would
        // keep Initialize from redrawing, or keep the nest looking locked.
        _isOpening = _awaitsReveal = false;
        if (_takeOut != null && HasRoomFor(State?.Rewards.Count ?? 0))
        {
            // RuntimeHook runs the routine because this component is being disabled. The action is
            // passed by value, so emptying the field below doesn't cancel it.
            RuntimeHook.StartRoutine(InTurn(_takeOut));
        }

        _takeOut = null;
    }

    /// <summary>Several nests may have been opened in a row, and each answer is awaited before the next question.</summary>
    private static IEnumerator InTurn(Action take)
    {
        while (Events.Sending.IsHeld)
        {
            yield return null;
        }

        take();
    }

    /// <summary>
    /// A roster filled to the last place is still fine: 48 dragons and 2 more fit into 50.
    /// </summary>
    private static bool HasRoomFor(int dragons) => Player.Dragons.Count + dragons <= Player.GetRosterCapacity();

    private static bool ValidateHatchRateLimiter()
    {
        // Both times are in milliseconds. The wait is rounded up, so 1200 is told as 2 seconds and
        // the player never reads 0 while he is still held back.
        var wait = Player.HatcheryNextCallTime - Now;
        if (wait > 0)
        {
            var text = Numbers.Fill(GetLocalizedValue("global_server_busy_retry"), StringUtil.GetTimeString(Math.Ceiling(wait * TimeModel.MsToSeconds)));
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Invoke(new() { Id = "ServerBusy", Text = text, InterruptOthers = true });
        }

        return wait < 1;
    }

    private void ChangeQueue(HatchQueueOperation operation)
    {
        // The limiter is asked last, since it shows a notice when it refuses, and none should
        // appear during an opening.
        if (!_isOpening && ValidateHatchRateLimiter())
        {
            Events.Start.Invoke(Data, operation);
        }
    }

    private void ClearView()
    {
        // SetPendingState starts a new Tick, and without this stop the old one would go on beside
        // it.
        _ticking?.Stop();
        _hatchButton.GameObject.Active = _collectButton.Active = _speedUp.GameObject.Active = _progress.GameObject.Active = _lockedSlotOverlay.Active = _price.GameObject.Active = false;
    }

    private void SetReadyState(bool hasEnoughCapacity)
    {
        var isUpgrading = BuildingUtil.IsBuildingUpgrading(BuildingType.Hatchery);
        var isUsable = hasEnoughCapacity && !isUpgrading;
        ShowOpen(isUsable ? EggState.Awaited : EggState.None);
        _hatchButton.GameObject.Active = true;
        _hatchButton.Interactable = isUsable;
        // Only the colour tells that an egg is lacking. The button can still be tapped, and the
        // popup then says what is missing.
        _hatchFace.ShowWithColor(HasEgg ? Swatches.Buttons.GetConfirmActive() : Swatches.Buttons.GetDefault());
        _lockedSlotOverlay.Active = !isUsable;
        _price.GameObject.Active = isUsable && !IsInTutorial;
        _price.Text = string.Join(" ", (Data.UseCosts ?? []).Select(TellCost));
        _hatchText.Text = GetLocalizedValue(isUpgrading ? "hatch_upgrading" : hasEnoughCapacity ? "hatching_start" : "hatch_already_hatching");
    }

    /// <summary>Red is what the player has too little of.</summary>
    private static string TellCost(CostData cost)
    {
        Color missing = Swatches.PositiveNegativeText.GetNegative();
        var (sign, amount) = (FontUtil.GetFontIconStringFromResourceType(cost.ResourceType), Numbers.Write(cost.Amount));
        return sign + (Player.GetResourceAmount(cost.ResourceType) < cost.Amount ? $"<color={missing}>{amount}</color>" : amount);
    }

    private void SetPendingState(PlayerHatcherySlotData state)
    {
        // The full time stands in for the time left, so the nest of the lesson doesn't turn to
        // done by itself.
        var timeLeft = IsInTutorial ? state.GetTotalTime() : state.GetTimeLeft();
        ShowOpen(timeLeft > 0 ? EggState.Hatching : EggState.Ready);
        if (timeLeft <= 0)
        {
            _collectButton.Active = true;
            return;
        }

        var eggs = state.Rewards.Count;
        _progress.GameObject.Active = true;
        if (IsInTutorial)
        {
            // The clock stands still until the player has finished the egg, and nothing may tell him to wait for it.
            _timer.ShowTime(timeLeft * TimeModel.MsToSeconds, GetLocalizedValue("hatch_in_progress_title"));
        }
        else
        {
            // Initialize is the callback that lets the nest change to done. For a single egg the
            // format is the bare time.
            _timer.SetTime(timeLeft * TimeModel.MsToSeconds, Initialize, eggs > 1 ? GetLocalizedValue("hatch_all_in") : "{0}");
        }

        _speedUp.Show(PlacementCategory.HatcherySpeedup, GetSpeedUpCost(), timeLeft, eggs > 1 ? "hatch_finish_all" : "popup_speedup_content_runes_btn");
        _queue.SetQueue(eggs);
        // A nest without costs offers 0 more, which hides the badge and stops adding by holding.
        _queue.EnableAdd(Data.UseCosts is { Count: > 0 } ? Player.GetMaxHatchableEggsForSlot(Data) : 0, HasEgg);
        // An inactive object gets no routine, so its progress stays as it is until Initialize runs
        // while it is active.
        _ticking = GameObject.ActiveInHierarchy ? StartRoutine(Tick(state)) : null;
    }

    private void ShowOpen(EggState egg)
    {
        _unlockedPanel.SetUnlockedInfos(Data, _nest.Show(Data.HatchType, egg).Color);
        _unlockedPanel.SetEggHatching(egg == EggState.Hatching);
    }

    /// <summary>The price falls with the time, and the last egg can be taken out only until its turn comes.</summary>
    private IEnumerator Tick(PlayerHatcherySlotData state)
    {
        // Has no end of its own: ClearView, OpenEgg or disabling the nest stops it.
        while (true)
        {
            var timeLeft = IsInTutorial ? state.GetTotalTime() : state.GetTimeLeft();
            // The share of the whole queue that is done. Max keeps a total of 0 from dividing by
            // zero.
            _progress.SetProgress(1 - ((float)timeLeft / Math.Max(state.GetTotalTime(), 1)));
            // The share of the current egg alone. With 60000 for each egg, 90000 left gives 30000
            // of its time and 0.5. Taking 1 off before the remainder and adding it after makes
            // 120000 count as a fresh egg at 0, where a plain remainder would give 1.
            _nest.SetProgress(1 - ((float)(((timeLeft - 1) % EggTime) + 1) / EggTime));
            _speedUp.Refresh(GetSpeedUpCost(), timeLeft);
            // With two eggs of 60 seconds, one can be taken back until 60 seconds are left, as
            // from then on the last one is hatching.
            _queue.EnableRemove(state.Rewards.Count > 1 && timeLeft > EggTime && EggCapacityValidation());
            yield return Second;
        }
    }

    /// <summary>Whether the eggs that the player would get back fit into the store.</summary>
    private bool EggCapacityValidation() => Data.UseCosts?.Find(static cost => cost.ResourceType == ResourceType.Egg) is not { } eggs
        || Player.GetEggCapacity() >= Player.GetResourceAmount(ResourceType.Egg) + eggs.Amount;

    /// <summary>The egg stays whole when the player is going to be asked for room first.</summary>
    private void OpenEgg(int placesNeeded, Action take)
    {
        if (_isOpening)
        {
            return;
        }

        // Without room the action runs at once, with no animation before it. An inactive nest
        // couldn't run the routine Open at all.
        if (!HasRoomFor(placesNeeded) || !GameObject.ActiveInHierarchy)
        {
            take();
            return;
        }

        (_isOpening, _takeOut) = (true, take);
        // Tick would otherwise set the cracks by progress again, over the broken egg that LetGo
        // shows.
        _ticking?.Stop();
        StartRoutine(Open());
    }

    /// <summary>The runes may have gone for another nest's egg while this one was on its way.</summary>
    private void Hurry()
    {
        // The price is worked out anew here, after the animation and the wait for other requests.
        // If the runes fall short nothing is sent, and Open redraws the nest as it was.
        if (GetSpeedUpCost() <= Player.GetResourceAmount(ResourceType.Rune))
        {
            Events.SpeedUp.Invoke(Data.Guid!);
        }
    }

    private void TakeOut()
    {
        var take = _takeOut;
        // Emptied before the call, so that if taking the egg disables this nest, OnDisabled finds
        // nothing to take again.
        _takeOut = null;
        take?.Invoke();
    }

    private IEnumerator Open()
    {
        AudioPlayer.PlayOnce(_leavingSound);
        yield return _nest.LetGo();
        // TakeOut reads the field only when its turn comes, after requests that are still being
        // sent.
        yield return InTurn(TakeOut);
        yield return Second;
        // Has to fall before Initialize, which returns at once while it is set.
        _isOpening = false;
        Initialize();
    }

    private IEnumerator Reveal()
    {
        _reveal.Play(RevealState);
        yield return _reveal.WaitForEvent(UnlockEvent);
        // The same order matters here: with the flag still set, Initialize would draw the nest
        // locked again. The level still decides whether it opens.
        _awaitsReveal = false;
        Initialize();
        AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetHatcherySpotUnlocked());
    }

    /// <summary>The look of a type of nest.</summary>
    public sealed partial class ColorMap
    {
        /// <summary>
        /// NestView finds the look by it and also builds the names of the nest's pictures from it
        /// in lower case.
        /// </summary>
        [Authored] public HatchSlotType Id { get; set; }

        /// <summary>
        /// Tints the plate's images, which keep their own alpha.
        /// </summary>
        [Authored] public Color Color { get; set; }

        /// <summary>The egg.</summary>
        [Authored] public Sprite Icon { get; set; }

        /// <summary>What it stands before in a popup.</summary>
        [Authored] public SpriteBundledRef Showcase { get; set; } = new();
    }
}
