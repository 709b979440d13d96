/*
 * Checks that ColorUtil fades a material's colour over several frames and keeps to the two given
 * colours. The fade is an enumerator, which the test advances by hand: one MoveNext, one look at
 * the material, then one frame of time.
 */
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Core;

public sealed class ColorUtilTests : IDisposable
{
    private readonly Frames _frames = new();

    public void Dispose() => _frames.Dispose();

    [Theory]
    [InlineData(0.0625, 0.25, false, new[] { 0f, 0.25f, 0.5f, 0.75f, 1f })]
    [InlineData(0.0625, 0, false, new[] { 0f })]
    [InlineData(0.0625, 0.25, true, new[] { 1f })]
    public void A_fade_writes_a_colour_a_frame_until_its_time_is_over(double frame, float time, bool doOnlyOnce, float[] expected)
    {
        var material = new Material("glow");
        var fade = ColorUtil.EaseWithCurve(material, Material.FlashColor, Color.Black, Color.White, AnimationCurve.Line, time, doOnlyOnce);

        var written = new List<float>();
        // The limit of ten keeps a fade that does not end from hanging the test.
        while (fade.MoveNext() && written.Count < 10)
        {
            written.Add(MathF.Round(material.GetColor(Material.FlashColor).R, 3));
            _frames.Run(frame);
        }

        // A fade of 0.25 seconds in frames of 0.0625 shows the start and four further steps, five
        // values in all. With doOnlyOnce only the end colour is seen.
        Assert.Equal(expected, written);
    }

    [Fact]
    public void A_curve_that_swings_over_stays_between_the_colours()
    {
        // The curve yields -1 at the start and 2 at the end, so the results below hold only if the
        // factor is limited to 0 to 1.
        var curve = new AnimationCurve(new CurveKey(0, -1), new CurveKey(1, 2));
        Assert.Equal(Color.Clear, ColorUtil.GetOnLerp(Color.Clear, Color.White, curve, 0));
        Assert.Equal(Color.White, ColorUtil.GetOnLerp(Color.Clear, Color.White, curve, 1));
    }
}
