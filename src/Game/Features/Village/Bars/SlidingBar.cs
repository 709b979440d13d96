using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A bar that slides in from an edge of the screen, and out again. It begins outside.</summary>
public sealed partial class SlidingBar : Component
{
    private const string Show = "show";
    private const string Hide = "hide";

    [Authored, AnimationNeeds(Parameters = [Show, Hide], States = [Show, Hide])]
    private Animator _animator;

    [Authored] private CanvasGroup _raycaster;

    public bool IsShown { get; private set; }

    public bool Interactable
    {
        set => _raycaster.CatchesPointer = value;
    }

    public void SlideIn() => Slide(Show);

    /// <summary>When the screen changes it goes at once, so that it is not seen to leave the one that comes. The last one keeps it until it is covered.</summary>
    public void SlideOut()
    {
        Slide(Hide);
        if (ApplicationFacade.GetModel<KelvarNavigationModel>() is { LoadingView.GameObject.Active: true } or { ScreenFade.Glides: true })
        {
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
