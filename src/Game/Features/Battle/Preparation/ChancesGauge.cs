using Kelvar.Battle;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>
/// How a battle is likely to go: a word, over a bar that is as long as the share of trial battles that the team has won.
/// </summary>
public sealed partial class ChancesGauge : Component
{
    /// <summary>Shares a second. The bar glides, so that he who exchanges a dragon sees what it was worth.</summary>
    private const float Pace = 1.6f;

    [Authored] private Label _text;
    [Authored] private Picture _level;
    [Authored] private Sprite _hard;
    [Authored] private Sprite _even;
    [Authored] private Sprite _good;

    /// <summary>The share that the bar shows, or is on its way to.</summary>
    internal float Level { get; private set; }

    /// <param name="text">Tells the same in words.</param>
    internal void Show(Odds odds, string text)
    {
        // Of so short a bar the colour is hardly seen.
        _text.Text = Chances.IsLostCause(odds.Victories) ? $"{Chances.Hard.Style}{text}" : text;
        Level = (float)odds.Victories;
        _level.Art = Chances.Judge(odds) switch
        {
            Chances.Good => _good,
            Chances.Hard => _hard,
            _ => _even,
        };
    }

    /// <summary>Where the battle is about something else than a victory.</summary>
    internal void Show(string text) => (_text.Text, Level) = (text, 0);

    /// <summary>What stood there before was of another battle.</summary>
    protected override void OnEnabled() => _level.FillAmount = Level;

    protected override void OnFrame()
    {
        var step = Pace * FrameTime.DeltaTime;
        _level.FillAmount += Math.Clamp(Level - _level.FillAmount, -step, step);
    }
}
