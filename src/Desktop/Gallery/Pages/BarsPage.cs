/*
 * Lays out one card for each kind of bar and fills the bars with fixed values. Most of them stay
 * at rest; those in the last card get a BarMotion, which changes their value every 1.2 seconds,
 * each with another easing so that the four can be compared.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Every kind of bar at rest, and gliding from one value to the next.</summary>
internal sealed class BarsPage : GalleryPage
{
    private static readonly float[] Values = [100, 64, 40, 12];
    private static readonly float[] Energies = [5, 3.6f, 0.9f];

    public override string Name => "bars";

    public override string Title => "Bars";

    /// <summary>
    /// The moving bars jump in their first frame and again 1.2 seconds later, so the picture is
    /// taken about a quarter of a second after the second jump, while the change is still to be
    /// seen.
    /// </summary>
    public override float PictureAfter => 1.45f;

    public override void Build(Sheet sheet)
    {
        sheet.Root.GameObject.AddComponent<Popups>();
        sheet.Card("Straight, in sections of 25", 32, 190, 1088, 290);
        sheet.Card("Round: in sections, whole, a part of the ring", 32, 500, 1088, 510);
        sheet.Card("Energy", 32, 1030, 1088, 200);
        sheet.Card("With a text", 32, 1250, 1088, 200);
        sheet.Card("Losing and gaining", 32, 1470, 1088, 530);
        for (var i = 0; i < Values.Length; i++)
        {
            // The straight bars stand in two columns and the rings in one row: the third value,
            // 40, is at 316, 412 and at 706, 680.
            sheet.Use<FlatSlider>("FlatBar", 316 + (i % 2 * 520), 320 + (i / 2 * 92)).SetValue(Values[i], 100);
            sheet.Use<StaminaSlider>("RingBar", 190 + (i * 258), 680).SetValue(Values[i], 100);
        }

        for (var i = 0; i < 2; i++)
        {
            // Only every other value is shown here, 100 and 40, to leave room for the arcs beside
            // them.
            sheet.Use<RadialSlider>("RoundBar", 190 + (i * 258), 886).SetValue(Values[i * 2], 100);
            var arc = sheet.Use<Picture>("ArcBar", 706 + (i * 258), 886);
            arc.GetComponentInChildren<SlicedRadialSlider>()!.SetValue(Values[i * 2], 100);
            arc.GetComponentInChildren<Label>()!.Text = $"{Values[i * 2]}";
        }

        for (var i = 0; i < Energies.Length; i++)
        {
            var bar = sheet.Use<EnergySlider>("EnergyBar", 240 + (i * 346), 1160);
            // Only the width is changed, so that three bars fit side by side at a distance of 346.
            bar.Transform.SizeDelta = bar.Transform.SizeDelta with { X = 288 };
            bar.SetValue(Energies[i], 5);
        }

        Say(sheet.Use<TextSlicedSlider>("TextBar", 316, 1380), 0.35f, "3 of 9 eggs");
        Say(sheet.Use<TextSlicedSlider>("TextBar", 836, 1380), 1, "All done");
        AddMotion(sheet);
    }

    private static void Say(TextSlicedSlider bar, float value, string text)
    {
        bar.SetValue(value, 1);
        bar.SetText(text);
    }

    private static void AddMotion(Sheet sheet)
    {
        EasingType[] eases = [EasingType.QuadEaseOut, EasingType.BackEaseOut, EasingType.BounceEaseOut, EasingType.Linear];
        for (var i = 0; i < eases.Length; i++)
        {
            sheet.Line(eases[i].ToString(), "text", 76, 1610 + (i * 100));
            var bar = sheet.Use<FlatSlider>("FlatBar", 836, 1610 + (i * 100));
            bar.GameObject.AddComponent<BarMotion>().Ease = eases[i];
        }
    }
}

/// <summary>Hurts and heals a bar again and again: the bar jumps and what lies behind it follows.</summary>
internal sealed class BarMotion : Component
{
    private static readonly float[] Steps = [100, 70, 30, 55, 8, 100];

    private float _next;
    private int _step;

    public EasingType Ease { get; set; }

    protected override void OnFrame()
    {
        _next -= FrameTime.DeltaTime;
        if (_next > 0)
        {
            return;
        }

        // Set and not added, so a long frame delays the next jump instead of causing several in a
        // row.
        _next = 1.2f;
        var bar = GetComponent<CustomSlider>()!;
        // The left side is read before the step is raised: step 0 goes from 100 to 70, step 4 from
        // 8 to 100. Step 5 goes from the last 100 to the first one, a beat in which nothing moves.
        var (from, to) = (Steps[_step % Steps.Length], Steps[++_step % Steps.Length]);
        bar.SetValue(to, 100);
        bar.TriggerTween(from, to, Ease, 0.3f, 1);
    }
}
