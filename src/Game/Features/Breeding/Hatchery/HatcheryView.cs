using System.Collections;
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The hatchery's screen: all nests, one below the other.</summary>
public sealed partial class HatcheryView : NestingView
{
    /// <summary>So much of the list lies under the bar below it.</summary>
    private const float CoveredByBar = 56;

    private readonly List<HatchingSlot> _slots = [];

    [Authored] private HatchingSlot _slotTemplate;
    [Authored] private ScrollView _scroll;
    [Authored] private HatchingTitle _title;
    [Authored] private HatchingProgress _progress;

    /// <summary>How the list moves to a nest that an upgrade has brought.</summary>
    [Authored] private AnimationCurve _scrollCurve = AnimationCurve.Line;

    private HatchingSlot? _slotToReveal;

    protected override BuildingType Building => BuildingType.Hatchery;

    protected override bool IsWorking => Player.Hatchery.HasPendingHatch();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    /// <summary>Whoever has hatched comes out, as after a tap on the house in the village. A nest in which others still lie would keep them.</summary>
    public static void Visit()
    {
        Visit<HatcheryView>(BuildingType.Hatchery);
        if (Player.Hatchery.GetSlotReadyToCollectId() is { Count: > 0 } nests)
        {
            ApplicationFacade.GetEventBus<HatcheryEventBus>().Collect.Invoke(nests);
        }
    }

    public override IEnumerator OnResolveView()
    {
        foreach (var entity in SlotsDatabase.Get().GetEntitiesByType(SlotType.Hatchery))
        {
            _slots.Add(_slotTemplate.Instantiate(_scroll.Content));
            _slots[^1].Data = entity.GetComponent<SlotData>()!;
        }

        yield break;
    }

    public override IEnumerator OnEnterView()
    {
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.Hatchery;
        var events = ApplicationFacade.GetEventBus<HatcheryEventBus>();
        Connections.Connect(events.SpeedUpHatchingVideoCompleted, RefreshUi);
        Connections.Connect(events.DataChanged, OnNestsChanged);

        // A lesson brings an egg together with a popup, which covers the shelf while the top bar still counts up to it.
        Connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView, _ => _title.Refresh());
        Connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().TutorialSequenceComplete, RefreshUi);
        _scroll.VerticalNormalizedPosition = 1;
        yield return base.OnEnterView();
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Hatchery);

        // A lesson that has waited for the player here begins only now, and in it an egg has no price.
        if (ApplicationFacade.GetModel<TutorialsModel>().IsInHatcheryTutorial())
        {
            RefreshUi();
        }
    }

    protected override void Refresh()
    {
        SetBottomBar();
        RefreshUi();
    }

    protected override void OnNewLevel()
    {
        var level = BuildingDatabase.Get().Get<HatcheryBuildingData>(Building, BuildingUtil.GetLevel(Building));
        var unlocked = SlotsDatabase.Get().GetEntityByName(level?.Hatchery?.SpotUnlocked)?.GetComponent<SlotData>();
        _slotToReveal = _slots.Find(slot => slot.Data == unlocked);
        _slotToReveal?.PrepareForReveal();
    }

    protected override void OnUpgradeSeen()
    {
        if (_slotToReveal is { } slot && IsActiveAndEnabled)
        {
            StartRoutine(ScrollRoutine(slot));
        }

        _slotToReveal = null;
    }

    /// <summary>Nothing is built while eggs lie in a nest. The player is offered to get them out of the way.</summary>
    protected override bool ValidateUpgrade()
    {
        if (MustWaitForServer())
        {
            return false;
        }

        var hatchery = Player.Hatchery;
        var pending = hatchery.GetSlotPending();
        var busy = pending.Concat(hatchery.GetSlotReadyToCollectId()).FirstOrDefault();
        _slots.Find(slot => slot.Data.Guid == busy)
            ?.ShowSpeedUpMessageOnValidateUpgrade("hatch_in_progress_title", pending.Count > 1 ? "hatching_cant_upgrade_yet" : "hatching_cant_upgrade").Then(OfferUpgradeAgain);
        return !hatchery.HasPendingHatch();
    }

    /// <summary>The bar says whether the builder finds room.</summary>
    private void OnNestsChanged()
    {
        RefreshUi();
        if (HasFocus)
        {
            SetBottomBar();
        }
    }

    private void SetBottomBar()
    {
        var others = BuildingUtil.IsBuildingUpgrading(Building) ? OthersLayout.ProgressBar : OthersLayout.None;
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.SimpleContextualLayout, EnergiesLayout.None, others);
        NavigationEvents.RefreshContextualButton.Invoke(BuildingUtil.GenerateButtonAttributes(Building, ValidateUpgrade));
    }

    private void RefreshUi()
    {
        _title.Refresh();

        // The time of a single nest stands on it.
        _progress.GameObject.Active = Player.Hatchery.Slots.Count > 1;
        _progress.RefreshProgress();
        _slots.ForEach(static slot => slot.Initialize());
    }

    /// <summary>Brings the nest into sight and the list no further, so that the eggs in the others stay there too.</summary>
    private IEnumerator ScrollRoutine(HatchingSlot slot)
    {
        var (content, viewHeight) = (_scroll.Content, _scroll.Viewport.Size.Y);
        var room = Math.Max(content.Size.Y - viewHeight, 1);
        var (depth, halfNest) = (content.Rect.Max.Y - slot.Transform.LocalPosition.Y, slot.Transform.Size.Y / 2);
        var start = _scroll.VerticalNormalizedPosition;
        var scrolled = Math.Clamp((1 - start) * room, depth + halfNest + CoveredByBar - viewHeight, depth - halfNest);
        var target = 1 - Math.Clamp(scrolled / room, 0, 1);
        for (var time = 0f; time < _scrollCurve.Length; time += FrameTime.DeltaTime)
        {
            _scroll.VerticalNormalizedPosition = float.Lerp(start, target, _scrollCurve.Evaluate(time));
            yield return null;
        }

        slot.RevealSlot();
    }
}
