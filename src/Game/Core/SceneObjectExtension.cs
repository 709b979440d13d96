using Kelvar.Engine;

namespace Kelvar;

/// <summary>Searches below an object, and what is done to several at once.</summary>
public static class SceneObjectExtension
{
    /// <summary>Each object looks among its own children before any of them looks further down.</summary>
    public static RectTransform? FindRecursive(this RectTransform? parent, string name)
    {
        var found = parent?.Find(name);
        for (var i = 0; found == null && i < parent?.Children.Count; i++)
        {
            found = parent.Children[i].FindRecursive(name);
        }

        return found;
    }

    public static void SetActiveAll(this GameObject[] objects, bool active)
    {
        foreach (var node in objects)
        {
            node.Active = active;
        }
    }
}
