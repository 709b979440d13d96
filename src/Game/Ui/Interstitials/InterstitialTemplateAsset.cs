using Kelvar.Engine;

namespace Kelvar;

/// <summary>One way to lay out an interstitial: the elements that are seen, and its picture in the carousel.</summary>
public sealed partial class InterstitialTemplateAsset
{
    [Authored]
    public string Id { get; set; } = "";

    [Authored]
    public Sprite ThumbnailSprite { get; set; }

    [Authored]
    public List<string> ActiveComponentBlocks { get; set; } = [];
}

/// <summary>All ways to lay out interstitials.</summary>
public sealed partial class InterstitialTemplates : Component
{
    /// <summary>Takes the place of a template that isn't known here.</summary>
    public const string FallbackInterstitial = "_FallbackTemplate";

    [Authored] private List<InterstitialTemplateAsset> _templates = [];

    public InterstitialTemplateAsset GetInterstitialTemplate(string? id) =>
        _templates.Find(template => template.Id == id) ?? _templates.First(static template => template.Id == FallbackInterstitial);
}
