using Kelvar.Engine;

namespace Kelvar;

/// <summary>Templates that code asks for by a name of its own, such as the picture beside a new feature.</summary>
public sealed partial class TemplateAsset : Component
{
    [Authored] private List<TemplatePair> _templates = [];

    private readonly Dictionary<string, SceneObjectBundledRef?> _cache = [];

    /// <summary>The first template of that name, or none.</summary>
    public SceneObjectBundledRef? GetTemplate(string id)
    {
        if (!_cache.TryGetValue(id, out var template))
        {
            _cache[id] = template = _templates.Find(pair => pair.TemplateId == id)?.Template;
        }

        return template;
    }

    /// <summary>A copy of that template below the anchor. None for an unknown name, or while its bundle has yet to come.</summary>
    public GameObject? CreateInstance(string id, Transform anchor) => GetTemplate(id)?.LoadSync()?.Instantiate(anchor);

    public sealed partial class TemplatePair
    {
        [Authored]
        public string TemplateId { get; set; } = "";

        [Authored]
        public SceneObjectBundledRef Template { get; set; } = new();
    }
}
