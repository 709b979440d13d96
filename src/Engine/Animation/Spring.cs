using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// Lets a thing give under a push and swing back. Its own scale stays free for animations, and at rest it costs nothing.
/// </summary>
public sealed partial class Spring : Component
{
    /// <summary>How much flatter a thing gets, as a share of its height. Large ones give by this many stage units instead.</summary>
    private const float Depth = 0.08f;
    private const float DeepestUnits = 9;

    private const float SecondsDown = 0.04f;
    private const float SecondsBack = 0.4f;
    private const float Damping = 11;
    private const float Pace = 27;

    private Motion _motion;
    private float _time;

    private enum Motion
    {
        GoesDown,
        SwingsBack,
        Lands,
    }

    /// <summary>It stays down until it is released.</summary>
    public static void Press(Transform thing) => Begin(thing, Motion.GoesDown);

    public static void Release(Transform thing) => Begin(thing, Motion.SwingsBack);

    /// <summary>It gives by its own weight, such as one that has come along with something else that stops.</summary>
    /// <param name="delay">In seconds.</param>
    public static void Land(Transform thing, float delay) => Begin(thing, Motion.Lands, delay);

    private static void Begin(Transform thing, Motion motion, float delay = 0)
    {
        var spring = thing.GetComponent<Spring>() ?? thing.GameObject.AddComponent<Spring>();
        (spring._motion, spring._time) = (motion, -delay);
        spring.Enabled = true;
    }

    protected override void OnFrame()
    {
        _time += FrameTime.SteadyDeltaTime;
        var time = Math.Max(0, _time);
        switch (_motion)
        {
            case Motion.GoesDown:
                Give(Math.Min(1, time / SecondsDown));
                break;
            case Motion.SwingsBack:
                Give(MathF.Exp(-Damping * time) * MathF.Cos(Pace * time));
                break;
            default:
                Give(MathF.Exp(-Damping * time) * MathF.Sin(Pace * time));
                break;
        }

        if (_time >= (_motion == Motion.GoesDown ? SecondsDown : SecondsBack))
        {
            Enabled = false;
        }
    }

    /// <summary>A finger that rests on a button keeps it down; whatever else has ended stands as it was made, and doesn't go on when it is shown again.</summary>
    protected override void OnDisabled()
    {
        Enabled = false;
        if (_motion != Motion.GoesDown || !GameObject.ActiveInHierarchy)
        {
            Transform.Squash = Vector2.One;
        }
    }

    /// <param name="share">1 is all the way down. Below 0 it is taller than at rest.</param>
    private void Give(float share)
    {
        var height = Math.Max(1, Transform.Size.Y);
        var flatter = share * Math.Min(Depth, DeepestUnits / height);
        Transform.Squash = new Vector2(1 + (flatter * Math.Min(0.5f, height / Math.Max(1, Transform.Size.X))), 1 - flatter);
    }
}
