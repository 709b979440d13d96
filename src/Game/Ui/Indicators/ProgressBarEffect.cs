using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A burst over one step of a bar. Its owner hears the events of its animation, and so knows when to fill the step.</summary>
public sealed partial class ProgressBarEffect : Component
{
    [Authored] private AnimationEventListener _eventListener;

    private Action<AnimationEvent>? _callback;

    /// <summary>Makes it as wide as one of that many steps.</summary>
    public void SetScale(float barLength, int maxWinStreak) =>
        Transform.SizeDelta = new Vector2(barLength / Math.Max(maxWinStreak, 1), Transform.SizeDelta.Y);

    public void SetCallback(Action<AnimationEvent>? callback) => _callback = callback;

    protected override void OnCreated() => _eventListener.OnAnimationEvent += OnAnimationEvent;

    private void OnAnimationEvent(AnimationEventListener listener, AnimationEvent reached) => _callback?.Invoke(reached);
}
