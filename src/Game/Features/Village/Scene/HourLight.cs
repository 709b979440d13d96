using Kelvar.Engine;

namespace Kelvar;

/// <summary>How a part of the village looks by dusk and by night: the colours that its own are multiplied with. Shadows and outlines stay dark that way.</summary>
public sealed partial class HourLight : Component
{
    [Authored] private CanvasGroup _part;
    [Authored] private Color _dusk = Color.White;
    [Authored] private Color _night = Color.White;

    /// <summary>Shows the light between day, dusk and night, of which each has its share.</summary>
    public void Shine(float dusk, float night) =>
        _part.Light = Color.Lerp(Color.Lerp(Color.White, _dusk, dusk), _night, night);
}
