using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// All that a step shows which leaves the player free: a remark, and a hand once he has looked for the way in vain. Nothing of it is in his
/// way, and wherever else he looks meanwhile, it waits where the step has begun.
/// </summary>
internal sealed class TutorialAdvice
{
    /// <summary>The same elsewhere, where no hand can help.</summary>
    private const float LongestAbsence = 20;

    /// <summary>The upper edge of the bar at the bottom, from the middle of the screen.</summary>
    private const int BarTop = -824;

    /// <summary>The lower edge of the bar at the top.</summary>
    private const int TopBarEnd = 904;

    private TutorialStepInfo? _step;
    private Canvas? _canvas;
    private TutorialDarkHole? _aim;

    /// <summary>Below 0 while what he has just done may be leading on.</summary>
    private float _idleFor;

    /// <summary>Whoever presses beside a tooltip only closes it.</summary>
    private bool _closesTooltip;

    /// <summary>The screen that the step is about. None while it is on its way.</summary>
    public Type? Place { get; private set; }

    private static KelvarNavigationModel Screen => ApplicationFacade.GetModel<KelvarNavigationModel>();

    private static TutorialsModel Tutorials => ApplicationFacade.GetModel<TutorialsModel>();

    private static bool IsPlayerBusy => Screen is not { NavigationQueue.Count: 0, CurrentPopup: null, CurrentView: not (BattleView or RewardSequenceView or DialogueView) }
        || CorePopup.OpenCount > 0;

    /// <summary>The care of another dragon than the one that is to be trained looks just like it.</summary>
    private bool IsPlayerThere => IsOnScreen
        && (Place != typeof(NurturingView) || Tutorials.PupilUid is not { } pupil || ApplicationFacade.GetModel<NurturingModel>().CurrentPlayerDragonData?.Uid == pupil);

    private bool IsOnScreen => Screen.CurrentView?.GetType() == Place;

    /// <summary>The player has only opened something above it, such as the shop, and closes that by its own button. Tabs would lead him on to what isn't open yet.</summary>
    private bool IsBelow => !IsOnScreen && Screen.IsViewLoaded(Place!) && Screen.GetView<ZazAvadadBottomBar>() is not { OffersTabs: true };

    /// <param name="step">None unless one is under way that leaves the player free.</param>
    public void Update(TutorialStepInfo? step)
    {
        if (step != _step)
        {
            _canvas?.GameObject.Destroy();
            (_step, Place, _canvas, _aim, _idleFor) = (step, null, null, null, 0);
            Tutorials.IsPlayerAside = false;
        }

        if (step == null || (Place == null && !HasArrived()))
        {
            return;
        }

        if (_canvas == null)
        {
            Create(step);
        }

        if (IsPlayerBusy)
        {
            _idleFor = Math.Min(_idleFor, 0);
        }
        else
        {
            CountIdleTime();
        }

        // The bar holds the buttons of some screens, and leads away from others.
        Tutorials.IsPlayerAside = IsBelow;
        Tutorials.HoldsBars = !Tutorials.IsPlayerAside && (!IsOnScreen || step.ForcedFlowInfo!.DarkHoleOffsetY > BarTop);

        // What he reads darkens the screen, and the hand would shine above that.
        _canvas!.GameObject.Active = IsPlayerThere && _idleFor >= 0 && !Screen.IsPlayerReading;
        if (_idleFor > TutorialDarkHole.Patience && !_aim!.VisibleArrow)
        {
            _aim.ShowArrow();
        }
    }

    /// <summary>Whether the player has left the screen that the step is about, and has looked long enough for the way back.</summary>
    public bool GivesUpWaiting()
    {
        if (Place == null || IsPlayerThere || _idleFor <= LongestAbsence)
        {
            return false;
        }

        _idleFor = 0;
        return true;
    }

    private void Create(TutorialStepInfo step)
    {
        _canvas = Templates.Get<Canvas>(nameof(TutorialAdvice)).Instantiate(Screen.ContextRoot);
        _aim = Templates.Get<TutorialDarkHole>(nameof(TutorialDarkHole)).Instantiate(_canvas.Transform);
        _aim.OnlyPoints = true;
        _aim.Place(step);
        if (DialoguesDatabase.Get().GetDialogueById(step.DialogInfo?.DialogId) is { } remark)
        {
            // The low bubble leaves in sight what the player does there, and what comes of it.
            var bubble = Templates.Get<TutorialSmallDialog>("TutorialRemark").Instantiate(_canvas.Transform);
            bubble.Place(step.DialogInfo!);
            (bubble.WaitsForDeed, bubble.ClosesOnTap) = (true, true);
            bubble.Show(remark, null);
            _aim.Words = bubble;
        }
    }

    private static bool IsAnsweredByBar(Vector2 place) =>
        Screen.GetView<ZazAvadadTopBar>()?.AnswerAt(place) == true || Screen.GetView<ZazAvadadBottomBar>()?.AnswerAt(place) == true;

    /// <summary>The screen may still be on its way.</summary>
    private bool HasArrived()
    {
        if (Screen is { NavigationQueue.Count: 0, CurrentView: { TakesFocus: true } view and not (BattleView or RewardSequenceView or DialogueView) })
        {
            Place = view.GetType();
        }

        return Place != null;
    }

    /// <summary>Who tries a bar that doesn't lead anywhere yet is shown at once what does. Who scrolls through another screen is busy there.</summary>
    private void CountIdleTime()
    {
        _idleFor += FrameTime.DeltaTime;
        var pointer = Stage.Current.Pointer;
        var isDragged = Vector2.Distance(pointer.Position, pointer.PressPosition) > pointer.DragThreshold;
        if (!IsPlayerThere && (pointer.WheelTurned || (pointer.IsHeld && isDragged)))
        {
            _idleFor = 0;
        }

        if (pointer.WentDown)
        {
            _closesTooltip = Screen.IsToolTipDisplayed();
        }

        if (!pointer.WentUp || isDragged || _closesTooltip)
        {
            return;
        }

        // A dragon that is tapped leaps, and its head needs the room.
        _aim!.Words?.OnLookedAround();
        if (IsPlayerThere && _aim.Covers(pointer.Position))
        {
            _idleFor = -TutorialDarkHole.Patience;
        }
        else if (Tutorials.HoldsBars && IsPlayerThere && IsAnsweredByBar(pointer.Position))
        {
            _idleFor = 0;
        }
        else if (Tutorials.HoldsBars && (pointer.Position.Y < BarTop || (IsPlayerThere && pointer.Position.Y > TopBarEnd)))
        {
            _idleFor = LongestAbsence;
            Screen.GetView<ZazAvadadBottomBar>()?.TellWhenTabOpens(pointer.Position);
        }
        else if (TutorialCover.FindBelow(pointer.Position) != null)
        {
            _idleFor = 0;
        }
    }
}
