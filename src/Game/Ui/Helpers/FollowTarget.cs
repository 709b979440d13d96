/*
 * Copies the target's position plus an offset when laid out, and keeps its own value for each
 * coordinate whose switch is off.
 */
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Takes some of its coordinates from another object.</summary>
public sealed partial class FollowTarget : Component
{
    [Authored] private RectTransform _target;
    [Authored] private bool _x;
    [Authored] private bool _y;
    [Authored] private bool _z;
    /// <summary>
    /// In the units of Position; without effect on a coordinate that is switched off.
    /// </summary>
    [Authored] private Vector3 _offset;

    protected override void OnLaidOut()
    {
        if (_target.IsAlive)
        {
            var (own, wanted) = (Transform.Position, _target.Position + _offset);
            Transform.Position = new Vector3(_x ? wanted.X : own.X, _y ? wanted.Y : own.Y, _z ? wanted.Z : own.Z);
        }
    }
}
