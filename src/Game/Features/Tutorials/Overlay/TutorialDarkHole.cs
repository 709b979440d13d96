using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Darkens the screen but for one place, at which a hand points and which alone can be tapped.</summary>
public sealed partial class TutorialDarkHole : Component, IPointerClickHandler
{
    /// <summary>Seconds in which a player finds his way without a hand.</summary>
    public const float Patience = 8;

    /// <summary>Seconds until a hand that found no place looks again.</summary>
    private const float Recheck = 0.25f;

    /// <summary>What the hand needs beside and below its finger, also when it draws back.</summary>
    private static readonly Vector2 HandRoom = new(284, 244);

    private static readonly Vector2 Ring = new(128);

    private static readonly Vector2[] _corners = [new(1, -1), new(1, 1), new(-1, 1), new(-1, -1)];

    /// <summary>How far the finger reaches into the hole.</summary>
    private const float Touch = 14;

    private const string Beckon = "beckon";

    [Authored, AnimationNeeds(Parameters = [Beckon])] private Animator _animator;
    [Authored] private RectTransform _mainHole;
    [Authored] private RectTransform _arrow;
    [Authored] private GameObject[] _extraPieces = [];
    [Authored] private Picture[] _darkImages = [];
    [Authored] private Button _button;
    [Authored] private GameObject _feedback;

    private float _shownFor;

    /// <summary>The middle of the hole from its anchors, and its size.</summary>
    public Rect HoleDimensions { get; set; }

    public Vector2 HoleAnchorMin { get; set; }

    public Vector2 HoleAnchorMax { get; set; }

    public bool VisibleMainHole { get; set; } = true;

    public bool VisibleTopHole { get; set; }

    /// <summary>Otherwise it comes to who waits or taps elsewhere.</summary>
    public bool VisibleArrow { get; set; } = true;

    /// <summary>What is said meanwhile.</summary>
    public TutorialSmallDialog? Words { get; set; }

    /// <summary>From the middle of the hole to its upper right corner, or higher where something above and below it has to stay in sight.</summary>
    public Vector2 ArrowOffset { get; set; }

    public bool DisplayPressedDownState { get; set; } = true;

    /// <summary>Darkens nothing and takes no touch. The hand is all that can be seen of it.</summary>
    public bool OnlyPoints { get; set; }

    /// <summary>Gets the middle of the hole: the hole is a little larger than what it shows, so a tap at its edge would miss that.</summary>
    public Action<Vector2>? OnEndForcedFlowCallback { get; set; }

    /// <summary>Where the hand lies, in stage units.</summary>
    public Rect Hand { get; private set; }

    public Vector2 Middle => StageSpace.ToStage(_mainHole.Position);

    public Rect Hole => StageSpace.ToStage(_mainHole, _mainHole.Rect);

    public void Place(TutorialStepInfo step)
    {
        var (flow, arrow) = (step.ForcedFlowInfo!, step.ArrowInfo!);
        HoleDimensions = new Rect(new Vector2(flow.DarkHoleOffsetX, flow.DarkHoleOffsetY), new Vector2(flow.DarkHoleWidth, flow.DarkHoleHeight));
        if (flow.ExplorationNodeIndex < 0)
        {
            HoleAnchorMin = new Vector2((float)flow.DarkHoleAnchorMinX, (float)flow.DarkHoleAnchorMinY);
            HoleAnchorMax = new Vector2((float)flow.DarkHoleAnchorMaxX, (float)flow.DarkHoleAnchorMaxY);
        }
        else
        {
            HoleAnchorMin = HoleAnchorMax = ApplicationFacade.GetModel<ExplorationModelV2>().CurrentExplorationNodeCoordinates![flow.ExplorationNodeIndex];
        }

        (VisibleMainHole, VisibleTopHole) = (flow.VisibleDarkHole, !flow.UseStretchTemplate);
        DisplayPressedDownState = flow.DisplayPressedDownState;
        (VisibleArrow, ArrowOffset) = (arrow.VisibleArrow, new Vector2(arrow.ArrowOffsetX, arrow.ArrowOffsetY));
    }

    /// <summary>Words that would lie on it make way once they can have been read. Until then it doesn't come.</summary>
    public void ShowArrow()
    {
        VisibleArrow = true;
        PlaceArrow();
        if (Words?.Covers(Hand) == true)
        {
            VisibleArrow = Words.IsRead;
            if (VisibleArrow)
            {
                Words.OnCloseTapped();
            }

            PlaceArrow();
        }
    }

    public bool Covers(Vector2 place) => _mainHole.WorldRect.Contains(place / StageSpace.UnitsPerWorldUnit);

    public void OnMainHoleButtonPressed() => OnEndForcedFlowCallback?.Invoke(Middle);

    /// <summary>Beside the hole. It only draws the eye to the way on, and a tab with a lock says when it opens.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        var isClosedTab = ApplicationFacade.GetModel<KelvarNavigationModel>().GetView<ZazAvadadBottomBar>()?.TellWhenTabOpens(pointer.Position) == true;
        _animator.SetTrigger(Beckon);
        if (!VisibleArrow)
        {
            _shownFor = Patience;
            ShowArrow();
        }

        if (!isClosedTab && VisibleArrow && !VisibleMainHole && TutorialCover.FindBelow(pointer.Position)?.GetComponent<Button>() != null)
        {
            // Nothing is dark there, so the button looks as if it worked.
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(LocalizationManager.GetLocalizedValue("tutorial_hand_first"));
        }
    }

    protected override void OnStart()
    {
        (_mainHole.AnchorMin, _mainHole.AnchorMax) = (HoleAnchorMin, HoleAnchorMax);
        (_mainHole.AnchoredPosition, _mainHole.SizeDelta) = (HoleDimensions.Min, HoleDimensions.Size);
        Array.ForEach(_extraPieces, piece => piece.Active = VisibleTopHole && !OnlyPoints);
        _button.GameObject.Active = !OnlyPoints;
        if (OnlyPoints)
        {
            Array.ForEach(_darkImages, static dark => dark.GameObject.Active = false);
        }
        else if (!VisibleMainHole)
        {
            Array.ForEach(_darkImages, static dark => dark.Color = dark.Color.WithAlpha(0));
        }

        _feedback.Active = false;
        PlaceArrow();
    }

    protected override void OnFrame()
    {
        if (!OnlyPoints && !VisibleArrow && (_shownFor += FrameTime.DeltaTime) > Patience)
        {
            _shownFor = Patience - Recheck;
            ShowArrow();
        }

        _feedback.Active = DisplayPressedDownState && !OnlyPoints && Stage.Current.Pointer.IsHeld && _button.Transform.WorldRect.Contains(Stage.Current.Pointer.Position / StageSpace.UnitsPerWorldUnit);
    }

    /// <summary>
    /// The hand lies beside something tall, at the right where there is room, and below or above something wide: buttons stand in rows, and it
    /// would cover the next one. It comes from below where there is room, but never from the lower left: the screen's main button is there.
    /// </summary>
    private void PlaceArrow()
    {
        var middle = ((((HoleAnchorMin + HoleAnchorMax) / 2) - new Vector2(0.5f)) * StageSpace.Size) + HoleDimensions.Min;
        var (rim, half) = ((HoleDimensions.Size / 2) - new Vector2(Touch), StageSpace.Size / 2);
        var isAtSide = rim.Y >= rim.X;
        var isAtRight = isAtSide && middle.X + rim.X + HandRoom.X <= half.X;
        var isAtLeft = isAtSide && !isAtRight;
        var isAbove = isAtLeft || middle.Y - (isAtSide ? 0 : rim.Y) - HandRoom.Y < -half.Y;
        var leansRight = isAtRight || (!isAtLeft && middle.X + HandRoom.X <= half.X);

        var side = new Vector2(leansRight ? 1 : -1, isAbove ? 1 : -1);
        _arrow.GameObject.Active = VisibleArrow;
        var tip = rim * side * (isAtSide ? Vector2.UnitX : Vector2.UnitY);
        if (VisibleArrow && (OnlyPoints || !VisibleMainHole))
        {
            (tip, side) = FindClearPlace(middle, rim, (tip, side));
        }

        (Hand, _arrow.AnchoredPosition) = (GetHand(middle + tip, side), tip);
        _arrow.LocalScale = new Vector3(side.X, -side.Y, 1);
    }

    /// <summary>
    /// Where nothing is dark, everything can be read, and the hand lies on as little of it as it can: at an edge, or on something large itself.
    /// Without a frame around it, only a finger on something large says what is meant.
    /// </summary>
    private (Vector2 Tip, Vector2 Side) FindClearPlace(Vector2 middle, Vector2 rim, (Vector2 Tip, Vector2 Side) usual)
    {
        const float otherwise = 1500;

        // There it lies along something wide instead of on what stands beside that.
        var nearFarEnd = new Vector2(-0.65f, 1);
        var sight = new ClearSight(middle);
        if (ArrowOffset.Y > HoleDimensions.Height / 2)
        {
            var reach = rim with { Y = ArrowOffset.Y };
            sight.KeepFree(Rect.FromCorners(middle - reach, middle + reach), ClearSight.WeightOfPaper);
        }

        var isLarge = rim.Y > HandRoom.Y / 2;
        var places = (OnlyPoints && isLarge ? _corners.Select(side => (rim * side / 2, side))
            : _corners.SelectMany(side => new[] { rim * side * Vector2.UnitX, rim * side * Vector2.UnitY, isLarge ? rim * side / 2 : usual.Tip }.Select(tip => (tip, side))).Prepend(usual)
                .Concat(_corners.Where(side => side.Y == usual.Side.Y).Select(side => (rim * side * nearFarEnd, side)))).ToList();

        // The edge of the screen would cut the hand off.
        var whole = places.FindAll(place => IsOnScreen(GetHand(middle + place.Item1, place.Item2)));
        return (whole.Count > 0 ? whole : places).MinBy(place => GetHidden(place.Item1, place.Item2) + (place == usual ? 0 : otherwise));

        // The ring around the fingertip leaves no small word readable.
        float GetHidden(Vector2 tip, Vector2 side) => sight.GetHidden(GetHand(middle + tip, side)) + sight.GetHidden(new Rect(middle + tip - (Ring / 2), Ring));
    }

    private static bool IsOnScreen(Rect hand) => Vector2.Max(Vector2.Abs(hand.Min), Vector2.Abs(hand.Max)) is var reach && reach.X <= StageSpace.Size.X / 2 && reach.Y <= StageSpace.Size.Y / 2;

    private static Rect GetHand(Vector2 finger, Vector2 side) =>
        Rect.FromCorners(Vector2.Min(finger, finger + (HandRoom * side)), Vector2.Max(finger, finger + (HandRoom * side)));
}
