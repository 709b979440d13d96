namespace Kelvar.Engine;

/// <summary>A group of root objects that comes and goes as a whole.</summary>
public sealed class Scene(string name)
{
    private readonly List<GameObject> _roots = [];

    public string Name { get; } = name;

    public IReadOnlyList<GameObject> Roots => _roots;

    internal void Add(GameObject root)
    {
        root.RootOf = this;
        _roots.Add(root);
        Activation.Refresh(root);
    }

    internal void Remove(GameObject root)
    {
        root.RootOf = null;
        _roots.Remove(root);
    }
}
