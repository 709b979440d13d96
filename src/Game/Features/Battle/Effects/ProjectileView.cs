using System.Numerics;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Something that flies straight to its target, slowly at first. It points up, and its origin is its head.</summary>
public sealed partial class ProjectileView : Component, IProjectileView, IAnimationListener
{
    public const string ImpactTriggerParam = "impact_projectile";
    private const string AnimationEventNextBarrageProjectile = "next_barrage";
    private const string EndState = "impact";

    /// <summary>Stage units a second, on average.</summary>
    [Authored] private float _speed = 2700;
    [Authored] private float _shortestFlight = 0.2f;
    [Authored] private float _longestFlight = 0.27f;

    /// <summary>Is as long as the way flown, up to its own length.</summary>
    [Authored] private RectTransform? _tail;
    [Authored] private AudioEvent? _sfx;

    private Action<ProjectileView>? _poolCallback;
    private Vector3 _start;
    private Vector3 _end;
    private float _duration;
    private float _time;
    private bool _isFlying;

    /// <summary>Each flight has its own.</summary>
    public ProjectileEventBus EventBus { get; private set; } = new();

    private Animator Animator => field ??= GetComponent<Animator>()!;

    /// <summary>Degrees by which something that points up must be turned to point along a way.</summary>
    public static float AngleOf(Vector3 way) => way is { X: 0, Y: 0 } ? 0 : float.RadiansToDegrees(MathF.Atan2(-way.X, way.Y));

    public void Initialize(Vector3 end, Action<ProjectileView> poolCallback)
    {
        (EventBus, _poolCallback) = (new ProjectileEventBus(), poolCallback);
        _start = Transform.Position;
        _end = end;
        _time = 0;
        _isFlying = true;
        _duration = Math.Clamp(StageSpace.ToStage(_end - _start).Length() / _speed, _shortestFlight, _longestFlight);
        Transform.LocalEulerAngles = new Vector3(0, 0, AngleOf(_end - _start));
        Fly(0);
        BattleSounds.Play(_sfx);
    }

    public void OnAnimationEvent(AnimationEvent reached)
    {
        if (reached.Name == AnimationEventNextBarrageProjectile)
        {
            EventBus.NextBarrageProjectileReady.Invoke();
        }
    }

    /// <summary>Lets the shots of a volley land one after the other. The first are quicker, so that hardly anybody waits for the last.</summary>
    /// <param name="turn">0 for the first.</param>
    public void LandInTurn(int turn, int lastTurn)
    {
        const float shortestFlight = 0.12f;
        const float secondsBetween = 0.07f;
        const float longestVolley = 0.2f;
        if (lastTurn > 0)
        {
            var pause = Math.Min(secondsBetween, longestVolley / lastTurn);
            _duration = Math.Max(_longestFlight - (lastTurn * pause), shortestFlight) + (turn * pause);
        }
    }

    protected override void OnFrame()
    {
        if (_isFlying)
        {
            _time += FrameTime.DeltaTime;
            Fly(Math.Min(_time / _duration, 1));
            if (_time >= _duration)
            {
                OnImpact();
            }
        }
        else if (Animator.Timeline.GetState() is { Name: EndState, NormalizedTime: >= 1 })
        {
            Pool();
        }
    }

    private void Fly(float progress)
    {
        var share = progress * (0.3f + (0.7f * progress));
        Transform.Position = Vector3.Lerp(_start, _end, share);
        _tail?.LocalScale = new Vector3(1, Math.Min(StageSpace.ToStage(_end - _start).Length() * share / _tail.Size.Y, 0.85f), 1);
    }

    private void OnImpact()
    {
        _isFlying = false;
        Animator.SetTrigger(ImpactTriggerParam);
        EventBus.ProjectileHit.Invoke();
    }

    private void Pool()
    {
        _poolCallback?.Invoke(this);
        EventBus.ProjectilePooled.Invoke();
    }
}
