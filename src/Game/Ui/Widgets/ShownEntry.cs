using Kelvar.Engine;

namespace Kelvar;

/// <summary>Stands on a view that a long list fills with one entry after another, and names the one that it shows now.</summary>
public sealed partial class ShownEntry : Component
{
    private object? _entry;

    /// <summary>None for what belongs to no such view.</summary>
    public static object? Of(GameObject part) => part.GetComponentInParent<ShownEntry>()?._entry;

    public static void Set(Component view, object? entry) => view.GameObject.GetOrAddComponent<ShownEntry>()._entry = entry;
}
