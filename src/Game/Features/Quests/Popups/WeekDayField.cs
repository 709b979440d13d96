/*
 * Draws one day of the calendar: the picture of a scale, the short name of the day, and a lit or
 * plain look. Show sets the content and SetLit only the look, so either can be called without the
 * other.
 */
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>One leaf of the calendar of scales.</summary>
public sealed partial class WeekDayField : Component
{
    private const int DaySize = 36;
    private const int LitDaySize = 50;

    [Authored] private Picture _scaleImage;
    [Authored] private GameObject _scaleShineImage;
    [Authored] private Label _dayText;
    [Authored] private Color _defaultDayColor;
    [Authored] private Color _defaultScaleColor;

    [Authored]
    public DayOfWeek DayOfWeek { get; set; }

    public void Show(Sprite scale) => (_scaleImage.Art, _dayText.Text) = (scale, GetDayText(DayOfWeek));

    public void SetLit(bool isLit)
    {
        (_scaleShineImage.Active, _dayText.FontSize) = (isLit, isLit ? LitDaySize : DaySize);
        (_dayText.Color, _scaleImage.Color) = isLit ? (Color.White, Color.White) : (_defaultDayColor, _defaultScaleColor);
    }

    /// <summary>
    /// The key takes the first three letters of the enum's name, so Monday asks for
    /// global_quests_rewards_calendar_mon.
    /// </summary>
    public static string GetDayText(DayOfWeek day) => Localization.Get($"global_quests_rewards_calendar_{day.ToString()[..3]}".ToLowerInvariant());
}
