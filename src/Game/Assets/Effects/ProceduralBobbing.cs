/*
 * Moves an object smoothly after random goals, in two stages. Two timers pick a goal for position
 * and one for rotation; each frame _position and _rotation approach these goals, and the transform
 * in turn approaches them. The double smoothing hides the jump when a goal changes. The timers
 * live while the component is enabled, and StopTimers must run before new ones are made.
 */
using System.Numerics;
using Kelvar.Engine;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Lets an object drift and sway by chance about its parent's middle, like something afloat.</summary>
public sealed partial class ProceduralBobbing : Component
{
    [Authored] private Parameters _parameters = new();

    /// <summary>
    /// The smoothed values and goals outlast disabling, so the motion resumes from them.
    /// </summary>
    private Vector3 _position;
    private Vector3 _rotation;
    private Vector3 _targetPosition;
    private Vector3 _targetRotation;
    private RuntimeHook.TimedEvent? _translationTimer;
    private RuntimeHook.TimedEvent? _rotationTimer;

    /// <summary>
    /// The object is kept, not copied. Ranges and dampers changed in it later take effect by
    /// themselves, but intervals are read when the timers are made and need UpdateTimedEvents.
    /// </summary>
    public void ApplyParamters(Parameters parameters)
    {
        _parameters = parameters;
        UpdateTimedEvents();
    }

    public void UpdateTimedEvents()
    {
        StopTimers();
        // While disabled, new parameters are just stored; OnEnabled starts the timers later.
        if (IsActiveAndEnabled)
        {
            // The range stretches the sphere per axis: with (2, 0, 1) the goals lie within 2 to
            // either side and 1 in depth, at height 0.
            _translationTimer = Repeat(() => _targetPosition = PointOnSphere() * _parameters.TranslationRange, _parameters.TranslationInterval);
            _rotationTimer = Repeat(() => _targetRotation = new Vector3(Signed(), Signed(), Signed()) * _parameters.RotationRange, _parameters.RotationInterval);
        }
    }

    protected override void OnEnabled() => UpdateTimedEvents();

    protected override void OnDisabled() => StopTimers();

    protected override void OnFrame()
    {
        _position = Vector3.Lerp(_position, _targetPosition, Share(1));
        _rotation = Vector3.Lerp(_rotation, _targetRotation, Share(1));
        // The place where the object was put is not kept, since the goals lie around the parent's
        // origin.
        Transform.LocalPosition = Vector3.Lerp(Transform.LocalPosition, _position, Share(_parameters.TranslationDamper));
        Transform.LocalRotation = Quaternion.Lerp(Transform.LocalRotation, Angles.ToRotation(_rotation), Share(_parameters.RotationDamper));
    }

    /// <summary>
    /// The part of the remaining way covered in this frame. A damper of 3 in a frame of 0.5 seconds
    /// would give 1.5 and overshoot, so it is cut to 1; a damper of 0 stops the motion.
    /// </summary>
    private static float Share(float damper) => Math.Clamp(damper * FrameTime.DeltaTime, 0, 1);

    private static RuntimeHook.TimedEvent? Repeat(Action pick, float interval) => interval > 0 ? new(pick, interval, firstInvoke: true) : null;

    /// <summary>
    /// From -1 up to, but not including, 1.
    /// </summary>
    private static float Signed() => (2 * Chance.Dice.NextSingle()) - 1;

    private static Vector3 PointOnSphere()
    {
        // An even choice of height spreads points evenly over a sphere. At height 0.6 the ring
        // around the axis has the radius 0.8, the root of 1 - 0.36.
        var height = Signed();
        // SinCosPi counts in half turns, so -1 to 1 covers the full circle.
        var (sine, cosine) = float.SinCosPi(Signed());
        return new Vector3(new Vector2(cosine, sine) * MathF.Sqrt(1 - (height * height)), height);
    }

    private void StopTimers()
    {
        _translationTimer?.Dispose();
        _rotationTimer?.Dispose();
        _translationTimer = _rotationTimer = null;
    }

    /// <summary>How far it goes, how eagerly it follows, and after how many seconds it has a new goal; with 0 it never has one.</summary>
    public sealed partial class Parameters
    {
        [Authored]
        public Vector3 TranslationRange { get; set; }

        [Authored]
        public float TranslationDamper { get; set; }

        [Authored]
        public float TranslationInterval { get; set; }

        /// <summary>In degrees.</summary>
        [Authored]
        public Vector3 RotationRange { get; set; }

        [Authored]
        public float RotationDamper { get; set; }

        [Authored]
        public float RotationInterval { get; set; }
    }
}
