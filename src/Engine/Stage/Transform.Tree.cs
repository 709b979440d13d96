namespace Kelvar.Engine;

public abstract partial class Transform
{
    /// <summary>None at the root of a scene.</summary>
    public RectTransform? Parent { get; private set; }

    /// <summary>The children from back to front: their order is the order of drawing and of layout.</summary>
    public ChildList Children { get; } = new();

    public Transform Root => Parent is null ? this : Parent.Root;

    /// <summary>The place among the parent's children; -1 at a scene's root and once destroyed.</summary>
    public int SiblingIndex
    {
        get => Parent?.Children.IndexOf(this) ?? -1;
        set
        {
            var at = SiblingIndex;
            if (at < 0 || Math.Clamp(value, 0, Parent!.Children.Count - 1) is var wanted && wanted == at)
            {
                return;
            }

            Parent.Children.RemoveAt(at);
            Parent.Children.Insert(wanted, (RectTransform)this);
            Parent.MarkContent();
        }
    }

    public void SetAsFirstSibling() => SiblingIndex = 0;

    /// <summary>Drawn above all its siblings.</summary>
    public void SetAsLastSibling() => SiblingIndex = int.MaxValue;

    /// <summary>
    /// Moves the object below another one, as its last child; with none, to the root of its scene. Its place, size and scale
    /// below the parent stay the same numbers, unless it shall keep its place in the world.
    /// </summary>
    public void SetParent(Transform? parent, bool keepWorldPlace = false)
    {
        if (GameObject.Destroyed || (parent is not null && parent == Parent))
        {
            return;
        }

        if (parent is { GameObject.Finished: true })
        {
            GameObject.Destroy();
            return;
        }

        if (parent is not null && parent.IsChildOf(this))
        {
            throw new InvalidOperationException($"{GameObject} cannot move below {parent.GameObject}, which is part of it.");
        }

        var place = keepWorldPlace ? (Position, Rotation, WorldScale) : default;
        var scene = GameObject.Scene;
        Unlink();
        Link((RectTransform?)parent, scene);
        if (keepWorldPlace)
        {
            (Position, Rotation) = (place.Position, place.Rotation);
            LocalScale = parent is null ? place.WorldScale : Flat.Divide(place.WorldScale, parent.WorldScale);
        }

        Activation.Refresh(GameObject);
    }

    public bool IsChildOf(Transform other)
    {
        for (Transform? node = this; node is not null; node = node.Parent)
        {
            if (node == other)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>The first object of that name: a direct child if there is one, else searched child by child.</summary>
    public RectTransform? Find(string name)
    {
        foreach (var child in Children)
        {
            if (child.GameObject.Name == name)
            {
                return child;
            }
        }

        foreach (var child in Children)
        {
            if (child.Find(name) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>Empties a container. It can be filled again on the next line.</summary>
    public void DestroyChildren()
    {
        foreach (var child in Children)
        {
            child.GameObject.Destroy();
        }
    }

    /// <summary>Adds a child off the stage, where nothing happens yet.</summary>
    internal void Adopt(RectTransform child)
    {
        child.Parent = (RectTransform)this;
        Children.Insert(Children.Count, child);
        child.MarkMoved();
    }

    internal void MoveTo(Scene scene)
    {
        Unlink();
        Link(null, scene);
    }

    /// <summary>Takes the object out of its parent's children or its scene's roots.</summary>
    internal void Unlink()
    {
        if (SiblingIndex is var at and >= 0)
        {
            Parent!.Children.RemoveAt(at);
            Parent.MarkContent();
        }

        GameObject.RootOf?.Remove(GameObject);
    }

    private void Link(RectTransform? parent, Scene? scene)
    {
        Parent = parent;
        if (parent is null)
        {
            (scene ?? Stage.Current.ActiveScene).Add(GameObject);
        }
        else
        {
            parent.Children.Insert(parent.Children.Count, (RectTransform)this);
            parent.MarkContent();
        }

        MarkMoved();
    }
}
