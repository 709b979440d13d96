using Kelvar.Engine;

namespace Kelvar.Exemples;

/// <summary>Shows how a projectile is pointed from a bone of one dragon to a bone of another.</summary>
public sealed partial class VfxSplineExemple : Component
{
    [Authored] private VfxConfig _projectile;
    [Authored] private RectTransform _origin;
    [Authored] private RectTransform _target;

    protected override void OnStart()
    {
        var projectile = _projectile.Instantiate(Transform);
        projectile.Initialize(_origin.Find("impact_spawn") ?? _origin, _target.Find("body_scale") ?? _target);
        projectile.OnVFXEvent += static (sender, eventName) => Log.Info($"{sender.Name} reports {eventName}.");
    }
}
