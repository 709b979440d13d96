using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A bar that slides in from an edge of the screen, and out again. It begins outside.</summary>
public sealed partial class SlidingBar : Component
{
    private const string Show = "show";
    private const string Hide = "hide";

    /// <summary>A screen that goes may take it away just before the next one wants it.</summary>
    private const double SecondsOfChange = 0.3;

    [Authored, AnimationNeeds(Parameters = [Show, Hide], States = [Show, Hide])]
    private Animator _animator;

    [Authored] private CanvasGroup _raycaster;

    private double _wentAtOnce = double.NegativeInfinity;

    public bool IsShown { get; private set; }

    public bool Interactable
    {
        set => _raycaster.CatchesPointer = value;
    }

    public void SlideIn()
    {
        var hasStayed = !IsShown && FrameTime.GameTime - _wentAtOnce < SecondsOfChange;
        Slide(Show);
        if (hasStayed)
        {
            _animator.Play(Show, normalizedTime: 1);
        }
    }

    /// <summary>When the screen changes it goes at once, so that it is not seen to leave the one that comes. The last one keeps it until it is covered or has faded.</summary>
    public void SlideOut()
    {
        var wasShown = IsShown;
        Slide(Hide);
        if (ApplicationFacade.GetModel<KelvarNavigationModel>() is { LoadingView.GameObject.Active: true } or { ScreenFade.GameObject.Active: true })
        {
            _wentAtOnce = wasShown ? FrameTime.GameTime : _wentAtOnce;
            _animator.Play(Hide, normalizedTime: 1);
        }
    }

    public void ShowAtOnce()
    {
        SlideIn();
        _animator.Play(Show, normalizedTime: 1);
    }

    protected override void OnCreated() => _animator.Play(Hide, normalizedTime: 1);

    /// <summary>A trigger that finds the bar in its state already stays set, and would bring it back there later.</summary>
    private void Slide(string trigger)
    {
        IsShown = trigger == Show;
        _animator.ResetTrigger(Show);
        _animator.ResetTrigger(Hide);
        _animator.SetTrigger(trigger);
    }
}
