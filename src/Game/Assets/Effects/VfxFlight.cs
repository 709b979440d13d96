using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Carries an effect from its origin to its target as its animation's "progress" goes from 0 to 1, with its right side ahead.</summary>
public sealed partial class VfxFlight : Component, IAnimated
{
    [Authored, VfxLocation] private string _fromBone = "";
    [Authored, VfxLocation] private string _toBone = "";

    /// <summary>How high it rises on the way, as a share of the way's length.</summary>
    [Authored] private float _arc;

    private readonly Progress _progress = new();
    private Transform? _from;
    private Transform? _to;

    public AnimatedValue? FindValue(string part, string property, IReadOnlyList<string> choices) => (part, property) is ("", "progress") ? _progress : null;

    protected override void OnStart()
    {
        var config = GetComponent<VfxConfig>();
        (_from, _to) = (config?.Origin?.Find(_fromBone) ?? config?.Origin, config?.Target?.Find(_toBone) ?? config?.Target);
    }

    protected override void OnLaidOut()
    {
        if (_from.IsAlive && _to.IsAlive)
        {
            var (share, way) = (_progress.Value.X, _to.Position - _from.Position);
            var rise = Vector3.UnitY * (4 * _arc * way.Length());
            var heading = way + (rise * (1 - (2 * share)));
            Transform.Position = _from.Position + (way * share) + (rise * share * (1 - share));
            Transform.EulerAngles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(heading.Y, heading.X)));
        }
    }

    private sealed class Progress : AnimatedValue
    {
        public override Vector4 Value { get; set; }
    }
}
