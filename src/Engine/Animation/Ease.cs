namespace Kelvar.Engine;

/// <summary>How a value travels to a key: evenly, softly, with a swing beyond it, or in one step at the key's time.</summary>
public enum Ease
{
    Smooth,
    Linear,
    In,
    Out,
    InBack,
    OutBack,
    OutElastic,
    OutBounce,
    Step,
}

/// <summary>Turns the even progress from 0 to 1 between two keys into an eased one.</summary>
public static partial class Easing
{
    private const float Overshoot = 1.70158f;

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
        _ => t * t * (3 - 2 * t),
    };

    private static float Cube(float t) => t * t * t;

    /// <summary>Four parabolas, each lower than the one before, as a dropped ball draws them.</summary>
    private static float Bounce(float t)
    {
        const float height = 7.5625f;
        return t switch
        {
            < 1 / 2.75f => height * t * t,
            < 2 / 2.75f => height * (t - 1.5f / 2.75f) * (t - 1.5f / 2.75f) + 0.75f,
            < 2.5f / 2.75f => height * (t - 2.25f / 2.75f) * (t - 2.25f / 2.75f) + 0.9375f,
            _ => height * (t - 2.625f / 2.75f) * (t - 2.625f / 2.75f) + 0.984375f,
        };
    }
}
