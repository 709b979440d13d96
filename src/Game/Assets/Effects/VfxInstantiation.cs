using System.Globalization;
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Makes further effects at the animation's events named "OnEvent", whose text is the number of the presets to use.</summary>
public sealed partial class VfxInstantiation : Component, IAnimationListener
{
    [Authored] private VfxInstantiationPresets[] _vfxPresets = [];

    public void OnEvent(int index)
    {
        foreach (var preset in _vfxPresets.Where(preset => preset.Index == index))
        {
            Spawn(preset);
        }
    }

    public void OnAnimationEvent(AnimationEvent reached)
    {
        if (reached.Name == nameof(OnEvent) && int.TryParse(reached.Text, CultureInfo.InvariantCulture, out var index))
        {
            OnEvent(index);
        }
    }

    /// <summary>A free effect stands beside this one, so that it lies on the same canvas and outlasts it.</summary>
    private void Spawn(VfxInstantiationPresets preset)
    {
        var effect = preset.Vfx.Instantiate(Transform.Parent).Transform;
        effect.Position = preset.Spawn.Position;
        effect.EulerAngles = new AxisToggles(preset.RotationX, preset.RotationY, preset.RotationZ).Choose(preset.Spawn.EulerAngles, Vector3.Zero);
        effect.LocalScale = new AxisToggles(preset.ScaleX, preset.ScaleY, preset.ScaleZ).Choose(Transform.LocalScale, Vector3.One);
        if (preset.ParentToBone)
        {
            effect.SetParent(preset.Spawn, keepWorldPlace: true);
            effect.LocalPosition = Vector3.Zero;
        }
    }
}
