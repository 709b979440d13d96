using Kelvar.Engine;

namespace Kelvar.Exemples;

/// <summary>Shows how an effect comes onto a dragon's bone: it only has to be told which dragon.</summary>
public sealed partial class VfxAttachToBoneExemple : Component
{
    [Authored] private VfxConfig _vfx;
    [Authored] private RectTransform _dragon;

    protected override void OnStart() => _vfx.Instantiate(Transform).Initialize(_dragon);
}
