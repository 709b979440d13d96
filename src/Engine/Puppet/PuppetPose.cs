using System.Numerics;

namespace Kelvar.Engine;

/// <summary>How the parts of a puppet stand: each turned, moved and stretched about its pivot, and carried along by what it hangs on.</summary>
internal sealed class PuppetPose
{
    /// <summary>The point about which the whole figure moves.</summary>
    public static readonly Vector2 Middle = new(300, 330);

    /// <summary>Height in units at which the shadow is half as large.</summary>
    private const float ShadowReach = 160;

    private readonly PuppetModel _model;
    private readonly int _shadow;
    private readonly Joint[] _joints;
    private readonly Matrix3x2[] _places;

    public PuppetPose(PuppetModel model)
    {
        _model = model;
        _shadow = model.Figure.IndexOf("shadow");
        _joints = [.. model.Figure.Parts.Select(_ => new Joint())];
        _places = new Matrix3x2[_joints.Length];
        Swing = new PuppetSwing(model);
    }

    /// <summary>What a pose asks of one part.</summary>
    internal sealed class Joint
    {
        /// <summary>Degrees, clockwise.</summary>
        public float Turn { get; set; }

        public Vector2 Move { get; set; }

        public Vector2 Stretch { get; set; } = Vector2.One;
    }

    public PuppetSwing Swing { get; }

    /// <summary>The whole figure.</summary>
    public Joint Whole { get; } = new();

    public Joint this[int part] => _joints[part];

    /// <summary>From a part's drawing at rest to the figure; -1 is the whole figure.</summary>
    public Matrix3x2 PlaceOf(int part) => part < 0 ? About(Middle, Whole, Whole.Turn) : _places[part];

    /// <summary>Works out all places. What is soft swings after the movement of the last seconds.</summary>
    public void Settle(float seconds)
    {
        var whole = PlaceOf(-1);
        foreach (var index in _model.ParentsFirst)
        {
            var part = _model.Figure.Parts[index];
            var joint = _joints[index];
            var parent = _model.ParentOf(index) is var up and >= 0 ? _places[up] : whole;
            var turn = joint.Turn * part.Turn;
            if (part.Softness > 0)
            {
                turn += Swing.Follow(index, turn, part, parent, seconds);
            }

            var place = About(part.Pivot, joint, turn);
            place.M32 -= joint.Turn * part.Drop;
            _places[index] = place * parent;
        }

        if (_shadow >= 0)
        {
            _places[_shadow] = Below(_model.Figure.Parts[_shadow].Pivot);
        }
    }

    /// <summary>The shadow stays on the ground: it goes along sideways only, and shrinks below a figure that rises.</summary>
    private Matrix3x2 Below(Vector2 pivot)
    {
        var size = 1 / (1 + (MathF.Max(0, -Whole.Move.Y) / ShadowReach));
        return Matrix3x2.CreateScale(size, pivot) * Matrix3x2.CreateTranslation(Whole.Move.X, 0);
    }

    private static Matrix3x2 About(Vector2 pivot, Joint joint, float turn) =>
        Matrix3x2.CreateScale(joint.Stretch, pivot)
        * Matrix3x2.CreateRotation(turn * MathF.PI / 180, pivot)
        * Matrix3x2.CreateTranslation(joint.Move);
}
