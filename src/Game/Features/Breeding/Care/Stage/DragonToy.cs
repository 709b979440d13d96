using System.Collections;
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Something on the terrace that the dragon plays with when it is tapped. Some of it flies to the dragon.</summary>
public sealed partial class DragonToy : Component
{
    /// <summary>Higher, it would be lost behind the name of a tall dragon.</summary>
    private const float BounceHeight = 90;
    private const float BounceSeconds = 0.32f;

    [Authored] private AnimationPlayer _shaking;

    /// <summary>What the dragon does, and how long after the tap.</summary>
    [Authored] private string _answer = NurturingConfig.GreetDragonParam;
    [Authored] private float _answerDelay;

    [Authored] private Particles[] _splashes = [];

    /// <summary>Flies off the dragon while it answers.</summary>
    [Authored] private Particles? _spray;

    /// <summary>Lies before the dragon and is seen only on its way.</summary>
    [Authored] private RectTransform? _flyer;
    [Authored] private string _goal = "head";

    /// <summary>Lands on the goal, horns and all, instead of in its joint.</summary>
    [Authored] private bool _landsOnTop;
    [Authored] private Vector2 _besideGoal;
    [Authored] private float _height = 260;
    [Authored] private float _seconds = 0.5f;

    /// <summary>Degrees on the way to the dragon, anticlockwise.</summary>
    [Authored] private float _turn;

    /// <summary>What lies on the ground until it flies, and comes back there. Without it the flyer is eaten.</summary>
    [Authored] private Picture? _resting;

    private Routine? _game;

    /// <summary>What is in motion doesn't jump back to its start.</summary>
    /// <param name="dragon">None while it is loaded.</param>
    public void Play(Puppet? dragon)
    {
        if (_game is not { IsRunning: true } && !_shaking.IsPlaying)
        {
            _game = StartRoutine(PlayWith(dragon));
        }
    }

    /// <summary>The terrace may have been left while a toy was in the air.</summary>
    protected override void OnEnabled()
    {
        _shaking.SkipToEnd();
        _flyer?.GameObject.Active = false;
        _resting?.Enabled = true;
    }

    private IEnumerator PlayWith(Puppet? dragon)
    {
        Array.ForEach(_splashes, static splash => splash.Play());
        if (_resting == null || dragon == null)
        {
            _shaking.Play();
        }

        if (dragon == null)
        {
            yield break;
        }

        StartRoutine(Answer(dragon));
        if (_flyer == null)
        {
            yield break;
        }

        _resting?.Enabled = false;
        _flyer.GameObject.Active = true;
        yield return Fly(dragon, 0, 1, _seconds, _height);
        if (_resting != null)
        {
            yield return Fly(dragon, 1, 1, BounceSeconds, BounceHeight);
            yield return Fly(dragon, 1, 0, _seconds, _height);
            _resting.Enabled = true;
            _shaking.Play();
        }

        _flyer.GameObject.Active = false;
    }

    private IEnumerator Answer(Puppet dragon)
    {
        yield return new WaitForSeconds(_answerDelay);
        if (dragon.IsAlive)
        {
            dragon.GetComponent<Animator>()?.SetTrigger(_answer);
            _spray?.Play();
        }
    }

    /// <summary>The dragon moves meanwhile, so that its place is looked up on the way.</summary>
    /// <param name="from">0 is at the toy, 1 at the dragon.</param>
    private IEnumerator Fly(Puppet dragon, float from, float to, float seconds, float height)
    {
        for (var time = 0f; time < seconds && dragon.IsAlive; time += FrameTime.DeltaTime)
        {
            var progress = time / seconds;
            var share = float.Lerp(from, to, progress);
            var field = _flyer!.Parent!;
            var (start, end) = (Locate(field, Transform.Position), Locate(field, Aim(dragon)) + _besideGoal);
            _flyer.AnchoredPosition = Vector2.Lerp(start, end, share) + new Vector2(0, 4 * progress * (1 - progress) * height);
            _flyer.LocalEulerAngles = new(0, 0, share * _turn);
            yield return null;
        }
    }

    private Vector3 Aim(Puppet dragon)
    {
        if (!_landsOnTop)
        {
            return dragon.PositionOf(_goal);
        }

        var limb = dragon.GetPaintedArea(_goal);
        return dragon.Transform.TransformPoint(new Vector3(limb.Center.X, limb.Max.Y, 0));
    }

    private static Vector2 Locate(Transform field, Vector3 place) => field.InverseTransformPoint(place).AsVector2();
}
