namespace Kelvar;

/// <summary>Names the template of an interstitial.</summary>
public sealed class InterstitialTemplateAssetReference
{
    public string? TemplateId { get; set; }
}
