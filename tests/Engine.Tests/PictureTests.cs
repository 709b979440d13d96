/*
 * Checks drawing by looking at pixels: a Picture is laid over the whole stage, Draw runs a frame
 * and renders it into a bitmap, and the tests compare colours at chosen points. Recorded sprites
 * are not ready at once; their textures are made in the background, and Finish waits for them, so
 * such tests draw, finish and draw again. Other tests drive a TextureMaker directly to check the
 * order of its work. Winter, holes and the log sink are shared by the whole process and must be
 * put back after use.
 */
using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine.Tests;

public sealed class PictureTests : IDisposable
{
    private static readonly SKColor Leaf = SKColor.Parse("#8BCE63");

    private readonly TestStage _test = new();
    private readonly StageRenderer _renderer = new();
    private readonly Picture _picture;

    public PictureTests()
    {
        var canvas = new GameObject("canvas");
        canvas.AddComponent<Canvas>();
        _picture = new GameObject("picture", canvas.Transform).AddComponent<Picture>();
        _picture.Transform.SizeDelta = StageSpace.Size;
        _picture.Art = Sprite.FromPicture("quarters", Quarters());
    }

    public void Dispose()
    {
        // The winter is static and would outlive the test. It ends here and not only in the tests,
        // so that a failed check, or a test that leaves it on, does not colour the next one.
        Sprites.IsWinter = false;
        _test.Dispose();
    }

    [Fact]
    public void Fixed_edges_keep_their_size_while_the_middle_stretches()
    {
        // The insets match the squares of 16 that Quarters paints into its corners, so each fixed
        // corner has one colour and the stretched middle is black.
        _picture.Slice = new Insets(16, 16, 16, 16);

        using var drawn = Draw();

        Assert.Equal(SKColors.Red, drawn.GetPixel(8, 8));
        Assert.Equal(SKColors.Lime, drawn.GetPixel(1152 - 8, 8));
        Assert.Equal(SKColors.Blue, drawn.GetPixel(8, 2048 - 8));
        Assert.Equal(SKColors.White, drawn.GetPixel(1152 - 8, 2048 - 8));
        Assert.Equal(SKColors.Black, drawn.GetPixel(576, 1024));
    }

    /// <summary>
    /// A quarter of 1152 is 288, so the bar is white at 280 and black at 296. The ring goes
    /// clockwise from the top around the centre (576, 1024): its first quarter covers the upper
    /// right, where (600, 1000) lies, but neither the lower right nor the upper left.
    /// </summary>
    [Fact]
    public void Fills_show_a_part()
    {
        (_picture.Art, _picture.IsBlock) = (null, true);
        (_picture.FillMode, _picture.FillAmount) = (PictureFill.Horizontal, 0.25f);
        using var bar = Draw();
        (_picture.FillMode, _picture.FillAmount) = (PictureFill.Ring, 0.25f);
        using var ring = Draw();

        Assert.Equal((SKColors.White, SKColors.Black), (bar.GetPixel(280, 1500), bar.GetPixel(296, 1500)));
        Assert.Equal((SKColors.White, SKColors.Black), (ring.GetPixel(600, 1000), ring.GetPixel(600, 1050)));
        Assert.Equal(SKColors.Black, ring.GetPixel(550, 1000));
    }

    /// <summary>Or "Sieg" reads "Sleg".</summary>
    [Theory]
    [InlineData("wordGold")]
    [InlineData("wordPale")]
    public void A_pale_outline_leaves_the_dot_of_an_i_apart_from_its_stem(string style)
    {
        // Leaves the label as the only thing drawn, so that what is counted below belongs to the
        // letter.
        _picture.GameObject.Active = false;
        var word = new GameObject("word", _picture.Transform.Parent).AddComponent<Label>();
        (word.Style, word.Text) = (style, "i");

        using var drawn = Draw();

        var (middle, parts, wasInk) = (drawn.Width / 2, 0, false);
        // Walks down the middle column and counts where ink begins, not the inked pixels. Dark,
        // ink, ink, dark, ink gives 2: the dot and the stem. An outline bright enough to bridge
        // the gap would make it 1.
        for (var y = 0; y < drawn.Height; y++)
        {
            var isInk = drawn.GetPixel(middle, y).Red > 60;
            parts += isInk && !wasInk ? 1 : 0;
            wasInk = isInk;
        }

        Assert.Equal(2, parts);
    }

    [Fact]
    public void Materials_change_colours_and_copies_leave_the_shared_one_alone()
    {
        (_picture.Art, _picture.Color) = (Sprite.FromPicture("red", Plain(SKColors.Red)), new Color(1, 1, 1, 0.5f));
        var shared = Materials.Find("Grey")!;
        // A value set on the shared material would reach whoever else uses it; the copy takes the
        // change, and the last check finds the shared one still at 0.92.
        _picture.Material = shared.Copy();
        _picture.Material.SetFloat(Material.Brightness, 1);

        using var drawn = Draw();

        var grey = drawn.GetPixel(500, 500);
        Assert.True(grey.Red == grey.Green && grey.Green == grey.Blue);
        // Half opacity over black halves the value, so 20 to 35 stands for a grey of 40 to 70.
        Assert.InRange(grey.Red, 20, 35);
        Assert.Equal(0.92f, shared.GetFloat(Material.Brightness));
    }

    /// <summary>
    /// White art makes the pixel equal to the light that falls on it: 0x80 from the outer group. A
    /// group without a light passes the outer one on, while a nearer light replaces it and is not
    /// multiplied with it, hence 0xFF. Struck is lit like a plain picture; Glow ignores the light.
    /// </summary>
    [Theory]
    [InlineData(null, null, 0x80)]
    [InlineData("#FFFFFF", null, 0xFF)]
    [InlineData(null, "Struck", 0x80)]
    [InlineData(null, "Glow", 0xFF)]
    public void Light_falls_on_what_a_material_has_made_but_not_on_what_shines(string? nearer, string? material, int expected)
    {
        var (outer, inner) = (_picture.GameObject.AddComponent<CanvasGroup>(), new GameObject("inner", _picture.Transform).AddComponent<CanvasGroup>());
        (outer.Light, inner.Light) = (Color.Parse("#808080"), nearer is null ? null : Color.Parse(nearer));
        // Only the component is switched off. Its object has to stay active, as the inner picture
        // hangs below it.
        _picture.Enabled = false;
        var lit = inner.GameObject.AddComponent<Picture>();
        (lit.Transform.Size, lit.Art, lit.Material) = (_picture.Transform.Size, Sprite.FromPicture("white", Plain(SKColors.White)), material is null ? null : Materials.Find(material));

        using var drawn = Draw();

        Assert.InRange(drawn.GetPixel(500, 500).Red, expected - 4, expected + 4);
    }

    [Fact]
    public void What_a_frame_lacks_is_drawn_before_what_is_only_prepared()
    {
        var (maker, patience) = (new TextureMaker(), TimeSpan.FromSeconds(20));
        var (prepared, lacking) = (Recorded("prepared"), Recorded("lacking"));
        maker.Want(prepared, 1);
        maker.Want(lacking, 1);
        // Both were asked for alike, and prepared came first; being listed as a hole is what moves
        // lacking ahead.
        Sprites.Holes.Add(lacking);

        maker.Finish(null, patience, () => lacking.IsReady);
        Assert.Equal((true, false), (lacking.IsReady, prepared.IsReady));

        // With a condition that never holds, Finish goes on through the remaining work, within its
        // patience.
        maker.Finish(null, patience, static () => false);
        Assert.True(prepared.IsReady);
        // The list is shared, so the sprite must not stay in it for later tests.
        Sprites.Holes.Remove(lacking);
    }

    [Fact]
    public void What_is_finished_late_replaces_nothing_that_was_asked_for_since()
    {
        var (maker, patience) = (new TextureMaker(), TimeSpan.FromSeconds(20));
        var (frame, drawing, reads) = (SKRect.Create(8, 8), Recorded("icon").Read!()!, 0);
        using var lateOneMayEnd = new ManualResetEventSlim();
        var icon = Sprite.FromRecording("icon", new RecordingHeader(frame, frame, default), () =>
        {
            // Holds only the first read back until the test lets it go; later reads return at
            // once. The count is changed with Interlocked because reads happen on other threads.
            if (Interlocked.Increment(ref reads) == 1)
            {
                lateOneMayEnd.Wait();
            }

            return drawing;
        });

        maker.Want(icon, 1);
        maker.Update(null);
        // Waits until the first read is really under way. Otherwise the second request could be
        // the one that is held back, and the test would prove nothing.
        Assert.True(SpinWait.SpinUntil(() => Volatile.Read(ref reads) == 1, patience));
        maker.Want(icon, 4);
        maker.Finish(null, patience, () => icon.IsReady);
        // Only now may the old request at 1 pixel per unit end, after the newer one at 4 is ready.
        // Its result has to be dropped.
        lateOneMayEnd.Set();
        maker.Finish(null, patience, static () => false);

        Assert.Equal(4, icon.Texture!.PixelsPerUnit);
    }

    [Fact]
    public void A_missing_drawing_is_told_once_and_replaced()
    {
        var told = 0;
        var sink = Log.Sink;
        Log.Sink = (_, _) => told++;

        var missing = Sprites.Get("no/such/drawing");
        Sprites.Get("no/such/drawing");
        // Put back before the checks, so that a failing one does not leave the counting sink
        // behind for other tests.
        Log.Sink = sink;

        Assert.Equal(1, told);
        Assert.True(missing.IsReady);
        Assert.NotEqual(Vector2.Zero, missing.Size);
    }

    [Fact]
    public void A_drawing_of_the_content_appears_as_soon_as_it_is_ready()
    {
        _picture.Art = Sprite.FromRecording("new", () => AssetBundles.Read("art/ui/button_green"));
        // Drawn before the texture exists, so the place stays black instead of holding the frame
        // up.
        using var before = Draw();
        Sprites.Finish(null, TimeSpan.FromSeconds(20));
        using var after = Draw();

        Assert.Equal(SKColors.Black, before.GetPixel(576, 1500));
        Assert.InRange(after.GetPixel(576, 1500).Green, 150, 255);
    }

    [Fact]
    public void The_winter_whitens_the_lands_that_it_reaches_and_leaves_them_again()
    {
        // All three have the same green, so only the name can make the difference: the forest and
        // the served drawing turn white, the one under map/wild does not.
        var (meadow, desert) = (Recorded("map/forest/meadow", Leaf), Recorded("map/wild/meadow", Leaf));
        var served = Sprite.FromRecording("cdn:meadow.png", () => Recording.Write(Plain(Leaf)));
        var summer = Shown(meadow, 0.5f);
        Assert.Equal(summer, Shown(served, 0.5f));

        Sprites.IsWinter = true;
        var winter = Shown(meadow, 0.5f);

        Assert.True(winter is { Red: > 200, Blue: > 240 });
        Assert.Equal(summer, Shown(desert, 0.5f));
        Assert.Equal(winter, Shown(served, 0.5f));
        Sprites.IsWinter = false;
        Assert.Equal(summer, Shown(meadow, 0.5f));
    }

    [Fact]
    public void Snow_lies_below_the_upper_outline_of_what_stands_free()
    {
        var (wood, ink) = (SKColor.Parse("#B27240"), SKColor.Parse("#1B2347"));
        // The outline is 4 of 100 high. The share 0.02 therefore falls into the ink, 0.1 into the
        // snow right below it, and 0.6 into wood that has kept its colour.
        var post = Recorded("map/forest/post", wood, side: 100, ink);

        Sprites.IsWinter = true;

        Assert.True(Shown(post, 0.02f).Red < 60);
        Assert.True(Shown(post, 0.1f) is { Red: > 230, Blue: > 230 });
        Assert.True(Shown(post, 0.6f) is { Red: > 140, Blue: < 120 });
    }

    /// <summary>The colour of a drawing that fills the stage, at a share of its height from the top.</summary>
    private SKColor Shown(Sprite art, float height)
    {
        _picture.Art = art;
        // This bitmap is thrown away: the art may not be ready yet and would come out black. Only
        // the drawing after Finish counts.
        Draw().Dispose();
        Sprites.Finish(null, TimeSpan.FromSeconds(20));
        using var drawn = Draw();
        return drawn.GetPixel(drawn.Width / 2, (int)(drawn.Height * height));
    }

    private static Sprite Recorded(string name) => Recorded(name, SKColors.Red);

    /// <param name="outline">The colour of a line along the upper edge.</param>
    private static Sprite Recorded(string name, SKColor color, int side = 8, SKColor? outline = null)
    {
        var frame = SKRect.Create(side, side);
        var header = new RecordingHeader(frame, frame, default);
        return Sprite.FromRecording(name, header, () =>
        {
            using var recorder = new SKPictureRecorder();
            var canvas = recorder.BeginRecording(frame);
            using var paint = new SKPaint { Color = color };
            canvas.DrawRect(frame, paint);
            // Without an outline the line takes the colour of the area and cannot be told from it.
            paint.Color = outline ?? color;
            canvas.DrawRect(0, 0, side, 4, paint);
            using var picture = recorder.EndRecording();
            return Recording.Write(header, picture);
        });
    }

    private static SKImage Quarters()
    {
        using var surface = SKSurface.Create(new SKImageInfo(64, 64));
        surface.Canvas.Clear(SKColors.Black);
        using var paint = new SKPaint();
        foreach (var (x, y, color) in new[] { (0, 0, SKColors.Red), (48, 0, SKColors.Lime), (0, 48, SKColors.Blue), (48, 48, SKColors.White) })
        {
            paint.Color = color;
            surface.Canvas.DrawRect(x, y, 16, 16, paint);
        }

        return surface.Snapshot();
    }

    private static SKImage Plain(SKColor color)
    {
        using var surface = SKSurface.Create(new SKImageInfo(8, 8));
        surface.Canvas.Clear(color);
        return surface.Snapshot();
    }

    /// <summary>
    /// Runs a frame first, so that changes made by the test reach the picture. The caller owns the
    /// bitmap and disposes it. The points in the tests count on its size of 1152 by 2048.
    /// </summary>
    private SKBitmap Draw()
    {
        _test.Run();
        var bitmap = new SKBitmap(1152, 2048);
        using var canvas = new SKCanvas(bitmap);
        _renderer.Draw(_test.Stage, canvas, bitmap.Width, bitmap.Height);
        return bitmap;
    }
}
