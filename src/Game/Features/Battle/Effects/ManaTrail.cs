/*
 * Flies a spark along a curve from where its transform stands to a given end. Initialize reads the
 * start from the transform, which must be in place by then, and sets the clock. OnFrame advances
 * the clock and has Fly place head and tail; on arrival TrailHit fires first, then the callback.
 */
using System.Numerics;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A spark with a tail that swings over to a dragon: spirit from a tile, or what one dragon takes from another.</summary>
public sealed partial class ManaTrail : Component, IManaTrail
{
    [Authored] private RectTransform _head;

    /// <summary>Points up, like a projectile.</summary>
    [Authored] private RectTransform _tail;
    [Authored] private float _duration = 0.38f;
    [Authored] private float _longestTail = 0.7f;

    /// <summary>How far it swings out, as a share of its way.</summary>
    [Authored] private float _swing = 0.28f;
    [Authored] private AudioEvent? _sfx;

    private Action<ManaTrail>? _animationEnd;
    private Vector3 _start;
    private Vector3 _bend;
    private Vector3 _end;
    private float _time;

    public BusEvent TrailHit { get; } = new();

    public void Initialize(Vector3 end, Action<ManaTrail> animationEnd, float delay = 0)
    {
        // Drops the listeners of an earlier flight, so connect to TrailHit after Initialize.
        TrailHit.Clear();
        _start = Transform.Position;
        _end = end;
        _animationEnd = animationEnd;
        // While the clock is below zero, progress stays at 0 and the head hidden.
        _time = -delay;
        var way = _end - _start;
        var side = (0.4f + (0.6f * Chance.Dice.NextSingle())) * (Chance.Dice.Next(2) == 0 ? -_swing : _swing);
        // The turned vector is as long as the way and square to it. With a swing of 0.28 the bend
        // lies 0.112 to 0.28 of the way to one side.
        _bend = _start + (way * 0.3f) + (new Vector3(-way.Y, way.X, 0) * side);
        Fly(0);
        BattleSounds.Play(_sfx);
    }

    protected override void OnFrame()
    {
        _time += FrameTime.DeltaTime;
        Fly(Math.Clamp(_time / _duration, 0, 1));
        if (_time >= _duration)
        {
            TrailHit.Invoke();
            _animationEnd?.Invoke(this);
        }
    }

    private void Fly(float progress)
    {
        // Slow at first: at half the time the share is 0.5 * 0.75 = 0.375.
        var share = progress * (0.5f + (0.5f * progress));
        var (first, second) = (Vector3.Lerp(_start, _bend, share), Vector3.Lerp(_bend, _end, share));
        Transform.Position = Vector3.Lerp(first, second, share);
        _head.GameObject.Active = progress > 0;
        _tail.LocalEulerAngles = new Vector3(0, 0, ProjectileView.AngleOf(second - first));
        _tail.LocalScale = _tail.LocalScale with { Y = Math.Min(StageSpace.ToStage(Transform.Position - _start).Length() / _tail.Size.Y, _longestTail) };
    }
}
