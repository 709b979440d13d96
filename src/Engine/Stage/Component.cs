using System.Collections;

namespace Kelvar.Engine;

/// <summary>
/// Behaviour or looks of one object. Override the hooks you need: created, enabled, start, then every frame
/// frame, animate, late frame and laid out; at the end disabled and destroyed.
/// </summary>
public abstract class Component : EngineObject
{
    private bool _enabled = true;

    public GameObject GameObject { get; internal set; } = null!;

    public RectTransform Transform => GameObject.Transform;

    /// <summary>Switches this component alone. Its routines run on and its animator keeps its pose.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled != value)
            {
                _enabled = value;
                Activation.Refresh(this);
            }
        }
    }

    public bool IsActiveAndEnabled => _enabled && GameObject.ActiveInHierarchy;

    internal bool Removed { get; set; }

    internal override bool Exists => !Removed && GameObject.Exists;

    /// <summary>Takes this component off its object, which stays.</summary>
    public void Remove() => Destruction.Begin(this);

    public T? GetComponent<T>() where T : class => GameObject.GetComponent<T>();

    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class =>
        GameObject.GetComponentInChildren<T>(includeInactive);

    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class =>
        GameObject.GetComponentsInChildren<T>(includeInactive);

    public T? GetComponentInParent<T>() where T : class => GameObject.GetComponentInParent<T>();

    public override string ToString() => $"{GameObject.Name} ({GetType().Name})";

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

    /// <summary>
    /// Starts a routine whose first step runs inside this call. It ends with the deactivation of the object and is not taken up again;
    /// disabling only this component lets it run on.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => Stage.Current.Routines.Start(steps, this);

    /// <summary>Ends all routines that this component has started.</summary>
    public void StopAllRoutines() => Stage.Current.Routines.StopAll(this);

    internal void TakeAuthored(Component from, Copier copy)
    {
        Enabled = from.Enabled;
        CopyAuthored(from, copy);
    }

    /// <summary>Takes over the authored members of another component of the same class. Written by the generator.</summary>
    protected virtual void CopyAuthored(Component from, Copier copy)
    {
    }

    /// <summary>Calls a hook so that its mistake is reported and does not end the frame for everyone else.</summary>
    internal static class Hook
    {
        public static readonly Action<Component> Created = static component => component.OnCreated();
        public static readonly Action<Component> Enabled = static component => component.OnEnabled();
        public static readonly Action<Component> Start = static component => component.OnStart();
        public static readonly Action<Component> Frame = static component => component.OnFrame();
        public static readonly Action<Component> Animate = static component => component.OnAnimate();
        public static readonly Action<Component> LateFrame = static component => component.OnLateFrame();
        public static readonly Action<Component> LaidOut = static component => component.OnLaidOut();
        public static readonly Action<Component> Disabled = static component => component.OnDisabled();
        public static readonly Action<Component> Destroyed = static component => component.OnDestroyed();

        public static void Run(Component component, Action<Component> hook)
        {
            try
            {
                hook(component);
            }
            catch (Exception error)
            {
                Stage.Current.Report($"{component} failed", error);
            }
        }

        /// <summary>Which of the per-frame hooks the component's class overrides.</summary>
        public static FrameHooks Overridden(Component component) =>
            Flag(component.OnFrame, FrameHooks.Frame)
            | Flag(component.OnAnimate, FrameHooks.Animate)
            | Flag(component.OnLateFrame, FrameHooks.LateFrame)
            | Flag(component.OnLaidOut, FrameHooks.LaidOut);

        private static FrameHooks Flag(Action hook, FrameHooks flag) =>
            hook.Method.DeclaringType == typeof(Component) ? FrameHooks.None : flag;
    }
}
