using System.Numerics;

namespace Kelvar.Engine;

/// <summary>What a track sets: a property of a part, the same for all states that move it.</summary>
public sealed class AnimationTarget(string part, string property)
{
    private readonly List<string> _choices = [];

    public string Part { get; } = part;

    public string Property { get; } = property;

    /// <summary>The texts that tracks switch between, such as pictures. Empty for numbers.</summary>
    public IReadOnlyList<string> Choices => _choices;

    internal int AddChoice(string text)
    {
        var index = _choices.IndexOf(text);
        if (index < 0)
        {
            index = _choices.Count;
            _choices.Add(text);
        }

        return index;
    }
}

/// <summary>The course of one value during a state: over the state's time, or over the value of a parameter.</summary>
public sealed class AnimationTrack
{
    private readonly AnimationCurve[] _channels;

    private AnimationTrack(AnimationCurve[] channels)
    {
        _channels = channels;
    }

    /// <summary>Index of the parameter that moves the track in place of time, or -1.</summary>
    public int Parameter { get; init; } = -1;

    /// <summary>Seconds after which the track goes round on its own, or 0.</summary>
    public float Period { get; init; }

    /// <summary>Seconds by which the track lags behind the state.</summary>
    public float Delay { get; init; }

    public float Length => _channels[0].Length;

    public Vector4 Evaluate(float time)
    {
        time -= Delay;
        if (Period > 0)
        {
            time -= MathF.Floor(time / Period) * Period;
        }

        var value = new Vector4(_channels[0].Evaluate(time));
        for (var i = 1; i < _channels.Length; i++)
        {
            value[i] = _channels[i].Evaluate(time);
        }

        return value;
    }

    /// <summary>Reads keys whose values are numbers ("2" or "0,4"), colours ("#FFC845") or texts.</summary>
    internal static AnimationTrack Parse(string keys, AnimationTarget target, int parameter = -1, float period = 0, float delay = 0)
    {
        var texts = AnimationCurve.SplitKeys(keys);
        if (texts.Length == 0)
        {
            throw new FormatException($"\"{target.Property}\" has no keys.");
        }

        var values = texts.Select(text => ParseKey(text, target)).ToArray();
        var width = values[0].Channels.Length;
        if (values.Any(key => key.Channels.Length != width) || (target.Choices.Count > 0 && texts.Any(IsNumber)))
        {
            throw new FormatException($"The keys of \"{target.Property}\" are of different kinds: \"{keys}\".");
        }

        var channels = Enumerable.Range(0, width)
            .Select(i => new AnimationCurve([.. values.Select(key => new CurveKey(key.Time, key.Channels[i], key.Ease))]));
        return new AnimationTrack([.. channels]) { Parameter = parameter, Period = period, Delay = delay };
    }

    private static (float Time, float[] Channels, Ease Ease) ParseKey(string text, AnimationTarget target)
    {
        var (time, value, ease) = AnimationCurve.SplitKey(text);
        if (value.StartsWith('#'))
        {
            var color = Color.Parse(value);
            return (time, [color.R, color.G, color.B, color.A], ease);
        }

        return IsNumber(text)
            ? (time, [.. value.Split(',').Select(number => AnimationCurve.ParseNumber(number, text))], ease)
            : (time, [target.AddChoice(value)], Ease.Step);
    }

    private static bool IsNumber(string key)
    {
        var value = key.AsSpan(key.IndexOf(':') + 1);
        return value.Length > 0 && (char.IsAsciiDigit(value[0]) || value[0] is '-' or '.');
    }
}
