namespace Kelvar.Engine;

/// <summary>A component that hears the events of the animations on its object.</summary>
public interface IAnimationListener
{
    void OnAnimationEvent(AnimationEvent reached);
}

internal static class AnimationListeners
{
    /// <summary>Listeners may add and remove components, so each is looked up anew.</summary>
    public static void Tell(GameObject node, AnimationEvent reached)
    {
        for (var i = 0; i < node.Components.Count; i++)
        {
            if (node.Components[i] is IAnimationListener listener)
            {
                listener.OnAnimationEvent(reached);
            }
        }
    }
}
