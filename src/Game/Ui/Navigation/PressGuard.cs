using System.Numerics;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>
/// Lets a press do one thing. While what a click has opened or closed is on its way, the same click again counts for nothing, and one on
/// anything else waits; and what was clicked last stays deaf while the server is deciding on a deed. Nothing is heard while the game asks
/// whether one is done whose answer was lost: who tried it again would pay twice.
/// </summary>
public sealed class PressGuard : IController
{
    /// <summary>Seconds. A change of the screen that takes longer may be waiting for a click itself.</summary>
    private const double LongestGuard = 1;

    /// <summary>Stage units. An impatient hand strays no farther from where it has clicked before.</summary>
    private const float SamePlace = 100;

    private static PressGuard? _current;

    private readonly KelvarNavigationModel _screen = ApplicationFacade.GetModel<KelvarNavigationModel>();
    private readonly HashSet<NavigationPromise> _olderChanges = [];
    private NavigationPromise? _change;
    private GameObject? _lastClicked;
    private double _clickTime;
    private bool _isClickFresh;
    private Vector2 _clickPlace;

    /// <summary>What was clicked too early, and where on it: it may still be sliding in. In a list, it may also show another entry by then.</summary>
    private (GameObject Target, Vector3 Spot, object? Entry)? _early;

    public PressGuard()
    {
        _current = this;
        Pointer.ClickFilter = Admit;
    }

    /// <summary>Whether the player is doing something else by now than waiting for what he has clicked too early.</summary>
    public static bool IsPlayerGoingOn => Pointer.IsHeld || Pointer.WheelTurned || Stage.Current.Keyboard.BackWentDown;

    private static Pointer Pointer => Stage.Current.Pointer;

    private static bool IsDeedOpen => SocialManager.Instance.IsDeedOpen || ScreenGate.IsDeedOpen;

    /// <summary>Whether a click on the object would count now.</summary>
    public static bool WouldAllow(GameObject target) => _current?.Allows(target) ?? true;

    /// <summary>Whether a click there may be meant for what has been clicked before.</summary>
    public static bool IsRepeated(Vector2 place) => _current is { } guard && guard.IsNearLastClick(place) && guard.SinceClick < LongestGuard;

    public void Update()
    {
        NoteWhatTheClickBegan();
        _isClickFresh = false;
        if (IsPlayerGoingOn || (IsUnfinished && !IsChanging))
        {
            _early = null;
        }

        if (_early is { } click && !IsUnfinished && !IsBusy(click.Target) && _screen.NavigationQueue.Count == 0)
        {
            _early = null;
            var place = StageSpace.ToStage(click.Target.Transform.TransformPoint(click.Spot));
            if (click.Target.IsAlive && Equals(ShownEntry.Of(click.Target), click.Entry) && IsSeen(click.Target, place) && Admit(click.Target, place))
            {
                Pointer.Click(click.Target);
            }
        }
    }

    public void Dispose()
    {
        _current = null;
        Pointer.ClickFilter = null;
    }

    private bool IsUnfinished => _change is { IsDone: false };

    private bool IsChanging => IsUnfinished && SinceClick < LongestGuard;

    private double SinceClick => FrameTime.RealtimeSinceStartup - _clickTime;

    private bool IsNearLastClick(Vector2 place) => Vector2.Distance(place, _clickPlace) < SamePlace;

    /// <summary>Such as while the arena shows what a duel has changed.</summary>
    private static bool IsBusy(GameObject target) => target.IsAlive && target.GetComponentInParent<NavigationView>() is { TakesClicks: false };

    private static bool IsSeen(GameObject target, Vector2 place)
    {
        var under = new List<GameObject>();
        Pointer.FindAt(place, under);
        return under is [var top, ..] && top.Transform.IsChildOf(target.Transform);
    }

    private bool Allows(GameObject target) =>
        !IsChanging
        && !IsBusy(target)
        && !(target == _lastClicked && IsDeedOpen)
        && !(ScreenGate.IsFindingOut && CorePopup.OpenCount == 0);

    private bool Admit(GameObject target) => Admit(target, Pointer.Position);

    private bool Admit(GameObject target, Vector2 place)
    {
        NoteWhatTheClickBegan();
        if (!Allows(target))
        {
            // Who clicks the same place again is impatient, whatever has come there meanwhile.
            if ((IsChanging || IsBusy(target)) && target != _lastClicked && !IsRepeated(place))
            {
                _early = (target, target.Transform.InverseTransformPoint(StageSpace.ToWorld(place)), ShownEntry.Of(target));
            }

            return false;
        }

        (_early, _clickPlace) = (null, place);
        _change = null;
        _lastClicked = target;
        _clickTime = FrameTime.RealtimeSinceStartup;
        _isClickFresh = true;
        _olderChanges.Clear();
        _olderChanges.UnionWith(_screen.NavigationQueue);
        return true;
    }

    private void NoteWhatTheClickBegan()
    {
        if (_isClickFresh)
        {
            _change = _screen.NavigationQueue.LastOrDefault(change => !_olderChanges.Contains(change));
        }
    }
}
