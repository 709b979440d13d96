namespace Kelvar.Engine;

/// <summary>Finds and calls the components that handle an event of the pointer.</summary>
internal static class Handlers
{
    /// <summary>The nearest object, from the given one upward, with an active component that handles the event.</summary>
    public static GameObject? Find<T>(GameObject? from) where T : class
    {
        for (Transform? node = from?.Transform; node is not null; node = node.Parent)
        {
            foreach (var component in node.GameObject.Components)
            {
                if (component is T && component.Running)
                {
                    return node.GameObject;
                }
            }
        }

        return null;
    }

    /// <summary>Asks one component after the other, from the given object upward, until one has a use for the event.</summary>
    public static bool Offer<T>(GameObject? from, Func<T, bool> takes) where T : class
    {
        for (Transform? node = from?.Transform; node is not null; node = node.Parent)
        {
            for (var i = 0; i < node.GameObject.Components.Count; i++)
            {
                if (node.GameObject.Components[i] is T handler && node.GameObject.Components[i].Running && takes(handler))
                {
                    return true;
                }
            }
        }

        return false;
    }

    public static void Send<T>(GameObject? target, Action<T, PointerEvent> call, PointerEvent pointer) where T : class
    {
        for (var i = 0; i < target?.Components.Count; i++)
        {
            if (target.Components[i] is not T handler || !target.Components[i].Running || !target.Exists)
            {
                continue;
            }

            try
            {
                call(handler, pointer);
            }
            catch (Exception error)
            {
                Stage.Current.Report($"{target.Components.ElementAtOrDefault(i)?.ToString() ?? target.Name} failed to handle the pointer", error);
            }
        }
    }
}
