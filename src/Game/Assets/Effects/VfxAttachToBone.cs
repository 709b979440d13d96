using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Puts an effect on a bone of the dragon that it comes from: to go along with it, or only to begin there.</summary>
public sealed partial class VfxAttachToBone : Component
{
    [Authored, VfxLocation] private string _bone = "";

    /// <summary>Leaves the effect where the bone was at its start.</summary>
    [Authored] private bool _spawn;

    /// <summary>The axes about which it turns with the bone.</summary>
    [Authored] private AxisToggles _rotation;

    /// <summary>The axes along which it grows with the bone.</summary>
    [Authored] private AxisToggles _scale;

    private Vector3? _ownScale;

    protected override void OnStart()
    {
        if (_bone.Length == 0 || GetComponent<VfxConfig>()?.Origin?.Find(_bone) is not { } bone)
        {
            return;
        }

        if (_spawn)
        {
            Transform.Position = bone.Position;
            Transform.LocalEulerAngles = _rotation.Choose(bone.LocalEulerAngles, Transform.LocalEulerAngles);
            Transform.LocalScale *= _scale.Choose(bone.LocalScale, Vector3.One);
        }
        else
        {
            Transform.SetParent(bone, keepWorldPlace: true);
            Transform.LocalPosition = Vector3.Zero;
            _ownScale = Transform.LocalScale * _scale.Choose(Vector3.One, bone.LocalScale);
        }
    }

    protected override void OnLaidOut()
    {
        if (_ownScale is { } scale && Transform.Parent is { } bone)
        {
            Transform.EulerAngles = _rotation.Choose(Transform.EulerAngles, Vector3.Zero);
            Transform.LocalScale = Flat.Divide(scale, _scale.Choose(Vector3.One, bone.LocalScale));
        }
    }
}
