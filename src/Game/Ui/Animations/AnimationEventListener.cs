using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

public delegate void AnimationEventHandler(AnimationEventListener sender, AnimationEvent eventParameter);

/// <summary>Hears the events of the animations on its object and sorts them: its end, the next step, a loop, and all others.</summary>
public sealed partial class AnimationEventListener : Component, IAnimationListener
{
    public const string DestroyEvent = "Destroy";
    public const string NextEvent = "BuffNext";
    public const string LoopEvent = "Loop";

    /// <summary>Where idle effects stay, far above everything.</summary>
    public static readonly Vector3 PooledPosition = new(0, 100, 0);

    public static readonly AnimationEventHandler NullHandler = static (_, _) => { };

    private AnimationPlayer? _player;

    public AnimationEventHandler OnAnimationEvent { get; set; } = NullHandler;

    public AnimationEventHandler OnAnimationNext { get; set; } = NullHandler;

    public AnimationEventHandler OnAnimationEnd { get; set; } = NullHandler;

    public AnimationEventHandler OnAnimationLoop { get; set; } = NullHandler;

    /// <summary>Asks the owner's loop handler not to begin another round.</summary>
    public bool StopLoopFlag { get; private set; }

    /// <summary>For effects that come back to their pool.</summary>
    public static void OnPool(AnimationEventListener listener)
    {
        listener.Clear();
        listener.Transform.Position = PooledPosition;
    }

    /// <summary>For effects that are taken from their pool.</summary>
    public static void OnDePool(AnimationEventListener listener) => listener.LoopAnimation();

    public void OnEvent(AnimationEvent reached) => (AnimationEventUtil.GetText(reached) switch
    {
        DestroyEvent => OnAnimationEnd,
        NextEvent => OnAnimationNext,
        LoopEvent => OnAnimationLoop,
        _ => OnAnimationEvent,
    })(this, reached);

    public void Clear()
    {
        OnAnimationEvent = OnAnimationNext = OnAnimationEnd = NullHandler;
        ClearLoopEvent();
        StopLoopFlag = false;
    }

    public void ClearLoopEvent() => OnAnimationLoop = NullHandler;

    public void StopLoop() => StopLoopFlag = true;

    /// <summary>Plays the animation once more from its start.</summary>
    public void LoopAnimation() => _player?.Play();

    void IAnimationListener.OnAnimationEvent(AnimationEvent reached) => OnEvent(reached);

    protected override void OnCreated() => _player = GetComponent<AnimationPlayer>();
}
