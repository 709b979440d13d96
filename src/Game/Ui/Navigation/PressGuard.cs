using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>
/// Lets a press do one thing. While what a click has opened or closed is on its way, further clicks count for nothing; and what was
/// clicked last stays deaf while the server is deciding on a deed. Nothing is heard while the game asks whether one is done whose answer was
/// lost: who tried it again would pay twice.
/// </summary>
public sealed class PressGuard : IController
{
    /// <summary>Seconds. A change of the screen that takes longer may be waiting for a click itself.</summary>
    private const double LongestGuard = 1;

    private static PressGuard? _current;

    private readonly KelvarNavigationModel _screen = ApplicationFacade.GetModel<KelvarNavigationModel>();
    private readonly HashSet<NavigationPromise> _olderChanges = [];
    private NavigationPromise? _change;
    private GameObject? _lastClicked;
    private double _clickTime;
    private bool _isClickFresh;

    public PressGuard()
    {
        _current = this;
        Stage.Current.Pointer.ClickFilter = Admit;
    }

    private static bool IsDeedOpen => SocialManager.Instance.IsDeedOpen || ScreenGate.IsDeedOpen;

    /// <summary>Whether a click on the object would count now.</summary>
    public static bool WouldAllow(GameObject target) => _current?.Allows(target) ?? true;

    public void Update()
    {
        NoteWhatTheClickBegan();
        _isClickFresh = false;
    }

    public void Dispose()
    {
        _current = null;
        Stage.Current.Pointer.ClickFilter = null;
    }

    private bool Allows(GameObject target) =>
        !(_change is { IsDone: false } && FrameTime.RealtimeSinceStartup - _clickTime < LongestGuard)
        && !(target == _lastClicked && IsDeedOpen)
        && !(ScreenGate.IsFindingOut && CorePopup.OpenCount == 0);

    private bool Admit(GameObject target)
    {
        NoteWhatTheClickBegan();
        if (!Allows(target))
        {
            return false;
        }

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
