using AudioSystem;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// An effect that plays its animation each time it is shown. It tells when the animation is over, and earlier, at its first event, that
/// the next thing may happen.
/// </summary>
public partial class AnimatedEffectView : Component, IAnimationListener
{
    /// <summary>Holds the parts that lie behind the dragon, card or tile, whose face so stays clear.</summary>
    [Authored] private Canvas? _back;
    [Authored] private Label? _text;
    [Authored] private Picture? _picture;
    [Authored] private BattleEffectIcon? _sign;
    [Authored] private AudioEvent? _sfx;

    private Action<AnimatedEffectView>? _endCallback;
    private Action? _startNextCallback;

    public Label? Text => _text;

    public Picture? Picture => _picture;

    public BattleEffectIcon? Sign => _sign;

    /// <summary>1 as it was drawn. Whoever has seen it before needs less time for it.</summary>
    public float Speed { set => Animator.Timeline.Speed = value; }

    private Animator Animator => field ??= GetComponent<Animator>()!;

    public void SetBackLayer(BattleLayer layer) => _back?.SortingOrder = (int)layer;

    /// <param name="startNextCallback">Called once: at the first event of the animation, or else at its end.</param>
    public void ExecuteOnAnimEnd(Action<AnimatedEffectView>? endCallback, Action? startNextCallback = null) =>
        (_endCallback, _startNextCallback) = (endCallback, startNextCallback);

    /// <summary>Shows it longer, or lets it leave sooner: from that second of its animation on.</summary>
    public void PlayAgain(float from)
    {
        Animator.Play(Animator.Timeline.GetState().Name);
        Animator.Advance(from);
    }

    public void OnAnimationEvent(AnimationEvent reached) => TriggerStartNext();

    /// <summary>Much of it may be drawn for the first time just as it begins. Who doesn't see that sees it appear from nowhere.</summary>
    protected override void OnEnabled()
    {
        Animator.BeginsSteadily = true;
        BattleSounds.Play(_sfx);
    }

    protected override void OnLateFrame()
    {
        if (_endCallback is { } end && Animator.Timeline.GetState().NormalizedTime >= 1)
        {
            _endCallback = null;
            TriggerStartNext();
            end(this);
        }
    }

    private void TriggerStartNext()
    {
        var startNext = _startNextCallback;
        _startNextCallback = null;
        startNext?.Invoke();
    }
}
