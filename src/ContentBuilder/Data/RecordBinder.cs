/*
 * Turns nodes of the data files into typed records by reflection. Bind makes a record, and Fill
 * looks up each field of the node among the properties marked with FieldAttribute and sets it to
 * what Value makes of it. Value chooses the conversion by the property's type and comes back to
 * itself or to Fill for what lists, maps and nested records hold, while single values end in
 * Scalar. The properties found for a type are kept in KnownFields, which all calls share.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Fills records from data files. Fields have their names from the code, in any letter case; enumerations are written by name.</summary>
public static class RecordBinder
{
    /// <summary>Looking for attributes takes long, and there are many records of each type.</summary>
    private static readonly ConcurrentDictionary<Type, PropertyInfo[]> KnownFields = new();

    public static T Bind<T>(DataNode node) where T : IRecord, new() => Fill(new T(), node);

    public static T Fill<T>(T record, DataNode node) where T : IRecord
    {
        // A node with text of its own has no fields to go through, so it has to be the short form
        // of two words.
        if (node.Text is { } text)
        {
            FillFromWords(record, node, text);
            return record;
        }

        foreach (var (name, value) in node.Fields)
        {
            // The type of the object counts here, not T: for a nested record Value calls Fill with
            // T as IRecord, which would not show the record's own fields.
            var property = FieldsOf(record.GetType()).FirstOrDefault(field => field.Name.Equals(name.Text, StringComparison.OrdinalIgnoreCase))
                ?? throw name.Mistake($"{record.GetType().Name} has no field \"{name.Text}\". {Suggest(name.Text, FieldsOf(record.GetType()).Select(field => field.Name))}");
            // The zero is refused before anything is set, and just for fields marked with
            // LimitAttribute. A written -1 passes on to Value like other numbers.
            property.SetValue(record, property.IsDefined(typeof(LimitAttribute)) && value.Text == "0"
                ? throw value.Mistake($"At 0 there would be no limit. Leave \"{name.Text}\" out if that is meant, or write -1 to lift one that holds for others.")
                : Value(value, property.PropertyType));
        }

        return record;
    }

    /// <summary>
    /// Properties without FieldAttribute are left out, so naming one in a data file is a mistake.
    /// FillFromWords depends on the order of this array.
    /// </summary>
    public static IEnumerable<PropertyInfo> FieldsOf(Type record) =>
        KnownFields.GetOrAdd(record, static type => [.. type.GetProperties().Where(static property => property.IsDefined(typeof(FieldAttribute)))]);

    /// <summary>Helps with a word that is not among the known ones.</summary>
    public static string Suggest(string? word, IEnumerable<string> known)
    {
        var nearest = known.OrderBy(candidate => Spelling.Distance(candidate, word ?? "")).Take(3);
        return $"Did you mean {string.Join(", ", nearest)}?";
    }

    /// <summary>
    /// A string may come out as null when the node has no text, whereas Scalar is given
    /// RequireText. Lists and maps need a constructor without parameters and have their element
    /// types read from the generic arguments, as with List&lt;int&gt;.
    /// </summary>
    public static object? Value(DataNode node, Type type)
    {
        if (type == typeof(string))
        {
            return node.Text;
        }

        if (typeof(IDictionary).IsAssignableFrom(type))
        {
            return Map(node, type);
        }

        if (typeof(IList).IsAssignableFrom(type))
        {
            var list = (IList)Activator.CreateInstance(type)!;
            foreach (var element in node.Elements)
            {
                list.Add(Value(element, type.GenericTypeArguments[0]));
            }

            return list;
        }

        return typeof(IRecord).IsAssignableFrom(type)
            ? Fill((IRecord)Activator.CreateInstance(type)!, node)
            : Scalar(node, node.RequireText(), type);
    }

    /// <summary>Costs and prices, which are a kind and a number, can be written as "100 Coin".</summary>
    private static void FillFromWords(IRecord record, DataNode node, string text)
    {
        var words = text.Split(' ');
        // The record must have exactly two fields, the enumeration declared first, though the text
        // names it last: "100 Coin" puts 100 into the second field and Coin into the first. A
        // doubled space makes three words and is refused.
        if (words.Length != 2 || FieldsOf(record.GetType()).ToArray() is not [{ PropertyType.IsEnum: true } kind, var number])
        {
            throw node.Mistake($"Here belong the fields of {record.GetType().Name}, not \"{text}\".");
        }

        number.SetValue(record, Scalar(node, words[0], number.PropertyType));
        kind.SetValue(record, Scalar(node, words[1], kind.PropertyType));
    }

    private static IDictionary Map(DataNode node, Type type)
    {
        var map = (IDictionary)Activator.CreateInstance(type)!;
        foreach (var (key, value) in node.Fields)
        {
            // Keys are converted like values, so a map can have an enumeration or a number as its
            // key.
            map.Add(Value(key, type.GenericTypeArguments[0])!, Value(value, type.GenericTypeArguments[1]));
        }

        return map;
    }

    private static object Scalar(DataNode node, string text, Type type)
    {
        if (type.IsEnum)
        {
            // TryParse also accepts numbers that belong to no member, so IsDefined has to turn
            // those away.
            return Enum.TryParse(type, text, ignoreCase: true, out var member) && Enum.IsDefined(type, member)
                ? member
                : throw node.Mistake($"\"{text}\" is no {type.Name}. {Suggest(text, Enum.GetNames(type))}");
        }

        if (type == typeof(bool))
        {
            return text switch
            {
                "true" or "yes" => true,
                "false" or "no" => false,
                _ => throw node.Mistake($"Here belongs yes or no, not \"{text}\"."),
            };
        }

        try
        {
            // The invariant culture reads "1.5" alike on every machine. For an int, "1.5" fails by
            // its format and "3000000000" by overflow, and both end as a mistake of the node.
            return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
        }
        catch (Exception mistake) when (mistake is FormatException or OverflowException)
        {
            throw node.Mistake($"Here belongs {(type == typeof(double) ? "a number" : "a whole number")}, not \"{text}\".");
        }
    }
}
