using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Every kind of bar at rest, and gliding from one value to the next.</summary>
internal sealed class BarsPage : GalleryPage
{
    private static readonly float[] Values = [100, 64, 40, 12];

    public override string Name => "bars";

    public override string Title => "Bars";

    public override float PictureAfter => 1.45f;

    public override void Build(Sheet sheet)
    {
        sheet.Root.GameObject.AddComponent<Popups>();
        sheet.Card("Straight, in sections of 25", 32, 190, 1088, 330);
        sheet.Card("Round", 32, 550, 1088, 310);
        sheet.Card("Energy", 32, 890, 1088, 200);
        sheet.Card("With a text", 32, 1120, 1088, 200);
        sheet.Card("Losing and gaining", 32, 1350, 1088, 560);
        for (var i = 0; i < Values.Length; i++)
        {
            sheet.Use<FlatSlider>("FlatBar", 310 + (i % 2 * 530), 320 + (i / 2 * 100)).SetValue(Values[i], 100);
            sheet.Use<StaminaSlider>("RingBar", 190 + (i * 258), 730).SetValue(Values[i], 100);
        }

        sheet.Use<EnergySlider>("EnergyBar", 260, 1020).SetValue(2.6f, 5);
        sheet.Use<EnergySlider>("EnergyBar", 610, 1020).SetValue(5, 5);
        sheet.Use<EnergySlider>("EnergyBar", 950, 1020).SetValue(0.4f, 5);
        Say(sheet.Use<TextSlicedSlider>("TextBar", 310, 1250), 0.35f, "3 of 9 eggs");
        Say(sheet.Use<TextSlicedSlider>("TextBar", 840, 1250), 1, "All done");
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
            sheet.Line(eases[i].ToString(), "text", 80, 1470 + (i * 100));
            var bar = sheet.Use<FlatSlider>("FlatBar", 780, 1470 + (i * 100));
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

        _next = 1.2f;
        var bar = GetComponent<CustomSlider>()!;
        var (from, to) = (Steps[_step % Steps.Length], Steps[++_step % Steps.Length]);
        bar.SetValue(to, 100);
        bar.TriggerTween(from, to, Ease, 0.3f, 1);
    }
}
