namespace Kelvar.Engine;

/// <summary>Names and numbers of the groups by which a camera chooses what it shows.</summary>
public static class RenderLayers
{
    private static readonly List<string> Names = ["Default", "UI", "Characters"];

    /// <summary>The number of a layer. A new name gets the next free one of 32.</summary>
    public static int Of(string name)
    {
        if (Names.IndexOf(name) is var known and >= 0)
        {
            return known;
        }

        if (Names.Count == 32)
        {
            throw new InvalidOperationException($"There is no room for the render layer \"{name}\": all 32 are taken.");
        }

        Names.Add(name);
        return Names.Count - 1;
    }

    /// <summary>Puts an object and everything below it on a layer.</summary>
    public static void Set(GameObject root, int layer)
    {
        root.Layer = layer;
        foreach (var child in root.Transform.Children)
        {
            Set(child.GameObject, layer);
        }
    }
}
