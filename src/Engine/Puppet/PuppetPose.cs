using System.Numerics;

namespace Kelvar.Engine;

/// <summary>How the parts of a puppet stand: each turned, moved and stretched about its pivot, and carried along by what it hangs on.</summary>
internal sealed class PuppetPose
{
    /// <summary>The point about which the whole figure moves.</summary>
    public static readonly Vector2 Middle = new(300, 330);

    private const float Height = 300;

    /// <summary>Height in units at which the shadow is half as large.</summary>
    private const float ShadowReach = 160;

    /// <summary>What is left of a wing's height when it is seen from its edge. With less it is a stick for a moment.</summary>
    private const float Edge = 0.3f;

    /// <summary>Degrees beyond which a bend would crush what sits on the tip.</summary>
    private const float WidestBend = 22;

    private readonly PuppetModel _model;
    private readonly int _shadow;
    private readonly Dictionary<string, Joint> _named = [];
    private readonly Joint[] _joints;
    private readonly Matrix3x2[] _places;
    private readonly float[] _bends;
    private readonly Joint _together = new();

    public PuppetPose(PuppetModel model)
    {
        _model = model;
        _shadow = model.Figure.IndexOf("shadow");
        _joints = [.. model.Figure.Parts.Select(part => JointOf(part.Name.Replace(PuppetLooks.Open, "")))];
        _places = [.. _joints.Select(static _ => Matrix3x2.Identity)];
        _bends = new float[_joints.Length];
        Swing = new PuppetSwing(model);
    }

    /// <summary>What a pose asks of one part.</summary>
    internal sealed class Joint
    {
        /// <summary>Degrees, clockwise.</summary>
        public float Turn { get; set; }

        /// <summary>Degrees by which the tip turns further than the root.</summary>
        public float Bend { get; set; }

        /// <summary>A wing's stroke towards the eye: raised at 0, level at 1, and as far below its joint at 2.</summary>
        public float Beat { get; set; }

        public Vector2 Move { get; set; }

        public Vector2 Stretch { get; set; } = Vector2.One;

        /// <summary>Of the whole figure, as <see cref="Engine.Turn"/> has it.</summary>
        public float Side { get; set; } = 1;

        /// <summary>What a second animation adds to all this. None as long as there has been none.</summary>
        public Joint? Gesture { get; set; }
    }

    public PuppetSwing Swing { get; }

    /// <summary>The whole figure.</summary>
    public Joint Whole { get; } = new();

    /// <summary>How far the wings are unfolded, from 0 to 1.</summary>
    public float Flight { get; set; }

    /// <summary>How far the figure has taken its stance in the air, from 0 to 1.</summary>
    public float Soar { get; set; }

    /// <summary>An open wing has the joint of the folded one.</summary>
    public Joint? Find(string part) => _named.GetValueOrDefault(part);

    /// <summary>From a part's drawing at rest to the figure; -1 is the whole figure.</summary>
    public Matrix3x2 PlaceOf(int part) => part < 0 ? PlaceOf(Together(Whole)) : _places[part];

    public float BendOf(int part) => _bends[part];

    /// <summary>Works out all places. What is soft swings after the movement of the last seconds.</summary>
    public void Settle(float seconds)
    {
        var whole = PlaceOf(-1);
        foreach (var index in _model.ParentsFirst)
        {
            Settle(index, _model.ParentOf(index) is var up and >= 0 ? _places[up] : whole, seconds);
        }

        if (_shadow >= 0)
        {
            _places[_shadow] = Below(_model.Figure.Parts[_shadow].Pivot);
        }
    }

    private void Settle(int index, in Matrix3x2 parent, float seconds)
    {
        var (part, joint) = (_model.Figure.Parts[index], Together(_joints[index]));
        var turn = joint.Turn * part.Turn;
        var swing = part.Softness > 0 ? Swing.Follow(index, turn, part, parent, seconds) : 0;
        var unfolded = float.Lerp(part.Name.EndsWith(PuppetLooks.Open, StringComparison.Ordinal) ? 0 : 1, _model.UnfoldingOf(index), Flight);
        var place = Matrix3x2.CreateScale(unfolded, part.Pivot) * About(part.Pivot, joint, turn + swing, part.Stance);
        place.M32 -= joint.Turn * part.Drop;
        place *= parent;
        _places[index] = joint.Beat == 0 ? place : place * Stroke(joint.Beat * part.Stance.Beat, Vector2.Transform(part.Pivot, place));
        _bends[index] = Math.Clamp((joint.Bend * part.Turn) + (part.Stance.Bend * Soar) + (swing * part.Suppleness), -WidestBend, WidestBend);
    }

    private static Matrix3x2 Stroke(float beat, Vector2 shoulder) =>
        Matrix3x2.CreateScale(1, MathF.CopySign(float.Lerp(Edge, 1, MathF.Abs(1 - beat)), 1 - beat), shoulder);

    /// <summary>The shadow stays on the ground: it goes along sideways only, and shrinks below a figure that rises.</summary>
    private Matrix3x2 Below(Vector2 pivot)
    {
        var size = 1 / (1 + (MathF.Max(0, -Whole.Move.Y) / ShadowReach));
        return Matrix3x2.CreateScale(size, pivot) * SideOf(Together(Whole).Side) * Matrix3x2.CreateTranslation(Whole.Move.X, 0);
    }

    private Matrix3x2 PlaceOf(Joint whole) => TurnedTo(whole.Side) * About(Middle, whole, whole.Turn, _model.Figure.Stance);

    private static Matrix3x2 TurnedTo(float side)
    {
        var turn = new Turn(side);
        return Matrix3x2.CreateScale(turn.Stretch, Middle)
            * Matrix3x2.CreateRotation(float.DegreesToRadians(turn.Rearing), Middle)
            * SideOf(side)
            * Matrix3x2.CreateTranslation(0, -turn.Rise * Height);
    }

    private static Matrix3x2 SideOf(float side) => Matrix3x2.CreateScale(new Turn(side).IsTurned ? -1 : 1, 1, Middle);

    /// <summary>The joint with its gesture. Good until the next one is asked for.</summary>
    private Joint Together(Joint joint)
    {
        if (joint.Gesture is not { } gesture)
        {
            return joint;
        }

        _together.Turn = joint.Turn + gesture.Turn;
        _together.Bend = joint.Bend + gesture.Bend;
        _together.Beat = joint.Beat + gesture.Beat;
        _together.Move = joint.Move + gesture.Move;
        _together.Stretch = joint.Stretch * gesture.Stretch;
        _together.Side = joint.Side * gesture.Side;
        return _together;
    }

    private Matrix3x2 About(Vector2 pivot, Joint joint, float turn, PuppetStance stance) =>
        Matrix3x2.CreateScale(joint.Stretch, pivot)
        * Matrix3x2.CreateRotation(float.DegreesToRadians(turn + (stance.Turn * Soar)), pivot)
        * Matrix3x2.CreateTranslation(joint.Move + (stance.Move * Soar));

    private Joint JointOf(string part) => Find(part) ?? (_named[part] = new Joint());
}
