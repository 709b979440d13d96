using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Fades colours along a curve. Each fade is a routine that writes one colour a frame.</summary>
public static class ColorUtil
{
    /// <summary>The colour at a time of the curve. It never leaves the span between the two.</summary>
    public static Color GetOnLerp(Color fromColor, Color toColor, AnimationCurve anim, float timeStep) =>
        Color.Lerp(fromColor, toColor, Math.Clamp(anim.Evaluate(timeStep), 0f, 1f));

    /// <param name="material">The material to change.</param>
    /// <param name="property">Its colour that fades.</param>
    /// <param name="fromColor">The colour where the curve is 0.</param>
    /// <param name="toColor">The colour where the curve is 1.</param>
    /// <param name="anim">The way from one to the other, over a time from 0 to 1.</param>
    /// <param name="time">The length in seconds.</param>
    /// <param name="doOnlyOnce">Writes the end of the curve at once.</param>
    public static IEnumerator EaseWithCurve(
        Material material, string property, Color fromColor, Color toColor, AnimationCurve anim, float time, bool doOnlyOnce = false) =>
        Ease(color => material.SetColor(property, color), fromColor, toColor, anim, time, doOnlyOnce);

    /// <summary>Fades a picture, a text or particles.</summary>
    public static IEnumerator EaseWithCurve(
        Graphic graphic, Color fromColor, Color toColor, AnimationCurve anim, float time, bool doOnlyOnce = false) =>
        Ease(color => graphic.Color = color, fromColor, toColor, anim, time, doOnlyOnce);

    private static IEnumerator Ease(
        Action<Color> write, Color fromColor, Color toColor, AnimationCurve anim, float time, bool doOnlyOnce)
    {
        for (var step = doOnlyOnce ? 1f : 0f; step <= 1f; step += FrameTime.DeltaTime / time)
        {
            write(GetOnLerp(fromColor, toColor, anim, step));
            yield return null;
        }
    }
}
