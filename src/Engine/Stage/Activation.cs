/*
 * Carries a change of a flag, a parent or a component's switch through to the hooks. For an
 * object, Mark first sets the new state on the whole affected subtree and collects its components,
 * then Wake or Sleep runs their hooks, so a hook already sees the final state of the tree. For a
 * component, only its own hooks are considered. Created, Running and Removed decide at each turn
 * whether a hook is still due.
 */
using Hook = Kelvar.Engine.Component.Hook;

namespace Kelvar.Engine;

/// <summary>
/// Runs the created, enabled and disabled hooks when a flag or a parent changes. Hooks may change flags and parents again:
/// each one runs only if it still applies when its turn comes.
/// </summary>
internal static class Activation
{
    /// <summary>
    /// Hooks may call Refresh again while a list is being walked, so each nested call takes a list
    /// of its own and gives it back emptied.
    /// </summary>
    private static readonly Stack<List<Component>> Spare = new();

    /// <summary>An object's own flag or its parent has changed.</summary>
    public static void Refresh(GameObject root)
    {
        var parent = root.Transform.Parent;
        // An object without a parent is shown only if it is the root of something.
        var shown = root.Active && (parent is null ? root.RootOf is not null : parent.GameObject.ActiveInHierarchy);
        if (shown == root.ActiveInHierarchy)
        {
            return;
        }

        var affected = Spare.TryPop(out var spare) ? spare : [];
        Mark(root, shown, affected);
        if (shown)
        {
            root.Transform.MarkSize();
            Wake(affected);
        }
        else
        {
            parent?.MarkContent();
            Sleep(affected);
        }

        affected.Clear();
        Spare.Push(affected);
    }

    /// <summary>A component was added, or its own switch has changed.</summary>
    public static void Refresh(Component component)
    {
        // Must come before the check, because Enable skips what is not created, and the Created
        // hook may itself switch the component off.
        Create(component);
        if (component.IsActiveAndEnabled)
        {
            Enable(component);
        }
        else
        {
            Disable(component);
        }
    }

    public static void Disable(Component component)
    {
        if (component.Running)
        {
            // Changed before the hook runs, so a hook that leads back here does not run Disabled
            // twice.
            component.Running = false;
            Stage.Current.Leave(component);
            Hook.Run(component, Hook.Disabled);
        }
    }

    private static void Mark(GameObject node, bool shown, List<Component> affected)
    {
        node.ActiveInHierarchy = shown;
        affected.AddRange(node.Components);
        var children = node.Transform.Children;
        for (var i = 0; i < children.Count; i++)
        {
            // A child switched off by itself is hidden either way, so its branch stays as it is.
            if (children[i].GameObject.Active)
            {
                Mark(children[i].GameObject, shown, affected);
            }
        }
    }

    private static void Wake(List<Component> affected)
    {
        foreach (var component in affected)
        {
            Create(component);
        }

        // A second pass, so that an Enabled hook finds the other components of the subtree
        // created.
        foreach (var component in affected)
        {
            Enable(component);
        }
    }

    private static void Sleep(List<Component> affected)
    {
        foreach (var component in affected)
        {
            // An earlier hook may have shown the object again; what is active then keeps running.
            if (!component.IsActiveAndEnabled)
            {
                Disable(component);
            }
        }

        foreach (var component in affected)
        {
            // The transform stands for its object here. Coming after the Disabled hooks, this also
            // ends routines they started.
            if (component is Transform && !component.GameObject.ActiveInHierarchy)
            {
                Stage.Current.Routines.StopAll(component.GameObject);
            }
        }
    }

    private static void Create(Component component)
    {
        if (!component.Created && component.GameObject.ActiveInHierarchy && !component.Removed)
        {
            component.Created = true;
            Hook.Run(component, Hook.Created);
        }
    }

    private static void Enable(Component component)
    {
        if (!component.Running && component.Created && component.IsActiveAndEnabled && !component.Removed)
        {
            component.Running = true;
            Stage.Current.Enter(component);
            Hook.Run(component, Hook.Enabled);
        }
    }
}
