/*
 * Checks how a puppet, a figure whose parts hang on one another, is posed, coloured and drawn. The
 * constructor saves small one-colour recordings to a temporary bundle, and the models read their
 * drawings from it through _bundle.Read. A test builds a figure with Show, changes values through
 * Set or FindValue, and then reads a place with PositionOf or the centre pixel with Middle. The
 * models turn blue into red, so a red centre means a recoloured drawing, black means that nothing
 * covers it, and white means the fine drawing.
 */
using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine.Tests;

public sealed class PuppetTests : IDisposable
{
    private const int Blue = 0x3DA5F4;
    private const int Red = 0xF0553F;

    /// <summary>
    /// The same colour as Red with full alpha in front, because the colour map holds only RGB while
    /// a pixel read from the picture has alpha as well.
    /// </summary>
    private static readonly SKColor RedInk = new(0xFFF0553F);

    private readonly TestStage _test = new();
    private readonly string _file = Path.GetTempFileName();
    private readonly BundleFile _bundle;

    public PuppetTests()
    {
        var bundle = new BundleWriter();
        bundle.Add("square", Square());
        // White is not in the colour map, so it stays white and the centre pixel tells which of
        // the two drawings was used.
        bundle.Add("square" + PuppetModel.Fine, Square(SKColors.White));
        bundle.Add("nothing", Square(SKColors.Transparent));
        bundle.Save(_file);
        _bundle = BundleFile.Open(_file);
    }

    public void Dispose()
    {
        // Sprite work is finished before the bundle is closed, since the drawings come from it,
        // and the file can be deleted only after that.
        Sprites.Finish(null, TimeSpan.FromSeconds(10));
        _bundle.Dispose();
        File.Delete(_file);
        _test.Dispose();
    }

    [Fact]
    public void A_part_moves_with_what_it_hangs_on_and_wears_the_colours_of_its_figure()
    {
        var puppet = Show(Part("body", ""), Part("head", "body") with { Pivot = new(100, 0) });
        Assert.Equal(RedInk, Middle());

        // The turn of 90 carries the head from (100, 0) beside the body to (0, -100) below it, and
        // the move of the whole figure, addressed by an empty part name, adds 10 to the right.
        // That gives the 10 and -100 asserted below.
        Set(puppet, "body", "turn", new Vector4(90));
        Set(puppet, "", "move", new Vector4(10, 0, 0, 0));
        _test.Run();

        // The figure's own origin lies at (-300, 250) on the stage. Taking it away leaves only
        // what the turn and the move have done to the head.
        var (left, top) = (-StageSpace.ToWorld(new(300, 0)).X, StageSpace.ToWorld(new(0, 250)).Y);
        var head = puppet.PositionOf("head") - new Vector3(left, top, 0);
        Assert.Equal(10 / StageSpace.UnitsPerWorldUnit, head.X, 0.001f);
        Assert.Equal(-100 / StageSpace.UnitsPerWorldUnit, head.Y, 0.001f);
    }

    [Fact]
    public void Faces_and_effects_show_one_at_a_time()
    {
        var puppet = Show(Part("eye_shut", ""), Part("effect_breath", ""));
        Assert.Equal(SKColors.Black, Middle());

        // The value is an index into the names handed over, so 1 picks "shut" and with it the part
        // eye_shut. Until then neither part shows.
        puppet.FindValue("", "face", ["rest", "shut"])!.Value = new Vector4(1);
        Assert.Equal(RedInk, Middle());
        Assert.Null(puppet.FindValue("beard", "turn", []));
    }

    [Fact]
    public void A_hat_sits_in_its_size_where_the_figure_has_a_place_for_it_and_goes_along_with_the_head()
    {
        // The head's drawing is transparent, so only the hat can colour the centre. At a tenth of
        // its size the hat is 110 wide, too narrow to reach the centre from 100 units away. The
        // head's move of 100 brings it there.
        var puppet = Show(Part("head", "") with { Drawing = "nothing" }, Part("hat", "head") with { Pivot = new(200, 250), Scale = 0.1f });
        Assert.Equal(SKColors.Black, Middle());

        puppet.Hat = Sprite.FromRecording("hat", Square);
        Assert.Equal(SKColors.Black, Middle());
        Set(puppet, "head", "move", new Vector4(100, 0, 0, 0));
        _test.Run();
        // The hat keeps its blue: the figure's colour map applies to its parts, not to a hat put
        // on it.
        Assert.Equal(new SKColor(0xFF3DA5F4), Middle());
    }

    [Fact]
    public void A_figure_that_turns_round_changes_sides_at_once_and_is_never_seen_from_its_edge()
    {
        var puppet = Show(Part("tail", "") with { Pivot = new(500, 330) }, Part("nose", "") with { Pivot = new(100, 330) });
        var lengths = new List<float>();
        for (var step = 0; step <= 20; step++)
        {
            // Twenty-one steps lead from 1 over 0 to -1, one side to the other, with a frame after
            // each.
            Set(puppet, "", "side", new Vector4(1 - (step / 10f)));
            _test.Run();
            lengths.Add(StageSpace.ToStage(puppet.PositionOf("tail") - puppet.PositionOf("nose")).X);
        }

        // Tail and nose are 400 apart, and the sign of the distance tells the side. The size has
        // to stay between 300 and 440, which rules out a slow squeeze through zero, and the sign
        // may change just once.
        Assert.Equal((400, -400), (MathF.Round(lengths[0]), MathF.Round(lengths[^1])));
        Assert.All(lengths, length => Assert.InRange(MathF.Abs(length), 300, 440));
        Assert.Single(lengths.Zip(lengths.Skip(1)), pair => pair.First > 0 != pair.Second > 0);
    }

    [Fact]
    public void A_soft_part_comes_late_and_settles()
    {
        var puppet = Show(Part("tail", "") with { Softness = 1 }, Part("tip", "tail") with { Pivot = new(100, 0) });
        _test.Run(2);
        Set(puppet, "tail", "turn", new Vector4(20));
        _test.Run(2);
        var early = puppet.PositionOf("tip").Y;
        _test.Run(240);
        var settled = puppet.PositionOf("tip").Y;

        // The tip sits 100 from the tail's pivot, so a turn of 20 degrees lowers it by sin 20° ×
        // 100, about 34 units, from the figure's origin at height 250. Two frames after the change
        // it must still be clearly higher than that.
        Assert.Equal(MathF.Sin(20 * MathF.PI / 180) * 100 / StageSpace.UnitsPerWorldUnit, (250 / StageSpace.UnitsPerWorldUnit) - settled, 0.005f);
        Assert.True(early > settled + 0.05f);
    }

    [Fact]
    public void In_the_air_a_wing_takes_its_stance_unfolds_to_its_span_and_beats_through_its_shoulder_without_thinning_to_a_line()
    {
        const float drawn = 1007;
        // The stance turns the wing by -90, so the tip 100 to its right points up, and a span of
        // twice the drawn length doubles the distance to 200.
        var wing = Part("wing_open", "") with { Stance = new PuppetStance(Turn: -90, Span: 2 * drawn) };
        var puppet = Show(wing, Part("tip", "wing_open") with { Pivot = new(100, 0) });
        Set(puppet, "", "flight", Vector4.One);
        Set(puppet, "", "soar", Vector4.One);

        // The beat runs from 0, fully up, to 2, fully down. Just before and after the middle the
        // tip stands at 61 and -61: the height jumps over zero, where the wing would be a line.
        // The beat is set on "wing" though the part is called "wing_open".
        foreach (var (beat, height) in new[] { (0, 200), (0.99f, 61), (1.01f, -61), (2, -200) })
        {
            Set(puppet, "wing", "beat", new Vector4(beat));
            _test.Run();
            Assert.Equal(height, StageSpace.ToStage(puppet.PositionOf("tip") - puppet.PositionOf("wing_open")).Y, 1f);
        }
    }

    [Theory]
    [InlineData(2, true, true)]
    [InlineData(2, false, false)]
    [InlineData(1.2f, true, false)]
    public void A_wing_that_becomes_much_longer_has_finer_lines_while_it_is_open_where_the_figure_is_large(float longer, bool isLarge, bool isFine)
    {
        const float drawn = 1007;
        var puppet = Show(Part("wing", "") with { Stance = new PuppetStance(Span: longer * drawn) });
        puppet.HasFineWings = isLarge;
        // In rest the ordinary drawing is used even if HasFineWings is set. Only flight stretches
        // the wing to its span, and stretching by 1.2 is not enough for the fine one.
        Assert.Equal(RedInk, Middle());

        Set(puppet, "", "flight", Vector4.One);
        _test.Run();
        Assert.Equal(isFine ? SKColors.White : RedInk, Middle());
    }

    [Fact]
    public void A_bent_part_is_drawn_without_allocating_also_when_one_frame_asked_for_it_in_two_sizes()
    {
        var small = Show(Part("tail", ""));
        // Both puppets share one model, and the smaller is scaled to a fifth, so a single frame
        // needs the same drawing in two sizes.
        var large = new GameObject("large", small.Transform.Parent).AddComponent<Puppet>();
        (large.Model, small.Transform.LocalScale) = (small.Model, new Vector3(0.2f));
        Set(large, "tail", "bend", new Vector4(15));
        _test.Run();
        Assert.Equal(RedInk, Middle());

        using var pixels = new SKBitmap(576, 1024);
        using var canvas = new SKCanvas(pixels);
        var renderer = new StageRenderer();
        // The first drawing may still allocate what the renderer keeps, so only the second one is
        // measured.
        renderer.Draw(_test.Stage, canvas, 576, 1024);
        var before = GC.GetAllocatedBytesForCurrentThread();
        renderer.Draw(_test.Stage, canvas, 576, 1024);
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }

    /// <summary>
    /// A neutral part at the figure's origin; tests replace single properties using "with".
    /// </summary>
    private static PuppetPart Part(string name, string parent) => new(name, parent, Vector2.Zero, "square", 1, Vector2.Zero, 1, 0, 0);

    /// <summary>
    /// The part and the property must exist: FindValue gives null for an unknown part, and the
    /// access then throws.
    /// </summary>
    private static void Set(Puppet puppet, string part, string property, Vector4 value) => puppet.FindValue(part, property, [])!.Value = value;

    /// <summary>
    /// Puts the puppet on a canvas of its own and runs one frame, so that the parts have their
    /// places before the first check.
    /// </summary>
    private Puppet Show(params PuppetPart[] parts)
    {
        var root = new GameObject("canvas");
        root.AddComponent<Canvas>();
        var puppet = new GameObject("puppet", root.Transform).AddComponent<Puppet>();
        puppet.Model = new PuppetModel("test", new PuppetFigure(parts, new Dictionary<int, int> { [Blue] = Red }), _bundle.Read);
        _test.Run();
        return puppet;
    }

    /// <summary>What is seen in the middle of the stage, where the puppet stands.</summary>
    private SKColor Middle()
    {
        using var picture = _test.TakePicture();
        return picture.GetPixel(picture.Width / 2, picture.Height / 2);
    }

    /// <summary>A recording that is blue all over, with an odd number of bytes before its colour.</summary>
    private static byte[] Square() => Square(new SKColor(0xFF3DA5F4));

    private static byte[] Square(SKColor color)
    {
        // Large enough for an unscaled part at the figure's origin to cover the centre of the
        // stage.
        var frame = SKRect.Create(1100, 660);
        using var recorder = new SKPictureRecorder();
        using var paint = new SKPaint { Color = color };
        recorder.BeginRecording(frame).DrawRect(frame, paint);
        using var picture = recorder.EndRecording();
        return Recording.Write(new RecordingHeader(frame, frame, default), picture);
    }
}
