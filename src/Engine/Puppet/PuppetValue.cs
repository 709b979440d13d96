using System.Numerics;

namespace Kelvar.Engine;

/// <summary>What animations set of one joint of a puppet.</summary>
internal static class PuppetValue
{
    public static AnimatedValue? Of(PuppetPose.Joint joint, string property) => property switch
    {
        "turn" => new Turn(joint),
        "move" => new Move(joint),
        "stretch" => new Stretch(joint),
        _ => null,
    };

    private sealed class Turn(PuppetPose.Joint joint) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(joint.Turn);
            set => joint.Turn = value.X;
        }
    }

    private sealed class Move(PuppetPose.Joint joint) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(joint.Move, 0, 0);
            set => joint.Move = new Vector2(value.X, value.Y);
        }
    }

    private sealed class Stretch(PuppetPose.Joint joint) : AnimatedValue
    {
        public override Vector4 Value
        {
            get => new(joint.Stretch, 0, 0);
            set => joint.Stretch = new Vector2(value.X, value.Y);
        }
    }
}
