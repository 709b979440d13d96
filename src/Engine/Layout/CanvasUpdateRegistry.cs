namespace Kelvar.Engine;

/// <summary>The last moment of a frame at which the interface can be changed.</summary>
public static class CanvasUpdateRegistry
{
    /// <summary>Runs just before layout: what is moved here is laid out and drawn in the same frame.</summary>
    public static event Action beforePerformUpdate
    {
        add => Stage.Current.BeforeLayout += value;
        remove => Stage.Current.BeforeLayout -= value;
    }
}
