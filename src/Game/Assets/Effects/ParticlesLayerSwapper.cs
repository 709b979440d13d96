using Kelvar.Engine;

namespace Kelvar;

/// <summary>Lifts the particles of an offer's art over the screen or the popup that shows it.</summary>
public sealed partial class ParticlesLayerSwapper : Component
{
    /// <summary>Cuts off the particles below it, as long as their order lies within its range.</summary>
    [Authored] private Mask? _mask;

    [Authored] private List<Particles> _particles = [];
    [Authored] private int _defaultLayer = 34;
    [Authored] private int _upsellLayer = 134;
    [Authored] private int _maskLayerRange = 35;
    [Authored] private int _maskDefaultBackLayer = 13;
    [Authored] private int _maskUpsellBackLayer = 113;

    public void UpdateLayers(ArtTemplateContext context)
    {
        var (layer, order, maskBack) = context == ArtTemplateContext.Upsell
            ? (SortingLayer.Popups, _upsellLayer, _maskUpsellBackLayer)
            : (SortingLayer.Default, _defaultLayer, _maskDefaultBackLayer);
        var mask = order > maskBack && order <= maskBack + _maskLayerRange ? _mask : null;
        foreach (var particles in _particles)
        {
            // A canvas of their own would take the particles out of the mask, so the mask is lifted with them in it.
            var lifted = mask is not null && particles.Transform.IsChildOf(mask.Transform) ? mask.GameObject : particles.GameObject;
            particles.GetComponent<Canvas>()?.Enabled = false;
            var canvas = lifted.GetOrAddComponent<Canvas>();
            canvas.Enabled = true;
            canvas.SortingLayer = layer;
            canvas.SortingOrder = order;
        }
    }
}
