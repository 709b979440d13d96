namespace Kelvar.Engine;

/// <summary>A template file as a tree of objects that never stands on the stage. Copies are made of it, and its identity is the key of their pools.</summary>
internal sealed class Template(GameObject root, IReadOnlyDictionary<string, GameObject> ids)
{
    public GameObject Root { get; } = root;

    public IReadOnlyDictionary<string, GameObject> Ids { get; } = ids;

    /// <summary>False while its own objects are still being put together.</summary>
    public bool IsBuilt { get; set; }
}
