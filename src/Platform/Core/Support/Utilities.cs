using System.Globalization;

namespace Ombrel.Support;

public static class ObjectUtilities
{
    /// <summary>The value's text, the same on every machine.</summary>
    public static string ToInvariantString(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
}

public static class StringUtilities
{
    public static string AddExtension(string? input, string? extension) =>
        string.IsNullOrEmpty(extension) ? input ?? "" : $"{input}.{extension}";
}

public static class ExceptionExtensions
{
    /// <summary>The only failure inside, or the whole when there are several.</summary>
    public static Exception Unwrap(this AggregateException aggregate) =>
        aggregate.InnerExceptions is [var only] ? only : aggregate;
}
