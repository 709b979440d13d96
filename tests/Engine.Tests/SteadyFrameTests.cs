/*
 * Makes sure that a screen in steady use leaves nothing for the garbage collector. A long virtual
 * list and a slider that keeps moving are built from templates and drawn in each frame. After some
 * frames of warming up, thirty more are run, and the bytes allocated on this thread must not
 * change.
 */
using System.Collections;
using System.Numerics;
using SkiaSharp;

namespace Kelvar.Engine.Tests;

public sealed class SteadyFrameTests : IDisposable
{
    private readonly TestStage _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void Frames_in_which_nothing_new_happens_allocate_nothing()
    {
        Templates.Use(TemplateFiles.FromTexts(("Screen", """
            <template name='Screen' size='1152 2048'>
              <scroll id='list' fill='0 200'><column id='rows' anchor='top'/></scroll>
              <slider id='bar' anchor='top' size='600 40' Fill='#fill'><picture id='fill' fill='0' IsBlock='true' color='#33AA33'/></slider>
            </template>
            """),
            ("Row", """
            <template name='Row' size='1000 160'>
              <button fill='0' IsBlock='true'><label text='A dragon with a name' anchor='left' at='40 0'/></button>
              <row anchor='right' at='-20 0' Spacing='10'><picture IsBlock='true' size='80 80'/><label text='12'/></row>
            </template>
            """)));
        _test.Open("Screen");
        var scroll = _test.Find<ScrollView>("list");
        using var list = new VirtualCanvas(scroll.Content, scroll.Transform);
        list.SetElementSize(new Vector2(1000, 160));
        list.OnIndexVisibilityChanged += ShowRow;
        // The count comes after ShowRow is attached, so that the first rows to become visible are
        // reported to it and get their content.
        list.SetCount(1000);
        // The moving slider makes the frames real work; a screen at rest would prove little.
        scroll.StartRoutine(Endless(_test.Find<Slider>("bar")));
        using var surface = SKSurface.Create(new SKImageInfo(288, 512));
        var renderer = new StageRenderer();
        _test.Stage.Drawing += () => renderer.Draw(_test.Stage, surface.Canvas, 288, 512);
        // Rows, text and buffers that are made once come into being here, before the measurement
        // begins.
        _test.Run(frames: 30);

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 30; i++)
        {
            _test.Stage.RunFrame();
        }

        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private static void ShowRow(int index, VirtualCanvas.VirtualElement element)
    {
        // Called for both appearing and disappearing. The copy is destroyed on leaving, or an
        // element shown again would hold two.
        if (element.CurrentlyVisible)
        {
            Templates.Get("Row").Instantiate(element.Transform);
        }
        else
        {
            element.Transform.DestroyChildren();
        }
    }

    private static IEnumerator Endless(Slider bar)
    {
        while (true)
        {
            // Rises by 0.01 a frame and starts again at 0 once past 0.9, so the bar does not come
            // to rest at its end. The iterator itself is allocated only once, when the routine
            // starts.
            bar.SetSilently(bar.Value > 0.9f ? 0 : bar.Value + 0.01f);
            yield return null;
        }
    }
}
