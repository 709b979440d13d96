using System.Globalization;
using System.Runtime.CompilerServices;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>
/// Numbers as the player's language writes them, such as "1,068", "0.5%" or "×5": whatever he reads comes from here. What is only called by
/// a number, such as an account, is handed over as text and stays as it is.
/// </summary>
public static class Numbers
{
    private static readonly Writer Language = new();

    public static string Write(long number) => Write($"{number}");

    /// <summary>Takes any interpolated text, such as $"{wave}: {name}".</summary>
    public static string Write(NumbersText text) => text.ToStringAndClear();

    /// <summary>The text with the values in the places of {0}, {1} and so on.</summary>
    public static string Fill(string text, params ReadOnlySpan<object?> values) => string.Format(Language, text, values);

    /// <summary>How many there are of something that stands beside it.</summary>
    public static string Times(double count) => Write($"×{count}");

    public static string Range(long least, long most) => least < most ? Write($"{least}–{most}") : Write(least);

    /// <summary>A part and its whole. Long numbers stand apart, as in "264,000 / 750,000", and short ones together, as in "160/250".</summary>
    public static string OutOf(double part, double whole) => Math.Max(part, whole) < 1000 ? Write($"{part}/{whole}") : Write($"{part} / {whole}");

    /// <param name="percent">Between 0 and 100.</param>
    public static string Percent(double percent) => Fill(Find("global_number_percent", "{0}%"), percent);

    /// <param name="magnitude">What is counted: K for thousands, M, B or T.</param>
    public static string Shorten(double count, string? magnitude) => Fill(Find($"global_number_{magnitude}", "{0}" + magnitude), count);

    private static string Find(string key, string otherwise) =>
        LocalizationManager.ContainsKey(key) ? LocalizationManager.GetLocalizedValue(key) : otherwise;

    /// <summary>The text that <see cref="Write(NumbersText)"/> is given.</summary>
    [InterpolatedStringHandler]
    public ref struct NumbersText(int literalLength, int formattedCount)
    {
        private DefaultInterpolatedStringHandler _text = new(literalLength, formattedCount, Language);

        public void AppendLiteral(string value) => _text.AppendLiteral(value);

        public void AppendFormatted<T>(T value, string? format = null) => _text.AppendFormatted(value, format);

        internal string ToStringAndClear() => _text.ToStringAndClear();
    }

    private sealed class Writer : IFormatProvider, ICustomFormatter
    {
        private NumberFormatInfo? _signs;

        public Writer() => LocalizationManager.Updated += () => _signs = null;

        /// <summary>Before any texts are loaded, numbers are English.</summary>
        private NumberFormatInfo Signs => _signs ??= new NumberFormatInfo
        {
            NumberGroupSeparator = Find("global_number_thousands", ","),
            NumberDecimalSeparator = Find("global_number_decimal", "."),
        };

        public object? GetFormat(Type? formatType) => formatType == typeof(ICustomFormatter) ? this : null;

        public string Format(string? format, object? value, IFormatProvider? formatProvider) => value switch
        {
            IFormattable number and not Enum when Convert.GetTypeCode(value) is >= TypeCode.SByte and <= TypeCode.Decimal =>
                number.ToString(string.IsNullOrEmpty(format) ? "#,0.##" : format, Signs),
            _ => value?.ToString() ?? "",
        };
    }
}
