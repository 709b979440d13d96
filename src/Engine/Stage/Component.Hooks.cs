namespace Kelvar.Engine;

public abstract partial class Component
{
    internal bool Created { get; set; }

    internal bool Started { get; set; }

    /// <summary>Between its enabled and its disabled hook.</summary>
    internal bool Running { get; set; }

    /// <summary>Once, when the object is first active; all authored fields of the whole template are set by then.</summary>
    protected virtual void OnCreated()
    {
    }

    /// <summary>Each time the component becomes active, before the call that showed it returns.</summary>
    protected virtual void OnEnabled()
    {
    }

    /// <summary>Once, after the code that made the object has filled it, and before it is first drawn.</summary>
    protected virtual void OnStart()
    {
    }

    /// <summary>Every frame, before routines and animations.</summary>
    protected virtual void OnFrame()
    {
    }

    /// <summary>Every frame, after routines: what moves by itself, such as animators and particles, takes its step here.</summary>
    protected virtual void OnAnimate()
    {
    }

    /// <summary>Every frame, after all animations and before layout.</summary>
    protected virtual void OnLateFrame()
    {
    }

    /// <summary>Every frame, after layout and before drawing: the place to follow something else without lagging behind it.</summary>
    protected virtual void OnLaidOut()
    {
    }

    /// <summary>Each time the component stops being active.</summary>
    protected virtual void OnDisabled()
    {
    }

    /// <summary>Once, at the end of the frame that destroyed it. The children still live and may be moved elsewhere.</summary>
    protected virtual void OnDestroyed()
    {
    }
}
