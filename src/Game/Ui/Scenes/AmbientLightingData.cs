using Kelvar.Engine;

namespace Kelvar;

/// <summary>A setting of the stage's light. A screen with a light of its own captures the one it finds and applies it again when it leaves.</summary>
public sealed partial class AmbientLightingData
{
    [Authored] public AmbientMode AmbientMode { get; set; }
    [Authored] public Color AmbientSkyColor { get; set; }
    [Authored] public Color AmbientEquatorColor { get; set; }
    [Authored] public Color AmbientGroundColor { get; set; }

    private static AmbientLight Light => Stage.Current.Ambient;

    public static AmbientLightingData Capture() => new()
    {
        AmbientMode = Light.Mode,
        AmbientSkyColor = Light.SkyColor,
        AmbientEquatorColor = Light.EquatorColor,
        AmbientGroundColor = Light.GroundColor,
    };

    public void Apply() => (Light.Mode, Light.SkyColor, Light.EquatorColor, Light.GroundColor) =
        (AmbientMode, AmbientSkyColor, AmbientEquatorColor, AmbientGroundColor);
}
