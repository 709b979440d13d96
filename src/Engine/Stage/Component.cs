namespace Kelvar.Engine;

/// <summary>
/// Behaviour or looks of one object. Override the hooks you need: created, enabled, start, then every frame
/// frame, animate, late frame and laid out; at the end disabled and destroyed.
/// </summary>
public abstract partial class Component : EngineObject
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
}
