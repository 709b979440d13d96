using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lays day, dusk or night over the village, its halls and the lands around it, after the player's own clock.</summary>
public sealed partial class VillageLight : Component
{
    private const double FadeHours = 1 / 60.0;

    /// <summary>When each light begins, in hours of the day.</summary>
    private static readonly (double Hour, Light Light)[] Day = [(0, Light.Night), (5.5, Light.Dusk), (7, Light.Day), (18.5, Light.Dusk), (20.5, Light.Night)];

    [Authored] private Picture? _day;
    [Authored] private Picture? _dusk;

    /// <summary>The night's sky, which lies on that of the day. A hall has it in its windows.</summary>
    [Authored] private Picture? _sky;

    /// <summary>One sheet for each terrace, so that the glow moves with its lamps.</summary>
    [Authored] private Picture[] _lamps = [];

    /// <summary>The light of many small lamps together.</summary>
    [Authored] private CanvasGroup? _windows;

    private (float Dusk, float Night) _shown;

    private enum Light
    {
        Day,
        Dusk,
        Night,
    }

    /// <summary>Stops the clock at an hour of the day.</summary>
    [Authored]
    public float? Hour { get; set; }

    /// <summary>Where it isn't always dusk or night, it is as late as it is for the player.</summary>
    public void Follow(BattleModel.DifficultyGraphicSetting place)
    {
        Hour = place switch
        {
            BattleModel.DifficultyGraphicSetting.Dusk => 20,
            BattleModel.DifficultyGraphicSetting.Night => 0,
            _ => null,
        };
        Shine();
    }

    /// <summary>What comes into sight by night must not be seen by day first.</summary>
    protected override void OnEnabled() => Shine();

    protected override void OnFrame() => Shine();

    private void Shine()
    {
        var hour = Hour ?? FrameTime.Provider.GetLocalNow().TimeOfDay.TotalHours;
        var now = Array.FindLastIndex(Day, phase => phase.Hour <= hour);
        var before = Day[Math.Max(now - 1, 0)].Light;
        var share = now == 0 ? 1 : (float)Math.Clamp((hour - Day[now].Hour) / FadeHours, 0, 1);
        Show(_day, Weight(Light.Day));
        Show(_dusk, Weight(Light.Dusk));
        Show(_sky, Weight(Light.Night));
        Shine(Weight(Light.Dusk), Weight(Light.Night));
        var burning = (0.75f * Weight(Light.Dusk)) + Weight(Light.Night);
        _windows?.GameObject.Active = burning > 0;
        _windows?.Alpha = burning;
        foreach (var lamps in _lamps)
        {
            Show(lamps, burning);
        }

        float Weight(Light light) => (Day[now].Light == light ? share : 0) + (before == light ? 1 - share : 0);
    }

    /// <summary>Everything beside this light, and below that, may have an own way to take it.</summary>
    private void Shine(float dusk, float night)
    {
        if (_shown == (dusk, night))
        {
            return;
        }

        _shown = (dusk, night);
        foreach (var part in Transform.Parent!.GameObject.GetComponentsInChildren<HourLight>(includeInactive: true))
        {
            part.Shine(dusk, night);
        }
    }

    private static void Show(Picture? picture, float opacity)
    {
        if (picture == null)
        {
            return;
        }

        picture.GameObject.Active = opacity > 0;
        picture.Color = picture.Color.WithAlpha(opacity);
    }
}
