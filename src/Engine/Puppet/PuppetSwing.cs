using System.Numerics;

namespace Kelvar.Engine;

/// <summary>Lets tails, ears and the like come a little late and swing out, as if each hung on a spring.</summary>
internal sealed class PuppetSwing(PuppetModel model)
{
    private const float Stiffness = 210;
    private const float Damping = 9;
    private const float LongestStep = 1 / 60f;
    private const float Widest = 24;

    /// <summary>Degrees for each unit a second that the joint falls.</summary>
    private const float Air = 0.035f;

    private readonly Spring[] _springs = new Spring[model.Figure.Parts.Count];

    private struct Spring
    {
        public bool Running;
        public float Angle;
        public float Speed;
        public Vector2 Joint;
    }

    /// <summary>Forgets all movement, after a jump that nothing should swing after.</summary>
    public void Rest() => Array.Clear(_springs);

    /// <summary>Degrees by which the part is off its pose at this moment.</summary>
    public float Follow(int index, float turn, PuppetPart part, in Matrix3x2 parent, float seconds)
    {
        ref var spring = ref _springs[index];
        var joint = Vector2.Transform(part.Pivot, parent);
        var wanted = turn + float.RadiansToDegrees(MathF.Atan2(parent.M12, parent.GetDeterminant() < 0 ? -parent.M11 : parent.M11));
        if (!spring.Running)
        {
            spring = new Spring { Running = true, Angle = wanted, Joint = joint };
        }

        if (seconds > 0)
        {
            var fall = Math.Clamp((joint.Y - spring.Joint.Y) / seconds, -400, 400) * Air;
            spring.Joint = joint;
            for (var left = seconds; left > 0; left -= LongestStep)
            {
                var step = MathF.Min(left, LongestStep);
                spring.Speed += (((wanted - fall - spring.Angle) * Stiffness) - (spring.Speed * Damping)) * step;
                spring.Angle += spring.Speed * step;
            }
        }

        return Math.Clamp(spring.Angle - wanted, -Widest, Widest) * part.Softness;
    }
}
