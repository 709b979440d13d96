using Hook = Kelvar.Engine.Component.Hook;

namespace Kelvar.Engine;

/// <summary>
/// What is destroyed leaves the tree at once; the last hooks run at the end of the frame, each parent's before its children die,
/// so that it may still move them elsewhere.
/// </summary>
internal sealed class Destruction
{
    private readonly List<EngineObject> _doomed = [];

    public static void Begin(GameObject root)
    {
        if (!root.Destroyed)
        {
            root.Destroyed = true;
            root.Transform.Unlink();
            Stage.Current.Destruction._doomed.Add(root);
        }
    }

    public static void Begin(Component component)
    {
        if (component is Transform)
        {
            throw new InvalidOperationException($"{component} cannot be removed: every object has a place.");
        }

        if (!component.Removed)
        {
            component.Removed = true;
            component.GameObject.Components.Remove(component);
            Stage.Current.Destruction._doomed.Add(component);
        }
    }

    /// <summary>Ends everything doomed so far, and what the last hooks doom on the way.</summary>
    public void Finish()
    {
        for (var i = 0; i < _doomed.Count; i++)
        {
            if (_doomed[i] is GameObject root)
            {
                Finish(root);
            }
            else
            {
                Finish((Component)_doomed[i]);
            }
        }

        _doomed.Clear();
    }

    private static void Finish(GameObject node)
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            Activation.Disable(node.Components[i]);
        }

        Stage.Current.Routines.StopAll(node);
        node.ActiveInHierarchy = false;
        for (var i = 0; i < node.Components.Count; i++)
        {
            SayGoodbye(node.Components[i]);
        }

        while (node.Transform.Children is { Count: > 0 } children)
        {
            var child = children[0].GameObject;
            child.Destroyed = true;
            children.RemoveAt(0);
            Finish(child);
        }

        node.Finished = true;
    }

    private static void Finish(Component component)
    {
        Activation.Disable(component);
        SayGoodbye(component);
    }

    private static void SayGoodbye(Component component)
    {
        if (component.Created)
        {
            Hook.Run(component, Hook.Destroyed);
        }
    }
}
