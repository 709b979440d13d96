/*
 * Walks an object and what lies inside it, and yields a message for each number that contradicts
 * its attributes, its name or the values beside it. FindSenseless hands each object to Check,
 * which first looks at prices and date spans and then at the properties one by one. Values pass
 * through In, which flattens a number, list or map into doubles, so that one test serves single
 * values and collections. FindTurns applies FindTurn and FindLeap to graded series, and
 * NeighbourCheck.FindOdd judges maps. Nothing is kept between objects, and the messages arise
 * lazily as the caller enumerates.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Finds numbers that make no sense: prices and times of nothing, a least above its most, and steps that turn back.</summary>
public static class NumberCheck
{
    /// <summary>
    /// The check uses &gt;=, so 99 itself is reported and 98.99 is not.
    /// </summary>
    private const int MostDollars = 99;

    /// <summary>How the names of numbers end that are at most 1.</summary>
    private static readonly string[] Shares = ["Share", "Perc", "Percentage"];

    /// <summary>
    /// Counted in pairs, so a list needs three numbers of one sign before a leap can be found.
    /// </summary>
    private const int FewestSteps = 2;
    /// <summary>
    /// Asked of the entries of a map and again of the numbers found in them, since values that are
    /// no numbers drop out.
    /// </summary>
    private const int FewestWeights = 4;
    /// <summary>
    /// Compares the factor of the steepest step with that of the second steepest, not with the
    /// numbers themselves.
    /// </summary>
    private const int MostTimesAsSteep = 6;
    private const int HoursOfDay = 24;
    private const int MinutesOfDay = 1440;

    /// <summary>In days. Only what costs play money may be that rare.</summary>
    private const int LongestCooldown = 365;
    /// <summary>
    /// Holds wherever there is no Price property in RealCash, also where there is no price.
    /// </summary>
    private const int LongestUsualCooldown = 14;

    /// <summary>Those in an object and in all that is inside it.</summary>
    public static IEnumerable<string> FindSenseless(object holder) => Fields.Within(holder).SelectMany(Check);

    /// <summary>
    /// The tests are independent of each other, so one object can yield several messages.
    /// </summary>
    private static IEnumerable<string> Check(object holder)
    {
        // True when just one of the two holds: "5 Free" and 0 of a currency are both reported,
        // while "0 Free" passes.
        if (holder is Price price && (price.Currency == Currency.Free) != (price.Amount == 0))
        {
            yield return $"A price is either above 0 or \"0 Free\", not \"{price.Amount.ToString(CultureInfo.InvariantCulture)} {price.Currency}\".";
        }

        if (holder is Price { Currency: not Currency.RealCash } pieces && pieces.Amount % 1 != 0)
        {
            yield return $"{pieces.Currency} is paid in whole pieces, not {pieces.Amount.ToString(CultureInfo.InvariantCulture)}. Is RealCash meant?";
        }

        if (holder is Price { Currency: Currency.RealCash, Amount: >= MostDollars } dollars)
        {
            yield return $"{dollars.Amount.ToString(CultureInfo.InvariantCulture)} RealCash are dollars. Write 4.99 for 499 cents.";
        }

        var fields = Fields.Of(holder.GetType()).ToDictionary(field => field.Name);
        // An end equal to its start is reported too. When either date is missing or null, the test
        // is skipped.
        if (fields.GetValueOrDefault("From")?.GetValue(holder) is DateTime from && fields.GetValueOrDefault("Until")?.GetValue(holder) is DateTime until && until <= from)
        {
            yield return $"{holder.GetType().Name}.Until is {until:yyyy-MM-dd}, and From {from:yyyy-MM-dd}, so it never comes. Check both.";
        }

        // Gives a number only if the property holds exactly one. A missing property, null or a
        // longer list gives null, and as comparisons with null are false, the tests below then
        // stay silent.
        double? Number(string name) => In(fields.GetValueOrDefault(name)?.GetValue(holder)) is [var number] ? number : null;

        var longest = fields.GetValueOrDefault("Price")?.GetValue(holder) is Price { Currency: Currency.RealCash } ? LongestCooldown : LongestUsualCooldown;
        foreach (var (name, field) in fields)
        {
            // Derives the name of the partner that holds the upper end: "MinLevel" gives
            // "MaxLevel". A name without such a part stays as it is, which marks it as having no
            // partner.
            var most = name.Replace("Min", "Max").Replace("Least", "Most").Replace("InitialValue", "BaseMaxValue");
            // In a list the smallest number counts. Null is skipped, but an empty list becomes 0
            // through DefaultIfEmpty and is reported. An AtLeast of 0 still demands a number above
            // 0.
            if (Fields.MarkOf<PositiveAttribute>(field) is { } bound && field.GetValue(holder) is { } value && In(value).DefaultIfEmpty().Min() is var least && (least <= 0 || least < bound.AtLeast))
            {
                yield return $"{holder.GetType().Name}.{name} must be {(bound.AtLeast > 0 ? $"{bound.AtLeast} or more" : "above 0")}, not {least.ToString(CultureInfo.InvariantCulture)}.";
            }

            // An AtMost of 0 sets no upper limit. Null becomes 0 here, which can't exceed a
            // positive limit.
            if (Fields.MarkOf<PositiveAttribute>(field) is { AtMost: > 0 and var top } && In(field.GetValue(holder)).DefaultIfEmpty().Max() is var highest && highest > top)
            {
                yield return $"{holder.GetType().Name}.{name} is at most {top}, not {highest.ToString(CultureInfo.InvariantCulture)}.";
            }

            if (Fields.MarkOf<UsualAttribute>(field) is { IsShared: false } usual && Number(name) is > 0 and { } own && usual.IsFarFrom(own))
            {
                yield return $"{holder.GetType().Name}.{name} is {own.ToString(CultureInfo.InvariantCulture)}, and was about {usual.Amount.ToString(CultureInfo.InvariantCulture)} so far. Check digits and unit. If it is meant, say so in the class {holder.GetType().Name}.";
            }

            // Names that don't end in "Minutes" are read as hours. A CooldownMinutes of 43200 is
            // 43200 / 1440 = 30 days, which passes only beside a RealCash price.
            if (name.StartsWith("Cooldown", StringComparison.Ordinal) && Number(name) / (name.EndsWith("Minutes", StringComparison.Ordinal) ? MinutesOfDay : HoursOfDay) is { } days && days > longest)
            {
                yield return $"{holder.GetType().Name}.{name} is {days:0} days, and nobody waits for more than {longest}. Write {(name.EndsWith("Minutes", StringComparison.Ordinal) ? "minutes" : "hours")}.";
            }

            if (most != name && Number(name) > Number(most))
            {
                yield return $"{holder.GetType().Name}.{name} is {Number(name)}, and {most} only {Number(most)}.";
            }

            foreach (var (what, turn) in FindTurns(field, holder))
            {
                yield return $"{holder.GetType().Name}.{name}: After the {what} {turn.Before} comes {turn.After}, which is out of line. Check both.";
            }

            // Only maps are judged this way, not lists. With 10, 12, 9 and 200, FindOdd takes 12
            // as usual and as next highest, and gives position 3, as 200 is above 8 × 12 and 4 ×
            // 12.
            if (field.GetValue(holder) is IDictionary { Count: >= FewestWeights } && In(field.GetValue(holder)) is { Count: >= FewestWeights } weights && NeighbourCheck.FindOdd(weights) is >= 0 and var odd)
            {
                yield return $"{holder.GetType().Name}.{name}: {weights[odd].ToString(CultureInfo.InvariantCulture)} is far above all others there. Check the number.";
            }

            // Exactly 1 passes, as the whole.
            if (Array.Exists(Shares, end => name.EndsWith(end, StringComparison.Ordinal)) && Number(name) > 1)
            {
                yield return $"{holder.GetType().Name}.{name} is a share. Write 0.2 for 20%, not {Number(name)}.";
            }

            // Cuts off "Has" to find the number that belongs to the switch: HasLimit goes with
            // Limit. Without such a property nothing is reported.
            if (name.StartsWith("Has", StringComparison.Ordinal) && field.GetValue(holder) is true && Number(name[3..]) <= 0)
            {
                yield return $"{holder.GetType().Name}.{name[3..]} must be above 0, or {name} be left out.";
            }

            if (name.StartsWith("Has", StringComparison.Ordinal) && field.GetValue(holder) is false && Number(name[3..]) > 0)
            {
                yield return $"{holder.GetType().Name}.{name[3..]} counts only with \"{char.ToLowerInvariant(name[0])}{name[1..]}: yes\".";
            }
        }
    }

    /// <summary>Where the numbers of a list, or those in its entries, go against their way.</summary>
    private static IEnumerable<(string What, (double Before, double After) Turn)> FindTurns(PropertyInfo field, object holder)
    {
        // The properties are taken from the type of the first entry and read from each one, so the
        // entries must share them. Strings are kept out, as they are enumerable too.
        var entries = field.GetValue(holder) is IEnumerable list and not string ? list.OfType<IRecord>().ToList() : [];
        // Makes one series per graded property, with its values in the order of the entries. An
        // entry where it is null adds no number.
        var series = entries.Count == 0 ? [] : Fields.Of(entries[0].GetType()).Where(IsGraded)
            .Select(inside => (inside.Name, Numbers: entries.SelectMany(entry => In(inside.GetValue(entry))).ToList()));
        // A mark on the property itself goes first, and the entries are then not looked into.
        return from one in IsGraded(field) ? [(field.Name, In(field.GetValue(holder)))] : series
               let turn = FindTurn(one.Numbers)
               where turn is not null
               select (one.Name, turn.Value);

        static bool IsGraded(PropertyInfo field) => Fields.MarkOf<GradedAttribute>(field) is not null;
    }

    /// <summary>The first two neighbours that go against the way from the first number to the last, or lie much farther apart than all others.</summary>
    public static (double Before, double After)? FindTurn(IReadOnlyList<double> numbers)
    {
        // In 1, 5, 3, 10 the way is up, so the pair 5 and 3 is returned. Equal neighbours are no
        // turn. When the first and last number are equal the way is 0, and only a leap can be
        // found.
        var way = numbers.Count == 0 ? 0 : Math.Sign(numbers[^1] - numbers[0]);
        var pairs = numbers.Zip(numbers.Skip(1)).ToList();
        // The cast to a nullable pair makes FirstOrDefault give null when there is no turn,
        // instead of a pair of zeros that would hide the search for a leap.
        return pairs.Where(pair => Math.Sign(pair.Second - pair.First) == -way && way != 0).Cast<(double, double)?>().FirstOrDefault() ?? FindLeap(pairs);
    }

    /// <summary>What a zero too many makes of the last number of a list.</summary>
    public static (double Before, double After)? FindLeap(List<(double Before, double After)> pairs)
    {
        // Pairs with a zero or a change of sign are dropped, as their quotient would be infinite
        // or negative.
        var steps = pairs.Where(static pair => pair.Before * pair.After > 0).OrderByDescending(TimesOf).ToList();
        // In 100, 200, 300, 4000 the factors are 2, 1.5 and about 13.3. As 13.3 is above 6 × 2,
        // the pair 300 and 4000 is returned.
        return steps.Count >= FewestSteps && TimesOf(steps[0]) > MostTimesAsSteep * TimesOf(steps[1]) ? steps[0] : null;

        // Takes the larger of both quotients, so that halving and doubling are equally steep.
        static double TimesOf((double Before, double After) pair) => Math.Max(pair.Before / pair.After, pair.After / pair.Before);
    }

    /// <summary>
    /// Only int and double count as numbers; other numeric types give an empty list. Maps must be
    /// matched before IEnumerable, since enumerating one gives pairs of key and value, in which no
    /// number would be found.
    /// </summary>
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
