using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// Place, rotation and scale below the parent. Every object has exactly one, always a <see cref="RectTransform"/>.
/// Below a canvas the local unit is the stage unit; world places and lengths are in world units (see <see cref="StageSpace"/>).
/// </summary>
public abstract class Transform : Component
{
    private Quaternion _rotation = Quaternion.Identity;
    private Vector3 _scale = Vector3.One;
    private Vector3? _angles = Vector3.Zero;
    private Matrix4x4 _toWorld;
    private bool _settled;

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

    public abstract Vector3 LocalPosition { get; set; }

    public Quaternion LocalRotation
    {
        get => _rotation;
        set
        {
            _rotation = value;
            _angles = null;
            MarkMoved();
        }
    }

    /// <summary>Degrees about the x, y and z axis. A turn about z is anticlockwise.</summary>
    public Vector3 LocalEulerAngles
    {
        get => _angles ??= Angles.From(_rotation);
        set
        {
            _rotation = Angles.ToRotation(value);
            _angles = value;
            MarkMoved();
        }
    }

    public Vector3 LocalScale
    {
        get => _scale;
        set
        {
            _scale = value;
            MarkMoved();
        }
    }

    /// <summary>Deforms this object and everything on it, and leaves its own scale to animations. See <see cref="Spring"/>.</summary>
    public Vector2 Squash
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                MarkMoved();
            }
        }
    } = Vector2.One;

    /// <summary>From the space of this object to the world.</summary>
    public Matrix4x4 LocalToWorld
    {
        get
        {
            Settle();
            return _toWorld;
        }
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Parent.InverseTransformPoint(value);
    }

    public Quaternion Rotation
    {
        get => Parent is null ? _rotation : Parent.Rotation * _rotation;
        set => LocalRotation = Parent is null ? value : Quaternion.Inverse(Parent.Rotation) * value;
    }

    /// <summary>The rotation in the world, as degrees about each axis.</summary>
    public Vector3 EulerAngles
    {
        get => Angles.From(Rotation);
        set => Rotation = Angles.ToRotation(value);
    }

    /// <summary>The scales of this object and all its parents, multiplied.</summary>
    public Vector3 WorldScale => Parent is null ? _scale : _scale * Parent.WorldScale;

    /// <summary>From this object's space to the world.</summary>
    public Vector3 TransformPoint(Vector3 local) => Vector3.Transform(local, LocalToWorld);

    /// <summary>From the world to this object's space. A scale of zero along an axis loses that axis, nothing else.</summary>
    public Vector3 InverseTransformPoint(Vector3 world) => Flat.InverseTransform(LocalToWorld, world);

    /// <summary>Back to the parent's middle: place zero, no rotation, scale one.</summary>
    public void ResetLocal()
    {
        LocalPosition = Vector3.Zero;
        LocalRotation = Quaternion.Identity;
        LocalScale = Vector3.One;
    }

    /// <summary>Everything below depends on this place, so it is marked too; marked parents have marked children already.</summary>
    private protected void MarkMoved()
    {
        if (!_settled)
        {
            return;
        }

        _settled = false;
        for (var i = 0; i < Children.Count; i++)
        {
            Children[i].MarkMoved();
        }
    }

    /// <summary>Computes size and place from the parent's, when something above has changed since the last time.</summary>
    private protected void Settle()
    {
        if (_settled)
        {
            return;
        }

        Parent?.Settle();
        SettleRectangle(out var position);
        var local = Matrix4x4.CreateScale(_scale * new Vector3(Squash, 1)) * Matrix4x4.CreateFromQuaternion(_rotation);
        local.Translation = position + (Parent is null ? Vector3.Zero : new Vector3(Parent.ContentShift, 0));
        _toWorld = Parent is null ? local : local * Parent._toWorld;
        _settled = true;
    }

    private protected abstract void SettleRectangle(out Vector3 position);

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
