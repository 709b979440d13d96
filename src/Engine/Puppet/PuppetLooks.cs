using System.Numerics;

namespace Kelvar.Engine;

/// <summary>
/// Which of a figure's parts show. "eye_weary" takes the place of "eye" while the face is weary, "effect_breath" shows with the
/// effect "breath", and "wing_front_open" takes the place of "wing_front" in flight. All of them are values that animations set.
/// </summary>
internal sealed class PuppetLooks(PuppetFigure figure)
{
    private const string Eye = "eye";
    private const string Effect = "effect_";
    private const string Open = "_open";

    private readonly Kind[] _kinds = [.. figure.Parts.Select(part => KindOf(figure, part.Name))];
    private readonly string[] _names = [.. figure.Parts.Select(part => part.Name)];
    private readonly Choice _face = new("rest");
    private readonly Choice _effect = new("none");
    private readonly Choice _flight = new("");

    private enum Kind
    {
        Always,
        Eye,
        Effect,
        Spread,
        Folded,
        Shadow,
    }

    public AnimatedValue? FindValue(string part, string property, IReadOnlyList<string> choices) => (part, property) switch
    {
        ("", "face") => _face.With(choices),
        ("", "effect") => _effect.With(choices),
        ("", "flight") => _flight,
        _ => null,
    };

    public bool IsShown(int part, bool shadow) => _kinds[part] switch
    {
        Kind.Eye => _names[part].AsSpan(Eye.Length).TrimStart('_').SequenceEqual(_face.Name == "rest" ? "" : _face.Name),
        Kind.Effect => _names[part].AsSpan(Effect.Length).SequenceEqual(_effect.Name),
        Kind.Spread => _flight.Value.X >= 0.5f,
        Kind.Folded => _flight.Value.X < 0.5f,
        Kind.Shadow => shadow,
        _ => true,
    };

    private static Kind KindOf(PuppetFigure figure, string part) =>
        part == Eye || part.StartsWith(Eye + "_", StringComparison.Ordinal) ? Kind.Eye
        : part.StartsWith(Effect, StringComparison.Ordinal) ? Kind.Effect
        : part.EndsWith(Open, StringComparison.Ordinal) ? Kind.Spread
        : figure.IndexOf(part + Open) >= 0 ? Kind.Folded
        : part == "shadow" ? Kind.Shadow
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
