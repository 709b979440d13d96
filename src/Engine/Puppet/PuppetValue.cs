/*
 * Connects the property names that an animation uses to the fields of a pose. Each value keeps
 * only two delegates, which read and write the joint or pose itself. Names that the pose does not
 * have itself are looked up on its Whole joint, and an unknown one gives null.
 */
using System.Numerics;

namespace Kelvar.Engine;

/// <summary>What animations set of one joint of a puppet.</summary>
internal sealed class PuppetValue(Func<Vector4> get, Action<Vector4> set) : AnimatedValue
{
    public override Vector4 Value
    {
        get => get();
        set => set(value);
    }

    /// <summary>
    /// Single numbers fill all four components when read and take only X when written; pairs use X
    /// and Y.
    /// </summary>
    public static PuppetValue? Of(PuppetPose.Joint joint, string property) => property switch
    {
        "turn" => new(() => new(joint.Turn), value => joint.Turn = value.X),
        "bend" => new(() => new(joint.Bend), value => joint.Bend = value.X),
        "beat" => new(() => new(joint.Beat), value => joint.Beat = value.X),
        "move" => new(() => new(joint.Move, 0, 0), value => joint.Move = value.AsVector2()),
        "stretch" => new(() => new(joint.Stretch, 0, 0), value => joint.Stretch = value.AsVector2()),
        "side" => new(() => new(joint.Side), value => joint.Side = value.X),
        _ => null,
    };

    /// <summary>Those of the whole figure.</summary>
    public static PuppetValue? Of(PuppetPose pose, string property) => property switch
    {
        "flight" => new(() => new(pose.Flight), value => pose.Flight = value.X),
        "soar" => new(() => new(pose.Soar), value => pose.Soar = value.X),
        _ => Of(pose.Whole, property),
    };
}
