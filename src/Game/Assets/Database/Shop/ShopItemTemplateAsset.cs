using Kelvar.Engine;

namespace Kelvar;

/// <summary>The art of offers that is more than a picture.</summary>
public sealed partial class ShopItemTemplateAsset : Component
{
    [Authored] private List<ResourceTemplateInfo> _resourceTemplatesInfo = [];

    public ResourceTemplateInfo? GetResourceTemplateInfo(string? id) =>
        string.IsNullOrEmpty(id) ? null : _resourceTemplatesInfo.Find(info => info.ResourceId == id);

    /// <summary>The template for the art that an offer names.</summary>
    public sealed partial class ResourceTemplateInfo
    {
        [Authored]
        public string ResourceId { get; set; } = "";

        [Authored]
        public SceneObjectBundledRef Template { get; set; } = new();

        [Authored]
        public string SubVariant { get; set; } = "";
    }
}
