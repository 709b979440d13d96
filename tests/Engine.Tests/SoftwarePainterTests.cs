/*
 * Compares two ways of drawing the same stage: a StageRenderer with a Painter handed in, which
 * serves as the model, and one made without, which is under test. A test opens a template, and
 * AssertAlike has Draw paint it once each way. The two pixel arrays are then compared patch by
 * patch, with a tolerance for edges that fall a little differently.
 */
using SkiaSharp;

namespace Kelvar.Engine.Tests;

/// <summary>The painter that draws in memory by itself is held against the drawing library, which draws the same on a graphics card.</summary>
public sealed class SoftwarePainterTests : IDisposable
{
    private const int Width = 357;
    private const int Height = 635;
    /// <summary>
    /// Ends in a space so that further attributes can follow directly. It has to be constant, as
    /// the attributes below are built from it.
    /// </summary>
    private const string Art = """art="icons/coin" size="500 500" """;

    private readonly TestStage _test = new();

    public void Dispose() => _test.Dispose();

    /// <summary>
    /// Where a picture follows a clip, a mask or a group of other content, it also shows that the
    /// painter has returned to its former state.
    /// </summary>
    [Theory]
    [InlineData($"""<picture {Art} at="13 7"/><picture art="icons/coin" at="-400 700"/>""")]
    [InlineData($"""<picture {Art} rotation="25" color="#FF806090"/><picture {Art} at="500 950" scale="-1 1.4"/><picture {Art} at="-560 -1000" rotation="90"/>""")]
    [InlineData($"""<picture {Art} material="CardGrey"/><picture {Art} at="200 300" material="Glow"/><picture {Art} at="0 -600" material="Struck" color="#FFFFFF80"/>""")]
    [InlineData("""<picture art="ui/button_green" size="900 400"/><picture isBlock="true" color="#FF000080" at="3 500" size="701 2"/>""")]
    [InlineData($"""<clip size="400 300" radius="120"><picture isBlock="true" size="900 900"/><clip at="100 0" size="300 900"><picture {Art}/></clip></clip>""")]
    [InlineData($"""<clip size="400 300" rotation="30"><picture {Art}/></clip><picture {Art} at="200 200" fillMode="Ring" fillAmount="0.6"/><picture {Art} at="300 400"/>""")]
    [InlineData($"""<mask {Art}><picture isBlock="true" color="#00FF00" size="900 300"/></mask><picture {Art} at="0 300"/>""")]
    [InlineData($"""<picture {Art}/><backdrop fill="0"/><picture {Art} at="0 400"/>""")]
    [InlineData($"""<scroll size="700 700"><object size="700 1500"><picture {Art} at="0 450"/><picture {Art}/></object></scroll>""")]
    [InlineData($"""<group light="#8090D0"><picture {Art}/><picture {Art} at="200 300" material="Glow"/><picture isBlock="true" size="900 100"/></group>""")]
    [InlineData("""<label style="heading" fontSize="120" text="Wyjq Äg"/><label at="0 300" rotation="10" fontSize="90" text="Turned" color="#FFFF0080"/>""")]
    public void It_draws_what_the_library_draws(string content)
    {
        // The opaque block lies under everything, so that blending, materials and the backdrop
        // have a known colour to work on.
        _test.Open($"""<template name="Drawn" size="1152 2048"><picture isBlock="true" color="#4060A0" fill="0"/>{content}</template>""");

        AssertAlike();
    }

    [Theory]
    [InlineData(18, 1)]
    [InlineData(-22, 0.5f)]
    public void It_curls_and_fades_like_the_library(float degrees, float opacity)
    {
        _test.Open("""<template name="Drawn" size="1152 2048"><picture isBlock="true" color="#4060A0" fill="0"/><object id="tail" size="500 500"/></template>""");
        var tail = _test.Find<Transform>("tail").GameObject.AddComponent<Tail>();
        (tail.Degrees, tail.Color) = (degrees, Color.White.WithAlpha(opacity));

        AssertAlike();
    }

    /// <summary>
    /// Several pixels are drawn at once. Curled about a tail that hardly covers one, those beside it lie farther away in its drawing than a
    /// whole number can say.
    /// </summary>
    [Fact]
    public void What_has_shrunk_to_less_than_a_pixel_is_drawn_too()
    {
        _test.Open("""<template name="Drawn" size="1152 2048"><object id="tail" size="500 500" scale="0.001"/></template>""");
        _test.Find<Transform>("tail").GameObject.AddComponent<Tail>().Degrees = 18;

        // Index of the centre pixel's first byte, at four bytes a pixel: (317 × 357 + 178) × 4 =
        // 453388. Two further on lies red, as the order is blue, green, red, alpha.
        const int middle = ((Height / 2 * Width) + (Width / 2)) * 4;
        // At scale 0.001 the tail measures half a unit, about 0.15 of a pixel, so any trace of red
        // is enough.
        Assert.InRange(Draw(new StageRenderer())[middle + 2], 1, 255);
    }

    /// <summary>Edges may lie half a pixel apart, so patches are compared instead of pixels.</summary>
    private void AssertAlike()
    {
        const int patch = 7, tolerance = 28;
        var (expected, own) = (Draw(new StageRenderer(new Painter())), Draw(new StageRenderer()));
        // One sum for each patch and colour channel, 52 by 91 patches. The extra column and row
        // take the remainder when a side is no multiple of 7, as with 635.
        var differences = new int[Width / patch + 1, Height / patch + 1, 4];
        for (var i = 0; i < own.Length; i++)
        {
            // From byte index to pixel, then to column, row and channel: byte 453390 is pixel
            // 113347 at (178, 317), so patch (25, 45), channel 2. The differences keep their sign,
            // so what is too bright and too dark within one patch cancels out.
            differences[i / 4 % Width / patch, i / 4 / Width / patch, i % 4] += own[i] - expected[i];
        }

        // Two empty pictures would be alike too, so the model must hold a fair number of different
        // byte values.
        Assert.True(expected.Distinct().Count() > 20, "Nothing was drawn.");
        // Dividing by the 49 pixels of a patch turns the largest sum into a mean difference per
        // pixel, in whole numbers.
        Assert.InRange(differences.Cast<int>().Max(Math.Abs) / (patch * patch), 0, tolerance);
    }

    private byte[] Draw(StageRenderer renderer)
    {
        using var picture = new SKBitmap(Width, Height, SKColorType.Bgra8888, SKAlphaType.Premul);
        // The surface paints straight into the memory of the bitmap, which is why the bytes can be
        // taken from the bitmap at the end.
        using var surface = SKSurface.Create(picture.Info, picture.GetPixels());
        // Set ahead of the first drawing, which is what asks for the sprites, so that they are
        // made for the scale of this picture.
        Sprites.PixelsPerUnit = StageRenderer.Fit(Width, Height).Height / StageSpace.Size.Y;
        // The first drawing only requests the sprites. Once they are finished, the backdrop is
        // taken anew, since it was taken without them, and the second drawing paints over the
        // first.
        renderer.Draw(_test.Stage, surface.Canvas, Width, Height);
        Sprites.Finish(null, TimeSpan.FromSeconds(20));
        _test.Stage.FindComponent<Backdrop>()?.Retake();
        renderer.Draw(_test.Stage, surface.Canvas, Width, Height);
        return picture.Bytes;
    }

    private sealed class Tail : Graphic
    {
        public float Degrees { get; set; }

        public override void Draw(Painter painter)
        {
            var (art, area) = (Sprites.Get("icons/coin"), SKRect.Create(500, 500));
            // The fade wraps both drawings, so the opacity applies to them as a whole and they are
            // drawn in plain white. Its area reaches 300 beyond the art on each side, because the
            // curled copy leaves its square.
            painter.BeginFade(SKRect.Inflate(area, 300, 300), Color.A);
            painter.Draw(art, area, Color.White);
            painter.Draw(art, area, new Bend(new(0, 250), 560, Degrees), Color.White, null);
            painter.EndFade();
        }
    }
}
