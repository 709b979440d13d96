using Kelvar.Engine;

namespace Kelvar;

/// <summary>An effect that a <see cref="VfxInstantiation"/> makes: where, and which angles and sizes it takes over.</summary>
public sealed partial class VfxInstantiationPresets
{
    /// <summary>Only for whoever reads the template.</summary>
    [Authored]
    public string Name { get; set; } = "";

    [Authored]
    public int Index { get; set; }

    [Authored]
    public RectTransform Spawn { get; set; }

    [Authored]
    public GameObject Vfx { get; set; }

    [Authored]
    public bool ParentToBone { get; set; }

    [Authored]
    public bool RotationX { get; set; }

    [Authored]
    public bool RotationY { get; set; }

    [Authored]
    public bool RotationZ { get; set; }

    [Authored]
    public bool ScaleX { get; set; }

    [Authored]
    public bool ScaleY { get; set; }

    [Authored]
    public bool ScaleZ { get; set; }
}
