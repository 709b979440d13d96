/*
 * Draws small stages into bitmaps and checks single pixels, to pin down the order of layers, the
 * camera's perspective, and how a screen slides or blurs. Some tests use Draw, which calls the
 * renderer directly, and others TakePicture of the test stage after running frames. At 72 by 128
 * pixels the stage fills the picture and one pixel covers 16 units, with the stage's origin in the
 * middle and Y pointing up, which is how the expected rows and columns come about.
 */
using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine.Tests;

public sealed class DrawingTests : IDisposable
{
    private readonly TestStage _test = new();
    private readonly StageRenderer _renderer = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void Interface_covers_the_scene_and_higher_layers_cover_lower_ones()
    {
        // Made before the lower layer, so that the order of creation can't bring about the right
        // result by chance.
        var popups = AddCanvas(SortingLayer.Popups);
        var screen = AddCanvas(SortingLayer.Default);
        AddBox(popups, new Vector2(-288, 0), new Vector2(576, 1024), new Color(1, 0, 0));
        AddBox(screen, Vector2.Zero, new Vector2(1152, 1024), new Color(0, 1, 0));
        var scenery = AddBox(null, Vector2.Zero, new Vector2(10, 10), new Color(0, 0, 1));
        scenery.LocalPosition = new Vector3(0, 0, 20);
        new GameObject("camera").AddComponent<Camera>();

        using var picture = Draw(72, 128);

        Assert.Equal(SKColors.Red, picture.GetPixel(18, 64));
        Assert.Equal(SKColors.Lime, picture.GetPixel(54, 64));
        // The boxes of the interface are 1024 high and reach from row 32 to 96, so row 10 shows
        // the scene behind them.
        Assert.Equal(SKColors.Blue, picture.GetPixel(36, 10));
    }

    [Fact]
    public void A_wide_window_shows_the_stage_in_its_middle()
    {
        AddBox(AddCanvas(SortingLayer.Default), Vector2.Zero, StageSpace.Size, Color.White);

        using var picture = Draw(256, 128);

        // At 128 high the stage is 72 wide and sits from column 92 to 164; the four columns lie 2
        // pixels to either side of its edges.
        Assert.Equal(StageRenderer.Surroundings, picture.GetPixel(90, 64));
        Assert.Equal(SKColors.White, picture.GetPixel(94, 64));
        Assert.Equal(SKColors.White, picture.GetPixel(162, 64));
        Assert.Equal(StageRenderer.Surroundings, picture.GetPixel(166, 64));
    }

    [Fact]
    public void A_perspective_camera_draws_far_things_smaller_and_first()
    {
        var camera = new GameObject("camera").AddComponent<Camera>();
        (camera.Perspective, camera.FieldOfView) = (true, 90);
        AddBox(null, Vector2.Zero, new Vector2(10, 10), new Color(1, 0, 0)).LocalPosition = new Vector3(0, 0, 10);
        AddBox(null, Vector2.Zero, new Vector2(100, 10), new Color(0, 0, 1)).LocalPosition = new Vector3(0, 0, 20);

        using var picture = Draw(72, 128);

        // With an angle of 90 degrees the view reaches as far up as it is deep. At depth 10 the
        // box's half height of 5 is half of 64 rows, so it starts at row 32; at depth 20 it is a
        // quarter, and the blue box starts at row 48. Column 2 is used for blue because red ends
        // at column 4.
        Assert.Equal(SKColors.Red, picture.GetPixel(36, 34));
        Assert.Equal(SKColors.Black, picture.GetPixel(36, 30));
        Assert.Equal(SKColors.Blue, picture.GetPixel(2, 50));
        Assert.Equal(SKColors.Black, picture.GetPixel(2, 46));
        var point = camera.WorldToInterface(new Vector3(0, 5, 10));
        Assert.Equal(2.5f, point.Y, 3);
    }

    /// <summary>Else it would jump when the popup goes.</summary>
    [Fact]
    public void A_popup_blurs_the_screen_where_that_comes_to_rest()
    {
        AddBox(AddCanvas(SortingLayer.Default), new Vector2(0, -512), new Vector2(1152, 200), new Color(1, 0, 0));
        var popups = AddCanvas(SortingLayer.Popups);
        _test.Stage.TakeStill = static () => SKImage.FromPixelCopy(new SKImageInfo(1, 1), [255, 255, 255, 255]);
        var blur = new GameObject("blur", popups) { Active = false };
        blur.AddComponent<Backdrop>().Transform.Stretch();
        new GameObject("fade", popups) { Active = false }.AddComponent<ScreenFade>().Begin(from: new Vector2(0, 400));
        _test.Run(frames: 8);
        // Shown while the screen is still on its way, so the blur has to look at where the screen
        // will rest.
        blur.Active = true;
        using (var first = _test.TakePicture(72, 128))
        {
            // What was seen of its way fades.
            Assert.Equal(SKColors.White, first.GetPixel(36, 64));
        }

        for (var frame = 0; frame < 30; frame++)
        {
            _test.Run();
            _test.TakePicture(72, 128).Dispose();
        }

        using var picture = _test.TakePicture(72, 128);
        // The red box lies 512 units below the middle, which is 32 rows: 64 + 32 = 96. The start
        // of the way, 400 units off, would be 25 rows away and outside the tolerance.
        Assert.Equal(96, Enumerable.Range(0, 128).MaxBy(row => picture.GetPixel(36, row).Red), tolerance: 6);
    }

    /// <summary>Where the stage begins between two pixels of the window.</summary>
    [Theory]
    [InlineData(73, 128, 3072, 0)]
    [InlineData(73, 128, -3072, 0)]
    [InlineData(72, 129, 0, 3072)]
    [InlineData(72, 129, 0, -3072)]
    public void A_screen_slides_over_the_last_one_without_a_gap_between_them(int width, int height, float x, float y)
    {
        _test.Open("<template name='Screen' fill='0'><picture isBlock='true' fill='0'/></template>");
        // The order of the channels is given because red and blue would change places in another
        // one; for the white stills elsewhere it makes no difference.
        _test.Stage.TakeStill = static () => SKImage.FromPixelCopy(new SKImageInfo(1, 1, SKColorType.Rgba8888), [255, 0, 0, 255]);
        // Both sizes leave one pixel over, half on either side, so the stage begins at 0.5 and
        // edges fall between pixels.
        new GameObject("fade", AddCanvas(SortingLayer.Popups)) { Active = false }.AddComponent<ScreenFade>().Begin(from: new Vector2(x, y));

        _test.Run(frames: 12);
        using var picture = _test.TakePicture(width, height);

        // From corner to corner it meets both, and the shadow of the new one takes no more than half of the light.
        var pixels = Enumerable.Range(2, 68).Select(step => picture.GetPixel(step, step * 124 / 70)).ToList();
        Assert.Contains(SKColors.White, pixels);
        Assert.Contains(pixels, static pixel => pixel is { Red: > 200, Green: < 60 });
        // White and the red still both have full red, and half of the light leaves about 127, so a
        // value of 100 or less can be neither of them.
        Assert.All(pixels, static pixel => Assert.True(pixel.Red > 100, $"{pixel} is in the gap."));
    }

    /// <summary>Or the empty strip that a bar else covers would follow the end of a list.</summary>
    [Fact]
    public void A_screen_that_comes_from_above_ends_where_a_bar_will_cover_it()
    {
        _test.Open("<template name='Screen' fill='0'><picture isBlock='true' fill='0'/></template>");
        _test.Stage.TakeStill = static () => SKImage.FromPixelCopy(new SKImageInfo(1, 1, SKColorType.Rgba8888), [255, 0, 0, 255]);
        var fade = new GameObject("fade", AddCanvas(SortingLayer.Popups)) { Active = false }.AddComponent<ScreenFade>();
        fade.Foot = StageSpace.Size.Y / 2;
        fade.Begin(from: new Vector2(0, 800));

        _test.Run(frames: 12);
        using var picture = _test.TakePicture(72, 128);

        // Makes sure that the picture is taken on the way; at rest the next checks would prove
        // nothing.
        Assert.InRange(fade.Shift.Y, 1, 200);
        Assert.Equal(SKColors.White, picture.GetPixel(36, 40));
        // A shift of at most 200 units is 12.5 rows, so a whole screen would still cover row 100
        // in white. That the old red is seen there shows that the new screen ends at its foot,
        // half way down.
        Assert.InRange(picture.GetPixel(36, 100).Green, 0, 60);
    }

    /// <summary>What is made when it comes into sight would hold it up on its way.</summary>
    [Fact]
    public void All_of_a_screen_is_drawn_before_it_slides_in()
    {
        var box = AddBox(AddCanvas(SortingLayer.Default), Vector2.Zero, new Vector2(100, 100), new Color(1, 0, 0)).GetComponent<Box>()!;
        _test.Stage.TakeStill = static () => SKImage.FromPixelCopy(new SKImageInfo(1, 1), [255, 255, 255, 255]);
        new GameObject("fade", AddCanvas(SortingLayer.Popups)) { Active = false }.AddComponent<ScreenFade>().Begin(from: new Vector2(0, -StageSpace.Size.Y));

        using var picture = _test.TakePicture(72, 128);
        // No frame has run and the pixel still shows the last screen, yet the box, a whole stage
        // height away, has been drawn.
        Assert.Equal((true, SKColors.White), (box.WasDrawn, picture.GetPixel(36, 64)));
    }

    private static Transform AddCanvas(SortingLayer layer)
    {
        var canvas = new GameObject(layer.ToString()).AddComponent<Canvas>();
        canvas.SortingLayer = layer;
        return canvas.Transform;
    }

    /// <summary>
    /// Places the box by its middle. Without a parent it belongs to the scene and not to the
    /// interface, and its depth counts.
    /// </summary>
    private static RectTransform AddBox(Transform? parent, Vector2 at, Vector2 size, Color color)
    {
        var box = new GameObject("box", parent).AddComponent<Box>();
        box.Color = color;
        (box.Transform.AnchoredPosition, box.Transform.SizeDelta) = (at, size);
        return box.Transform;
    }

    /// <summary>
    /// Draws the stage as it is, without letting time pass; the caller has to dispose the bitmap.
    /// </summary>
    private SKBitmap Draw(int width, int height)
    {
        var picture = new SKBitmap(width, height);
        using var canvas = new SKCanvas(picture);
        _renderer.Draw(_test.Stage, canvas, width, height);
        return picture;
    }

    private sealed class Box : Graphic
    {
        /// <summary>
        /// Stays true once set, so it tells of a drawing even where the result was out of sight.
        /// </summary>
        public bool WasDrawn { get; private set; }

        public override void Draw(Painter painter)
        {
            WasDrawn = true;
            using var paint = new SKPaint { ColorF = Color.ToSkia() };
            painter.Canvas.DrawRect(0, 0, Transform.Size.X, Transform.Size.Y, paint);
        }
    }
}
