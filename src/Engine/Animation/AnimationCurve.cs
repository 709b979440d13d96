using System.Globalization;

namespace Kelvar.Engine;

/// <summary>A value at a time, and the way it is reached from the key before.</summary>
public readonly record struct CurveKey(float Time, float Value, Ease Ease = Ease.Smooth);

/// <summary>A value that changes over time along its keys. Written as "0:1 0.2:1.3:OutBack 0.5:1": time, value, ease.</summary>
public sealed class AnimationCurve
{
    private readonly CurveKey[] _keys;

    public AnimationCurve(params CurveKey[] keys)
    {
        for (var i = 1; i < keys.Length; i++)
        {
            if (keys[i].Time < keys[i - 1].Time)
            {
                throw new FormatException($"The key at {keys[i].Time} comes after the one at {keys[i - 1].Time}. Order the keys by time.");
            }
        }

        _keys = keys;
    }

    /// <summary>The straight line from 0 to 1 in one second.</summary>
    public static AnimationCurve Line { get; } = new(new CurveKey(0, 0), new CurveKey(1, 1, Ease.Linear));

    /// <summary>The time of the last key, in seconds.</summary>
    public float Length => _keys.Length == 0 ? 0 : _keys[^1].Time;

    public CurveKey this[int index] => _keys[index];

    /// <summary>The value at a time. It stays at the outer keys' values before and after them.</summary>
    public float Evaluate(float time)
    {
        if (_keys.Length == 0)
        {
            return 0;
        }

        var next = 0;
        while (next < _keys.Length && _keys[next].Time <= time)
        {
            next++;
        }

        if (next == 0 || next == _keys.Length)
        {
            return _keys[next == 0 ? 0 : ^1].Value;
        }

        var (from, to) = (_keys[next - 1], _keys[next]);
        return from.Value + (to.Value - from.Value) * Easing.Apply(to.Ease, (time - from.Time) / (to.Time - from.Time));
    }

    /// <summary>Reads the written form.</summary>
    /// <exception cref="FormatException">The text is no list of keys. The message says which part.</exception>
    public static AnimationCurve Parse(string text) => new([.. SplitKeys(text).Select(ParseKey)]);

    internal static string[] SplitKeys(string text) =>
        text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);

    private static CurveKey ParseKey(string text)
    {
        var (time, value, ease) = SplitKey(text);
        return new CurveKey(time, ParseNumber(value, text), ease);
    }

    /// <summary>Splits "time:value" or "time:value:ease".</summary>
    internal static (float Time, string Value, Ease Ease) SplitKey(string text)
    {
        var parts = text.Split(':');
        var ease = Ease.Smooth;
        if (parts.Length is < 2 or > 3 || (parts.Length == 3 && !Enum.TryParse(parts[2], ignoreCase: true, out ease)))
        {
            throw new FormatException($"\"{text}\" is no key. Write time:value or time:value:ease, with one of these for ease: {string.Join(", ", Enum.GetNames<Ease>())}.");
        }

        return (ParseNumber(parts[0], text), parts[1], ease);
    }

    internal static float ParseNumber(string number, string key) =>
        float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new FormatException($"\"{number}\" in the key \"{key}\" is no number.");
}
