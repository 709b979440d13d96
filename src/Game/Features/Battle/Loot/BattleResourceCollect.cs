using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Something that a fallen enemy leaves. It rises from him, shows itself, and flies to where such things are kept.</summary>
public partial class BattleResourceCollect : Component, IAnimationListener
{
    private const string StartMovingLootEvent = "StartMoving";
    private const string PoolEvent = "Pool";

    [Authored, AnimationNeeds(Events = [StartMovingLootEvent, PoolEvent])] private AnimationPlayer _animation;
    [Authored] private Label _text;

    /// <summary>Points up, and is turned along the flight.</summary>
    [Authored] private RectTransform _trail;

    /// <summary>How far the animation lifts it before it flies, in stage units.</summary>
    [Authored] private float _rise = 200;
    [Authored] private float _flightTime = 0.42f;
    [Authored] private AudioEvent _sfx;

    private Action<BattleResourceCollect>? _poolCallback;
    private Vector3 _targetPosition;

    public float Rise => _rise;

    public void SetAmountText(long amount) => _text.Text = Numbers.Write($"+{amount}");

    /// <param name="poolCallback">Called when it has arrived.</param>
    public void StartSequence(Vector3 destination, Action<BattleResourceCollect> poolCallback)
    {
        _poolCallback = poolCallback;
        _targetPosition = destination - StageSpace.ToWorld(new Vector2(0, _rise));
        _trail.LocalEulerAngles = new Vector3(0, 0, ProjectileView.AngleOf(_targetPosition - Transform.Position));
        PlayDefaultAnim();
        BattleSounds.Play(_sfx);
    }

    public void OnAnimationEvent(AnimationEvent reached)
    {
        if (reached.Name == StartMovingLootEvent)
        {
            StartRoutine(Fly(Transform.Position));
        }
        else if (reached.Name == PoolEvent)
        {
            _poolCallback?.Invoke(this);
        }
    }

    protected virtual void PlayDefaultAnim() => PlayAnim("Default");

    protected void PlayAnim(string name) => _animation.Play(name);

    protected void HideAmountText() => _text.Text = "";

    private IEnumerator Fly(Vector3 start)
    {
        for (var passed = 0f; ; passed += FrameTime.DeltaTime)
        {
            var progress = Math.Min(passed / _flightTime, 1);
            Transform.Position = Vector3.Lerp(start, _targetPosition, progress * progress);
            yield return null;
        }
    }
}
