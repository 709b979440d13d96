namespace Kelvar;

/// <summary>What the art of an offer is told when it is set up.</summary>
public readonly record struct ArtTemplateData(ArtTemplateVariant Variant, ArtTemplateContext Context);

/// <summary>Whether the offer is a promotion.</summary>
public enum ArtTemplateVariant
{
    Normal = 0,
    Promo = 1,
}
