/*
 * Checks the layout of rows, columns and grids by building small templates, letting a frame run
 * and comparing sizes and centres. Show turns markup into live objects, CenterIn measures one of
 * them from the root, and Words plays a text whose height depends on its width. Words also counts
 * how often its width is asked for, which lets a test see whether layout is at rest. A test must
 * run a frame or force a rebuild before it reads a size.
 */
using System.Numerics;

namespace Kelvar.Engine.Tests;

public sealed class LayoutTests : IDisposable
{
    private readonly TestStage _test = new();

    public void Dispose() => _test.Dispose();

    /// <summary>
    /// Places are centres seen from the root, with y upwards. In the first case 5 + 30 + 10 + 50 +
    /// 5 gives 100 wide and 40 + 5 + 5 gives 50 high; b then starts at -50 + 45 and has its centre
    /// at 20. Ten letters in a column of 60 need 2 lines, so 40. The grid of 80 takes 3 cells (70
    /// with gaps, a fourth would need 95), so 4 patches make 2 rows, 45 high.
    /// </summary>
    [Theory]
    [InlineData("<row Spacing='10' Padding='5' id='all'><words id='a' Letters='3'/><patch id='b' size='50 40'/></row>", "all", 0, 0, 100, 50)]
    [InlineData("<row Spacing='10' Padding='5'><words id='a' Letters='3'/><patch id='b' size='50 40'/></row>", "b", 20, 0, 50, 40)]
    [InlineData("<row size='300 100'><patch size='50 50'/><object id='gap' flexible='1'/><patch id='b' size='50 50'/></row>", "b", 125, 0, 50, 50)]
    [InlineData("<row size='100 20'><words id='a' Letters='10'/><words id='b' Letters='10'/></row>", "b", 25, 0, 50, 20)]
    [InlineData("<column size='50 100' Stretch='true' Align='Bottom'><patch size='10 20'/><words id='b' Letters='1'/></column>", "b", 0, -40, 50, 20)]
    [InlineData("<column size='60 0'><words id='b' Letters='10'/></column>", "b", 0, 0, 60, 40)]
    [InlineData("<column id='all'><row><words Letters='2'/></row><row><words Letters='5'/><patch size='0 30' min='7 0'/></row></column>", "all", 0, 0, 57, 50)]
    [InlineData("<column><patch size='10 10' ignore-layout='true'/><patch id='b' size='10 10'/></column>", "b", 0, 0, 10, 10)]
    [InlineData("<column><patch size='10 10' active='false'/><patch id='b' size='10 10'/></column>", "b", 0, 0, 10, 10)]
    [InlineData("<grid CellSize='20' Spacing='5' size='80 0' id='all'><patch/><patch/><patch/><patch/></grid>", "all", 0, 0, 80, 45)]
    [InlineData("<grid CellSize='20' Columns='2' StartCorner='BottomRight'><patch/><patch/><patch id='b'/></grid>", "b", 10, 10, 20, 20)]
    [InlineData("<object size='200 100'><column fill='10'><row flexible='0 1' id='b' Stretch='true'><patch size='5 5'/></row></column></object>", "b", 0, 0, 5, 80)]
    public void Sizes_and_places_come_out_in_one_pass(string inside, string id, float x, float y, float width, float height)
    {
        var root = Show(inside);

        _test.Run();

        var found = root.Find(id)!;
        Assert.Equal(new Vector2(width, height), found.Size);
        Assert.Equal(new Vector2(x, y), CenterIn(root, found));
    }

    [Fact]
    public void What_moves_into_a_column_takes_the_column_s_width()
    {
        var root = Show("<object><words id='word' Letters='9'/><column id='all' size='40 0' Stretch='true'/></object>");
        var word = root.Find("word")!;

        // The word would be 90 wide by its letters; the stretching column holds it to 40.
        word.SetParent(root.Find("all"));
        _test.Run();

        Assert.Equal(40, word.Size.X);
    }

    [Fact]
    public void A_forced_rebuild_gives_final_sizes_on_the_next_line()
    {
        var root = Show("<column id='all'><row><words id='word' Letters='2'/></row></column>");
        _test.Run();

        root.Find("word")!.GetComponent<Words>()!.Letters = 9;
        root.Find("all")!.RebuildLayout();
        Assert.Equal(90, root.Find("all")!.Size.X);

        // A forced rebuild must work for a tree that is switched off, too: 4 letters make 40, with
        // no frame run.
        root.GameObject.Active = false;
        root.Find("word")!.GetComponent<Words>()!.Letters = 4;
        root.Find("all")!.RebuildLayout();
        Assert.Equal(40, root.Find("all")!.Size.X);
    }

    [Fact]
    public void Layout_follows_every_change_and_rests_without_one()
    {
        var root = Show("<row id='all'><patch id='a' size='10 10'/><patch id='b' size='10 10'/><words id='c' Letters='1'/></row>");
        _test.Run();
        var all = root.Find("all")!;
        var words = root.Find("c")!.GetComponent<Words>()!;

        // Three things of 10 make 30, and without this one 20 are left.
        root.Find("a")!.GameObject.Active = false;
        _test.Run();
        Assert.Equal(20, all.Size.X);

        root.Find("b")!.SizeDelta = new Vector2(50, 10);
        _test.Run();
        Assert.Equal(60, all.Size.X);

        root.Find("b")!.GameObject.Destroy();
        _test.Run();
        Assert.Equal(10, all.Size.X);

        // Read after the last change has settled, so a higher count later could only come from a
        // layout pass without cause.
        var asked = words.Asked;
        _test.Run(frames: 3);
        Assert.Equal(asked, words.Asked);
    }

    private static RectTransform Show(string inside)
    {
        Templates.Use(TemplateFiles.FromTexts(("Test", $"<template name='Test'>{inside}</template>")));
        return Templates.Get("Test").Instantiate().Transform;
    }

    private static Vector2 CenterIn(RectTransform root, RectTransform found)
    {
        // Goes from the object's own space through the world into the root's, so nesting does not
        // matter. Rounding keeps float noise out of the exact comparison.
        var center = root.InverseTransformPoint(found.TransformPoint(new Vector3(found.Rect.Center, 0)));
        return new Vector2(MathF.Round(center.X, 2), MathF.Round(center.Y, 2));
    }
}

/// <summary>A stand-in for text: each letter is 10 wide, lines are 20 high and wrap.</summary>
[Element("words")]
public sealed partial class Words : Graphic, ILayoutElement
{
    [Authored]
    public int Letters
    {
        get;
        set
        {
            // Stored before the call, so that whoever measures in answer to it sees the new
            // number.
            field = value;
            OnContentResized();
        }
    }

    public int Asked { get; private set; }

    /// <summary>
    /// Reading it has a side effect: it moves the counter that the test of resting layout compares.
    /// </summary>
    public float PreferredWidth
    {
        get
        {
            Asked++;
            return Letters * 10;
        }
    }

    /// <summary>
    /// Needs the final width, above zero, so layout has to settle widths before heights: 100 / 60
    /// is 1.67, rounded up to 2 lines, 40 high.
    /// </summary>
    public float PreferredHeight => MathF.Ceiling(Letters * 10 / Transform.Size.X) * 20;

    public override void Draw(Painter painter)
    {
    }
}
