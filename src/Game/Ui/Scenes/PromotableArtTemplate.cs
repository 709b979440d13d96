using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Art with decorations that are seen only while it is promoted.</summary>
public sealed partial class PromotableArtTemplate : GenericArtTemplate, ISelfValidating
{
    [Authored] private ConditionalSceneObjectActivator _promoActivator;
    [Authored] private ParticlesLayerSwapper? _layerSwapper;

    public override void SetupTemplate(ArtTemplateData contextualData)
    {
        _promoActivator.SetAllActive(contextualData.Variant == ArtTemplateVariant.Promo);
        _layerSwapper?.UpdateLayers(contextualData.Context);
    }

    public bool IsValid(string? fallbackName) => SelfValidate();

    /// <summary>Whether it has decorations, and all of them were hidden at first.</summary>
    public bool SelfValidate() => _promoActivator.SelfValidate();
}
