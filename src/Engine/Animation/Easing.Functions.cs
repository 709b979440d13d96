/*
 * Builds the delegates that GetEasingFunction hands out. Out turns a way in round, and InOut joins
 * a half-sized way in to its mirror image. Bounce is written as a way out, so there the way in is
 * the mirrored one.
 */
namespace Kelvar.Engine;

/// <content>The curves of <see cref="EasingType"/>. Each family is written once, as its way in; out and in-out mirror it.</content>
public static partial class Easing
{
    /// <summary>
    /// Has to stand above Functions, since static fields are initialised in textual order and the
    /// table would otherwise hold null at 0.
    /// </summary>
    private static readonly EasingFunction Even = static p => p;

    /// <summary>
    /// InOut halves its curve, so the factor 1.525 deepens the back curve's dip to about 0.2, which
    /// leaves 0.1.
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

    /// <summary>An unknown type gives the straight line.</summary>
    public static EasingFunction GetEasingFunction(EasingType type) =>
        (uint)type < (uint)Functions.Length ? Functions[(int)type] : Even;

    private static EasingFunction Out(EasingFunction easeIn) => p => 1 - easeIn(1 - p);

    /// <summary>
    /// With p * p, 0.25 gives 0.25 / 2 = 0.125 and 0.75 gives 1 - 0.125 = 0.875.
    /// </summary>
    private static EasingFunction InOut(EasingFunction easeIn) =>
        p => p < 0.5f ? easeIn(2 * p) / 2 : 1 - (easeIn(2 - (2 * p)) / 2);

    private static float ElasticIn(float p, float period) =>
        p is 0 or 1 ? p : -(MathF.Pow(2, 10 * (p - 1)) * MathF.Sin((p - 1 - (period / 4)) * MathF.Tau / period));

    private static float BackIn(float p, float overshoot) => p * p * (((overshoot + 1) * p) - overshoot);

    private static float ExpoIn(float p) => p == 0 ? 0 : MathF.Pow(2, 10 * (p - 1));

    /// <summary>
    /// Max keeps the root from becoming NaN when p lies beyond 1.
    /// </summary>
    private static float CircIn(float p) => 1 - MathF.Sqrt(MathF.Max(0, 1 - (p * p)));

    private static float SineIn(float p) => 1 - MathF.Cos(p * MathF.PI / 2);
}
