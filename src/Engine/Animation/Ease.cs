/*
 * Computes easing curves over progress from 0 to 1, chosen in two ways. Apply works out the curve
 * of an Ease directly, while GetEasingFunction uses the number of an EasingType as the index into
 * a table of delegates. Both share Bounce and Overshoot, so a change to either of these alters
 * both sets.
 */
namespace Kelvar.Engine;

/// <summary>How a value travels to a key: evenly, softly, as what falls, with a swing beyond it, or in one step at the key's time.</summary>
public enum Ease
{
    /// <summary>
    /// The enum's default value, and the curve Apply uses for a value it has no arm for.
    /// </summary>
    Smooth,
    Linear,
    In,
    Out,
    InBack,
    OutBack,
    OutElastic,
    OutBounce,
    /// <summary>
    /// Gives 0 until progress reaches 1. Text keys need this, as their values are indices into the
    /// target's choices, and a blend of two indices means nothing.
    /// </summary>
    Step,
    Fall,
}

/// <summary>Turns the even progress from 0 to 1 between two keys into an eased one.</summary>
public static class Easing
{
    /// <summary>
    /// Sets how far the back curves swing out: BackIn is lowest near p = 0.42, at about -0.1.
    /// </summary>
    private const float Overshoot = 1.70158f;

    private static readonly EasingFunction Even = static p => p;

    /// <summary>
    /// The order must follow the numbers of EasingType: 0 is the straight line, then each family
    /// takes three places for in, out and in-out. BackEaseOut is 11, the second of the three that
    /// start at 10.
    /// </summary>
    private static readonly EasingFunction[] Functions =
    [
        Even,
        static p => ElasticIn(p, 0.3f), Out(static p => ElasticIn(p, 0.3f)), InOut(static p => ElasticIn(p, 0.45f)),
        static p => 1 - Bounce(1 - p), Bounce, InOut(static p => 1 - Bounce(1 - p)),
        static p => p * p, Out(static p => p * p), InOut(static p => p * p),
        static p => BackIn(p, Overshoot), Out(static p => BackIn(p, Overshoot)), InOut(static p => BackIn(p, Overshoot * 1.525f)),
        ExpoIn, Out(ExpoIn), InOut(ExpoIn),
        CircIn, Out(CircIn), InOut(CircIn),
        static p => p * p * p * p, Out(static p => p * p * p * p), InOut(static p => p * p * p * p),
        static p => p * p * p * p * p, Out(static p => p * p * p * p * p), InOut(static p => p * p * p * p * p),
        SineIn, Out(SineIn), InOut(SineIn),
    ];

    /// <summary>
    /// OutElastic returns its ends as they are, because the formula would finish at about 1.0005
    /// instead of 1.
    /// </summary>
    public static float Apply(Ease ease, float t) => ease switch
    {
        Ease.Linear => t,
        Ease.In => t * t * t,
        Ease.Out => 1 - Cube(1 - t),
        Ease.InBack => t * t * ((Overshoot + 1) * t - Overshoot),
        Ease.OutBack => 1 - (1 - t) * (1 - t) * ((Overshoot + 1) * (1 - t) - Overshoot),
        Ease.OutElastic => t is <= 0 or >= 1 ? t : 1 + MathF.Pow(2, -10 * t) * MathF.Sin((t * 10 - 0.75f) * MathF.Tau / 3),
        Ease.OutBounce => Bounce(t),
        Ease.Step => t < 1 ? 0 : 1,
        Ease.Fall => t * t,
        _ => t * t * (3 - 2 * t),
    };

    private static float Cube(float t) => t * t * t;

    /// <summary>Four parabolas, each lower than the one before, as a dropped ball draws them.</summary>
    private static float Bounce(float t)
    {
        // This is 2.75 squared, which makes neighbouring parabolas meet at 1: at t = 2 / 2.75 the
        // second one gives 0.25 + 0.75.
        const float height = 7.5625f;
        return t switch
        {
            < 1 / 2.75f => height * t * t,
            < 2 / 2.75f => height * (t - 1.5f / 2.75f) * (t - 1.5f / 2.75f) + 0.75f,
            < 2.5f / 2.75f => height * (t - 2.25f / 2.75f) * (t - 2.25f / 2.75f) + 0.9375f,
            _ => height * (t - 2.625f / 2.75f) * (t - 2.625f / 2.75f) + 0.984375f,
        };
    }

    /// <summary>An unknown type gives the straight line.</summary>
    public static EasingFunction GetEasingFunction(EasingType type) =>
        (uint)type < (uint)Functions.Length ? Functions[(int)type] : Even;

    private static EasingFunction Out(EasingFunction easeIn) => p => 1 - easeIn(1 - p);

    private static EasingFunction InOut(EasingFunction easeIn) =>
        p => p < 0.5f ? easeIn(2 * p) / 2 : 1 - (easeIn(2 - (2 * p)) / 2);

    private static float ElasticIn(float p, float period) =>
        p is 0 or 1 ? p : -(MathF.Pow(2, 10 * (p - 1)) * MathF.Sin((p - 1 - (period / 4)) * MathF.Tau / period));

    private static float BackIn(float p, float overshoot) => p * p * (((overshoot + 1) * p) - overshoot);

    private static float ExpoIn(float p) => p == 0 ? 0 : MathF.Pow(2, 10 * (p - 1));

    private static float CircIn(float p) => 1 - MathF.Sqrt(MathF.Max(0, 1 - (p * p)));

    private static float SineIn(float p) => 1 - MathF.Cos(p * MathF.PI / 2);
}
