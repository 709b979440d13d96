using System.Numerics;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>
/// Lets a press do one thing, and only what the player has seen. While what a click has opened or closed is on its way, the same click again
/// counts for nothing; and what was clicked last stays deaf while the server is deciding on a deed. Nothing is heard while the game asks
/// whether one is done whose answer was lost: who tried it again would pay twice.
/// Who clicks on and on in one place has time to see that something else is there now, and to stop. So has everybody who clicks a talk or a popup
/// away, for it may take its time to go.
/// A click on anything else that comes too early waits until it can count: at the end of the change, once an <see cref="IClickTaker"/> takes
/// clicks again, or when a lesson has uncovered what was clicked, or asks for it.
/// </summary>
public sealed class PressGuard : IController
{
    /// <summary>Seconds. A change of the screen that takes longer may be waiting for a click itself.</summary>
    private const double LongestGuard = 1;

    /// <summary>Seconds in which nobody sees what has come under his finger and still holds back. He means what was there before.</summary>
    private const double ReactionTime = 0.25;

    /// <summary>Stage units. An impatient hand strays no farther from where it has clicked before. The tabs lie only a little below the buttons that end a battle.</summary>
    private const float SamePlace = 72;

    /// <summary>Seconds. Who lets more time pass between two clicks has seen what the first one has done.</summary>
    private const double LongestHaste = 0.5;

    /// <summary>Seconds that somebody hasty needs to stop, once something else begins to come or goes and uncovers what lay below.</summary>
    private const double TimeToStop = 0.75;

    /// <summary>Seconds. The tabs come back below the finger that clicks talks and rewards away one after another, and each of them leads off.</summary>
    private const double TimeToSeeTabs = 1.5;

    /// <summary>Stage units. Who has gone that far down to a tab before he clicks has aimed at it, although the button that he has clicked before lay right above.</summary>
    private const float WayToTab = 30;

    /// <summary>
    /// Seconds. Who clicks a battle of the map again, since its team takes a while to come, means to send nobody away whose card lies there. And who
    /// clicks the rewards of a chest away one after another hasn't chosen the next chest, which he couldn't give back.
    /// </summary>
    private const double TimeToSeeChoice = 1.5;

    /// <summary>Seconds. What ends with a click may wait for the server before it uncovers what lies below.</summary>
    private const double LongestFarewell = 3;

    private static readonly Vector2 Nowhere = new(float.PositiveInfinity);

    private static PressGuard? _current;

    private readonly KelvarNavigationModel _screen = ApplicationFacade.GetModel<KelvarNavigationModel>();
    private readonly HashSet<NavigationPromise> _olderChanges = [];
    private readonly List<GameObject> _found = [];
    private NavigationPromise? _change;
    private GameObject? _lastClicked;
    private double _clickTime;
    private bool _isClickFresh;
    private Vector2 _clickPlace;
    private (Vector2 Place, double Began, double Last) _presses = (Nowhere, 0, 0);
    private (object? What, double Since) _shown;
    private (GameObject? What, double Since) _underFinger;
    private bool _isOverAllClicked;
    private EarlyClick? _early;

    public PressGuard()
    {
        _current = this;
        Pointer.ClickFilter = Admit;
    }

    private static Pointer Pointer => Stage.Current.Pointer;

    private static bool IsDeedOpen => SocialManager.Instance.IsDeedOpen || ScreenGate.IsDeedOpen;

    /// <summary>Whether the player is doing something else by now than waiting for what he has clicked too early.</summary>
    private static bool IsPlayerGoingOn => Pointer.IsHeld || HasTurnedToSomethingElse;

    private static bool HasTurnedToSomethingElse => Pointer.WheelTurned || Stage.Current.Keyboard.BackWentDown;

    /// <summary>Whether a click on the object would count now.</summary>
    public static bool WouldAllow(GameObject target, Vector2 place) => _current is not { } guard || (guard.Allows(target) && !guard.IsForWhatWasThere(target, place));

    /// <summary>
    /// Something has gone by itself that the player may have been about to click away. Where his pointer rests, the next click is still for that; who
    /// takes it elsewhere has seen what is there now.
    /// </summary>
    public static void ExpectPress() => _current?.NotePress(null);

    /// <summary>Lets a click wait.</summary>
    public static void Keep(GameObject? target, Vector2 place) => _current?.KeepEarly(target, place);

    /// <summary>Whether a click on the object has waited until now, which it does no longer.</summary>
    public static bool Take(GameObject? target)
    {
        if (_current is not { _early: { } click } guard || click.Target.GameObject != target)
        {
            return false;
        }

        guard._early = null;
        return click.IsStillMeant;
    }

    public void Update()
    {
        NoteWhatTheClickBegan();
        var strayed = Pointer.WentUp ? Vector2.Distance(Pointer.Position, Pointer.PressPosition) : 0;
        if (HasTurnedToSomethingElse || strayed >= SamePlace)
        {
            _presses = (Nowhere, 0, 0);
        }
        else if (Pointer.WentUp && strayed < Pointer.DragThreshold)
        {
            // Also one that has hit nothing that could be clicked.
            NotePress(null);
        }

        NoteWhatIsShown();
        NoteWhatIsUnderFinger();
        _isClickFresh = false;
        if (IsPlayerGoingOn || (IsUnfinished && !IsChanging) || _early is { IsStillMeant: false })
        {
            _early = null;
        }

        if (_early is { } click && !IsUnfinished && _screen.NavigationQueue.Count == 0 && !IsDeaf(click.Target.GameObject))
        {
            Deliver(click.Target.GameObject, click.Place);
        }
    }

    public void Dispose()
    {
        _current = null;
        Pointer.ClickFilter = null;
    }

    private bool IsUnfinished => _change is { IsDone: false };

    private bool IsChanging => IsUnfinished && SinceClick < LongestGuard;

    private double SinceClick => FrameTime.WatchedTime - _clickTime;

    private static bool IsDeaf(GameObject target) => target.GetComponentInParent<IClickTaker>() is { TakesClicks: false };

    private static bool LiesOverAll(GameObject target) => target.GetComponentInParent<CorePopup>() != null
        || target.GetComponentInParent<NavigationView>() is PopupViewBase or FtueView or DialogueView or TooltipView or RewardSequenceView or BattleView;

    private static bool IsTab(GameObject target) => target.GetComponentInParent<BottomBarTab>() != null;

    private static bool IsMember(GameObject target) => target.GetComponentInParent<BattleInfoView>() != null
        && (target.GetComponentInParent<TeamPanel>() != null || target.GetComponentInParent<DragonSelection>() != null);

    private static bool IsNextChest(GameObject target) => target.GetComponentInParent<ChallengeComponentBlock>() != null;

    /// <summary>The tabs come back to where they always are, and who has closed a screen himself needn't see them first.</summary>
    private static bool IsNew(GameObject target) => target.GetComponent<Widget>() is { Age: < ReactionTime } && !IsTab(target);

    private bool Allows(GameObject target) =>
        !IsChanging
        && !IsDeaf(target)
        && !IsNew(target)
        && !(target == _lastClicked && IsDeedOpen)
        && !(ScreenGate.IsFindingOut && CorePopup.OpenCount == 0);

    private bool Admit(GameObject target)
    {
        NoteWhatIsShown();
        var isTooLate = IsForWhatWasThere(target, Pointer.Position);
        if (isTooLate)
        {
            // Who clicks once more may still mean what was there.
            _presses.Last = FrameTime.WatchedTime;
        }
        else
        {
            NotePress(target);
            _isOverAllClicked = LiesOverAll(target);
        }

        // Who holds it instead reads on there.
        var hasClosedCard = _screen.TooltipView is { HasMadeWay: true } && TapBelow.IsMove(target);
        return target.GetComponent<TutorialCover>() != null || (!isTooLate && !hasClosedCard && Admit(target, Pointer.Position));
    }

    private void NotePress(GameObject? clicked)
    {
        var (place, now) = (Pointer.Position, FrameTime.WatchedTime);
        if (!IsHasty(place))
        {
            (_presses.Began, _underFinger, _isOverAllClicked) = (now, (clicked, 0), false);
        }

        (_presses.Place, _presses.Last) = (place, now);
    }

    private bool IsHasty(Vector2 place) => FrameTime.WatchedTime - _presses.Last < LongestHaste && IsWhereLastPressed(place);

    private bool IsWhereLastPressed(Vector2 place) => Vector2.Distance(place, _presses.Place) < SamePlace;

    private bool IsForWhatWasThere(GameObject target, Vector2 place)
    {
        if (IsWhereLastPressed(place)
            && (IsUnseen(target.GetComponent<Widget>(), place) || ((IsMember(target) || IsNextChest(target)) && _shown.Since >= _presses.Began && FrameTime.WatchedTime - _shown.Since < TimeToSeeChoice)))
        {
            return true;
        }

        // Who has clicked the talk away elsewhere, and then here, was only quicker than the tabs.
        if (IsTab(target) && (_presses.Place.Y - place.Y >= WayToTab || !IsWhereLastPressed(place) || Vector2.Distance(place, _clickPlace) >= SamePlace))
        {
            return false;
        }

        var came = Math.Max(_shown.Since, target == _lastClicked ? 0 : FindArrival(target));
        var isUncovered = IsUncovered(target, place);
        return (isUncovered || IsHasty(place)) && came >= _presses.Began && FrameTime.WatchedTime - came < (isUncovered && IsTab(target) ? TimeToSeeTabs : TimeToStop);
    }

    /// <summary>Who clicks on and on sees later than others that the same button has a price now.</summary>
    private bool IsUnseen(Widget? widget, Vector2 place) => widget?.SeenFor < (widget is { WantsLook: true } && IsHasty(place) ? TimeToStop : ReactionTime);

    /// <summary>Whether it was there all the time below the talk or the popup that the player has just clicked.</summary>
    private bool IsUncovered(GameObject target, Vector2 place) =>
        _isOverAllClicked && IsWhereLastPressed(place) && target == _underFinger.What && _underFinger.Since > _presses.Began
        && !(target.GetComponent<Widget>()?.ShownAt > _presses.Began);

    /// <summary>
    /// When it was made, came to do something else, or was uncovered. What the player has just clicked himself needn't wait so long for that, such
    /// as the first card of those that he picks.
    /// </summary>
    private double FindArrival(GameObject target)
    {
        var made = target.GetComponent<Widget>()?.ShownAt ?? 0;
        return target == _underFinger.What ? Math.Max(made, _underFinger.Since) : made;
    }

    private bool Admit(GameObject target, Vector2 place)
    {
        NoteWhatTheClickBegan();
        if (!Allows(target))
        {
            if (IsChanging || IsDeaf(target))
            {
                KeepEarly(target, place);
            }

            return false;
        }

        (_early, _clickPlace) = (null, place);
        _change = null;
        _lastClicked = target;
        _clickTime = FrameTime.WatchedTime;
        _isClickFresh = true;
        _olderChanges.Clear();
        _olderChanges.UnionWith(_screen.NavigationQueue);
        return true;
    }

    /// <summary>Who clicks the same place again is impatient, whatever has come there meanwhile.</summary>
    private void KeepEarly(GameObject? target, Vector2 place)
    {
        var isRepeated = target == _lastClicked || (Vector2.Distance(place, _clickPlace) < SamePlace && SinceClick < LongestGuard);
        if (!isRepeated && target?.GetComponent<Widget>() is { Age: >= ReactionTime } widget)
        {
            _early = new EarlyClick(widget, widget.Transform.InverseTransformPoint(StageSpace.ToWorld(place)), FrameTime.WatchedTime);
        }
    }

    private void Deliver(GameObject target, Vector2 place)
    {
        var under = new List<GameObject>();
        Pointer.FindAt(place, under);
        if (under is [var cover, ..] && cover.GetComponent<TutorialCover>() != null)
        {
            return;
        }

        _early = null;
        if (under is [var top, ..] && top.Transform.IsChildOf(target.Transform) && Admit(target, place))
        {
            Pointer.Click(target);
        }
    }

    private void NoteWhatIsShown()
    {
        // Lessons have a time of their own in which they hear nothing.
        if (_screen.Foreground is var shown && shown != _shown.What)
        {
            _shown = (shown, FrameTime.WatchedTime);
        }
    }

    /// <summary>What closes within a screen, such as a list of choices, uncovers what has long been there.</summary>
    private void NoteWhatIsUnderFinger()
    {
        if (FrameTime.WatchedTime - _presses.Last >= (_isOverAllClicked ? LongestFarewell : LongestHaste))
        {
            return;
        }

        Pointer.FindAt(_presses.Place, _found);
        var found = _found is [var top, ..] ? (top.GetComponentInParent<IPointerClickHandler>() as Component)?.GameObject : null;
        _found.Clear();
        if (found != null && found != _underFinger.What && found.GetComponent<TutorialCover>() == null)
        {
            _underFinger = (found, _underFinger.What == null ? 0 : FrameTime.WatchedTime);
        }
    }

    private void NoteWhatTheClickBegan()
    {
        if (_isClickFresh)
        {
            _change = _screen.NavigationQueue.LastOrDefault(change => !_olderChanges.Contains(change));
        }
    }

    /// <param name="Target">What was clicked. It may still be sliding in.</param>
    /// <param name="Spot">Where on it.</param>
    /// <param name="Time">When.</param>
    private sealed record EarlyClick(Widget Target, Vector3 Spot, double Time)
    {
        public Vector2 Place => StageSpace.ToStage(Target.Transform.TransformPoint(Spot));

        /// <summary>A row of a list may show another entry by now.</summary>
        public bool IsStillMeant => Target.IsAlive && Target.ShownAt < Time;
    }
}
