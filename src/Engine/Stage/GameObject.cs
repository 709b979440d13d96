namespace Kelvar.Engine;

/// <summary>A node of the stage's tree: a name, a place, an active flag and the components that give it looks and behaviour.</summary>
public sealed class GameObject : EngineObject
{
    private readonly List<Component> _components = new(4);
    private bool _active = true;

    /// <summary>Makes an empty object below the parent, or at the root of the active scene.</summary>
    public GameObject(string name = "GameObject", Transform? parent = null)
        : this()
    {
        Name = name;
        if (parent is null)
        {
            Stage.Current.ActiveScene.Add(this);
        }
        else
        {
            Transform.SetParent(parent);
        }
    }

    /// <summary>The first match on this object or below it, parents before children.</summary>
    public T? GetComponentInChildren<T>(bool includeInactive = false) where T : class
    {
        if ((includeInactive || ActiveInHierarchy) && GetComponent<T>() is { } own)
        {
            return own;
        }

        foreach (var child in Transform.Children)
        {
            if (child.GameObject.GetComponentInChildren<T>(includeInactive) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>All matches on this object and below it, in tree order.</summary>
    public List<T> GetComponentsInChildren<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        GetComponentsInChildren(found, includeInactive);
        return found;
    }

    /// <summary>Adds all matches to the caller's list, for use in every frame.</summary>
    public void GetComponentsInChildren<T>(List<T> found, bool includeInactive = false) where T : class
    {
        if (includeInactive || ActiveInHierarchy)
        {
            foreach (var component in _components)
            {
                if (component is T match)
                {
                    found.Add(match);
                }
            }
        }

        foreach (var child in Transform.Children)
        {
            child.GameObject.GetComponentsInChildren(found, includeInactive);
        }
    }

    private GameObject()
    {
        Transform = new RectTransform();
        Attach(Transform);
    }

    /// <summary>For people and for the few look-ups by name; references are authored, not searched.</summary>
    public string Name { get; set; } = "";

    public RectTransform Transform { get; }

    /// <summary>The scene at whose root the topmost parent stands; none for templates.</summary>
    public Scene? Scene => Transform.Root.GameObject.RootOf;

    /// <summary>Number of the render layer, by which cameras choose what they show; see <see cref="RenderLayers"/>.</summary>
    public int Layer { get; set; }

    /// <summary>The object's own switch. It is shown and ticks only while all its parents are active too.</summary>
    public bool Active
    {
        get => _active;
        set
        {
            if (_active != value)
            {
                _active = value;
                Activation.Refresh(this);
            }
        }
    }

    /// <summary>Whether the object and all its parents are active and stand on the stage.</summary>
    public bool ActiveInHierarchy { get; internal set; }

    internal List<Component> Components => _components;

    internal Scene? RootOf { get; set; }

    /// <summary>A template's root that objects of its own file cannot refer to, as it has no id.</summary>
    internal bool IsNamedTemplate { get; init; }

    internal bool Destroyed { get; set; }

    /// <summary>Its last hooks have run; what is moved below it now goes the same way.</summary>
    internal bool Finished { get; set; }

    internal override bool Exists
    {
        get
        {
            for (Transform? node = Transform; node is not null; node = node.Parent)
            {
                if (node.GameObject.Destroyed)
                {
                    return false;
                }
            }

            return true;
        }
    }

    /// <summary>An object that stands nowhere yet, so none of its hooks run.</summary>
    internal static GameObject OffStage(string name, bool isNamedTemplate = false) => new() { Name = name, IsNamedTemplate = isNamedTemplate };

    /// <summary>Moves the object where it stays when scenes are exchanged.</summary>
    public void SurviveSceneLoads() => Transform.MoveTo(Stage.Current.PermanentScene);

    /// <summary>
    /// Removes the object with all below it. It is gone at once for layout, drawing, touch and look-ups;
    /// its last hooks run at the end of the frame.
    /// </summary>
    public void Destroy() => Destruction.Begin(this);

    public override string ToString() => Name;

    internal void Attach(Component component)
    {
        component.GameObject = this;
        _components.Add(component);
    }

    /// <summary>Adds a component. On an active object its created and enabled hooks run inside this call.</summary>
    public T AddComponent<T>() where T : Component, new() => (T)AddComponent(new T());

    /// <summary>The first component of a class or interface on this object, or none.</summary>
    public T? GetComponent<T>() where T : class
    {
        foreach (var component in _components)
        {
            if (component is T found)
            {
                return found;
            }
        }

        return null;
    }

    public T GetOrAddComponent<T>() where T : Component, new() => GetComponent<T>() ?? AddComponent<T>();

    /// <summary>The nearest match on this object or above it.</summary>
    public T? GetComponentInParent<T>() where T : class
    {
        for (Transform? node = Transform; node is not null; node = node.Parent)
        {
            if (node.GameObject.GetComponent<T>() is { } found)
            {
                return found;
            }
        }

        return null;
    }

    internal Component AddComponent(Component component)
    {
        Attach(component);
        Activation.Refresh(component);
        return component;
    }
}
