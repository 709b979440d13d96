/*
 * Shows countdowns of four lengths, then four special states, then a header panel and the colour
 * wheel button. Add places each timer with its caption, and the caller decides how it runs:
 * counting down, standing still, starting over or handing its end to a callback.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Countdowns of every length and state, and the small pieces that stand at the head of a screen.</summary>
internal sealed class TimersPage : GalleryPage
{
    /// <summary>
    /// In order: 2 days 4 hours 20 minutes, 5 hours 12 minutes 30 seconds, 1 minute 42 seconds, and
    /// 42 seconds.
    /// </summary>
    private static readonly (string Caption, double Seconds)[] Lengths = [("days", 188_400), ("hours", 18_750), ("minutes", 102), ("seconds", 42)];

    public override string Name => "timers";

    public override string Title => "Timers";

    /// <summary>
    /// Longer than the half second of the "over" timer below, so that the picture shows it after
    /// its end.
    /// </summary>
    public override float PictureAfter => 1.2f;

    public override void Build(Sheet sheet)
    {
        sheet.Root.GameObject.AddComponent<Popups>();
        sheet.Card("Counting down", 32, 190, 1088, 270);
        for (var i = 0; i < Lengths.Length; i++)
        {
            Add(sheet, Lengths[i].Caption, 180 + (i * 266), 325, 232).SetTime(Lengths[i].Seconds, TimerComponent.JustGo);
        }

        sheet.Card("Other states", 32, 480, 1088, 440);
        Add(sheet, "with a text", 330, 615, 440).SetTime(5_100, TimerComponent.JustGo, "Ends in {0}");
        Add(sheet, "standing still", 830, 615, 440).ShowTime(90);
        GoRound(Add(sheet, "set anew at its end", 330, 785, 440));
        var over = Add(sheet, "over: its owner has the word", 830, 785, 440);
        // The end callback switches the timer's object on and writes the text itself. The label is
        // searched for among inactive objects too, because the object may be switched off at that
        // moment.
        over.SetTime(0.5, () => (over.GameObject.Active, over.GetComponentInChildren<Label>(includeInactive: true)!.Text) = (true, "Ready!"));

        sheet.Card("Head of a building's screen", 32, 940, 1088, 290);
        var header = sheet.Use<HeaderPanel>("HeaderPanel", 576, 1120);
        (header.ViewHeader, header.IslandLevel) = ("Fishery", 7);

        sheet.Card("Opens the colour wheel", 32, 1250, 1088, 290);
        sheet.Use<ColorWheelButton>("ColorWheelButton", 576, 1425);
    }

    /// <summary>
    /// The callback calls this method again, so the ten seconds start over each time they run out.
    /// </summary>
    private static void GoRound(TimerComponent timer) => timer.SetTime(10, () => GoRound(timer));

    private static TimerComponent Add(Sheet sheet, string caption, float x, float y, float width)
    {
        var timer = sheet.Use<TimerComponent>("Countdown", x, y);
        // Only the width changes; the height stays as the template has it.
        timer.Transform.SizeDelta = timer.Transform.SizeDelta with { X = width };
        sheet.Label(caption, "text", x, y + 72);
        return timer;
    }
}
