using Kelvar.Engine;

namespace Kelvar;

/// <summary>The fog of a scene, which is drawn as banks of cloud and haze. It gives them all one colour.</summary>
public sealed partial class FogController : Component
{
    [Authored] private bool _applyOnStart = true;
    [Authored] private Color _depthFogColor = Color.White;

    /// <summary>All pictures at and below these are fog.</summary>
    [Authored] private GameObject[] _banks = [];

    public Color FogColor
    {
        get => _depthFogColor;
        set
        {
            _depthFogColor = value;
            Apply();
        }
    }

    /// <summary>How thick a bank is stays its own matter.</summary>
    public void Apply()
    {
        foreach (var picture in _banks.SelectMany(static bank => bank.GetComponentsInChildren<Picture>(includeInactive: true)))
        {
            picture.Color = _depthFogColor.WithAlpha(picture.Color.A);
        }
    }

    protected override void OnEnabled()
    {
        if (_applyOnStart)
        {
            Apply();
        }
    }
}
