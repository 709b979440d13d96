using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// Place, rotation and scale below the parent. Every object has exactly one, always a <see cref="RectTransform"/>.
/// Below a canvas the local unit is the stage unit; world places and lengths are in world units (see <see cref="StageSpace"/>).
/// </summary>
public abstract partial class Transform : Component
{
    private Quaternion _rotation = Quaternion.Identity;
    private Vector3 _scale = Vector3.One;
    private Vector3? _angles = Vector3.Zero;
    private Matrix4x4 _toWorld;
    private bool _settled;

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
        var local = Matrix4x4.CreateScale(_scale) * Matrix4x4.CreateFromQuaternion(_rotation);
        local.Translation = position + (Parent is null ? Vector3.Zero : new Vector3(Parent.ContentShift, 0));
        _toWorld = Parent is null ? local : local * Parent._toWorld;
        _settled = true;
    }

    private protected abstract void SettleRectangle(out Vector3 position);
}
