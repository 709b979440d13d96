using System.Collections;
using System.Globalization;
using System.Reflection;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Finds numbers that make no sense: prices and times of nothing, and a least above its most.</summary>
public static class NumberCheck
{
    /// <summary>Those in an object and in all that is inside it.</summary>
    public static IEnumerable<string> FindSenseless(object holder) => Fields.Within(holder).SelectMany(Check);

    private static IEnumerable<string> Check(object holder)
    {
        if (holder is Price price && (price.Currency == Currency.Free) != (price.Amount == 0))
        {
            yield return $"A price is either above 0 or \"0 Free\", not \"{price.Amount.ToString(CultureInfo.InvariantCulture)} {price.Currency}\".";
        }

        var fields = Fields.Of(holder.GetType()).ToDictionary(field => field.Name);
        double? Number(string name) => In(fields.GetValueOrDefault(name)?.GetValue(holder)) is [var number] ? number : null;

        foreach (var (name, field) in fields)
        {
            var most = name.Replace("Min", "Max").Replace("Least", "Most");
            if (field.IsDefined(typeof(PositiveAttribute)) && field.GetValue(holder) is { } value && In(value).DefaultIfEmpty().Any(number => number <= 0))
            {
                yield return $"{holder.GetType().Name}.{name} must be above 0.";
            }

            if (most != name && Number(name) > Number(most))
            {
                yield return $"{holder.GetType().Name}.{name} is {Number(name)}, and {most} only {Number(most)}.";
            }

            if (name.StartsWith("Has", StringComparison.Ordinal) && field.GetValue(holder) is true && Number(name[3..]) <= 0)
            {
                yield return $"{holder.GetType().Name}.{name[3..]} must be above 0, or {name} be left out.";
            }
        }
    }

    private static List<double> In(object? value) => value switch
    {
        int whole => [whole],
        double real => [real],
        IDictionary map => [.. map.Values.Cast<object?>().SelectMany(In)],
        string => [],
        IEnumerable list => [.. list.Cast<object?>().SelectMany(In)],
        _ => [],
    };
}
