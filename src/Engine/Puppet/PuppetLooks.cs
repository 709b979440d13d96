using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// Which of a figure's parts show. "eye_weary" takes the place of "eye" while the face is weary, "effect_breath" shows with the
/// effect "breath", and "wing_front_open" takes the place of "wing_front" in flight. All of them are values that animations set.
/// </summary>
internal sealed class PuppetLooks(PuppetFigure figure)
{
    public const string Open = "_open";

    /// <summary>Has no drawing of its own: it says where a hat sits, and how large it is there.</summary>
    public const string Hat = "hat";

    /// <summary>The face that a gesture leaves as it is.</summary>
    private const string Own = "own";

    /// <summary>The face that a figure has when nothing is the matter.</summary>
    public const string Calm = "rest";

    private const string Eye = "eye";
    private const string Effect = "effect_";

    private readonly Kind[] _kinds = [.. figure.Parts.Select(part => KindOf(figure, part.Name))];
    private readonly string[] _names = [.. figure.Parts.Select(part => part.Name)];
    private readonly Choice _face = new(Calm);
    private readonly Choice _glance = new(Own);
    private readonly Choice _effect = new("none");

    private enum Kind
    {
        Always,
        Eye,
        Effect,
        Spread,
        Folded,
        Shadow,
        Hat,
    }

    private string Face => _glance.Name == Own ? _face.Name : _glance.Name;

    public AnimatedValue? FindValue(string property, IReadOnlyList<string> choices) => property switch
    {
        "face" => _face.With(choices),
        "effect" => _effect.With(choices),
        _ => null,
    };

    /// <summary>A face that hides the other one, until it is "own" again.</summary>
    public AnimatedValue? FindGesture(string property, IReadOnlyList<string> choices) => property == "face" ? _glance.With(choices) : null;

    public bool IsShown(int part, bool shadow, bool flies = false) => _kinds[part] switch
    {
        Kind.Eye => _names[part].AsSpan(Eye.Length).TrimStart('_').SequenceEqual(Face == Calm ? "" : Face),
        Kind.Effect => _names[part].AsSpan(Effect.Length).SequenceEqual(_effect.Name),
        Kind.Spread => flies,
        Kind.Folded => !flies,
        Kind.Shadow => shadow,
        Kind.Hat => false,
        _ => true,
    };

    /// <summary>Whether the part belongs to the figure's shape, unlike its eyes, its effects and its shadow.</summary>
    public bool IsSolid(int part) => _kinds[part] is Kind.Always or Kind.Spread or Kind.Folded;

    public bool IsHat(int part) => _kinds[part] == Kind.Hat;

    private static Kind KindOf(PuppetFigure figure, string part) =>
        part == Eye || part.StartsWith(Eye + "_", StringComparison.Ordinal) ? Kind.Eye
        : part.StartsWith(Effect, StringComparison.Ordinal) ? Kind.Effect
        : part.EndsWith(Open, StringComparison.Ordinal) ? Kind.Spread
        : figure.IndexOf(part + Open) >= 0 ? Kind.Folded
        : part == "shadow" ? Kind.Shadow
        : part == Hat ? Kind.Hat
        : Kind.Always;

    /// <summary>A name that a track chooses by its place in the track's own list. At rest it has its first name.</summary>
    private sealed class Choice(string first) : AnimatedValue
    {
        private IReadOnlyList<string> _choices = [];
        private float _value = -1;

        public string Name => _value >= 0 && _value < _choices.Count ? _choices[(int)_value] : first;

        public override Vector4 Value
        {
            get => new(_value);
            set => _value = value.X;
        }

        public Choice With(IReadOnlyList<string> choices)
        {
            _choices = choices;
            return this;
        }
    }
}
