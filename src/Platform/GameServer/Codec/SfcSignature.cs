using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using Ombrel.Polyfill;
using OmbrelNet.GameServer;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Signs requests, so that the game server can tell who made them and that nobody has changed them.</summary>
public static class SfcSignature
{
    private const int LongestNumber = 20;

    /// <summary>Signs a request: with all its values but the signature itself, in the order of their keys.</summary>
    /// <param name="salt">What the server gave the session at its login.</param>
    /// <param name="integrityText">What all clients and the server share.</param>
    public static string GenerateHash(SfcRequest request, string? salt, string integrityText, bool enumToLower)
    {
        using var text = new SfcWriter();
        var added = new AddedValues(request.Id, salt, integrityText);
        foreach (var member in RecordMembers.Of(request.GetType()).Writable)
        {
            if (IsSigned(member.Key))
            {
                added.WriteBefore(member.Key, text);
                WriteHash(member.Accessor.Get(request), text, enumToLower);
            }
        }

        return added.Finish(text);
    }

    /// <summary>The signature that a received request should carry.</summary>
    public static string GenerateHash(string command, Map content, string? salt, string integrityText)
    {
        using var text = new SfcWriter();
        var added = new AddedValues(command, salt, integrityText);
        foreach (var (key, value) in SortedEntries(content))
        {
            if (IsSigned(key))
            {
                added.WriteBefore(key, text);
                WriteHash(value, text, enumToLower: true);
            }
        }

        return added.Finish(text);
    }

    /// <summary>Appends the text of one value, as the signature sees it.</summary>
    public static void WriteHash(object? value, SfcWriter output, bool enumToLower)
    {
        switch (value)
        {
            case null:
                break;
            case bool flag:
                WriteText(output, flag ? "true" : "false");
                break;
            case string text:
                WriteText(output, text);
                break;
            case byte or short or int or long:
                WriteNumber(output, (IUtf8SpanFormattable)value);
                break;
            case Enum member:
                WriteText(output, SfcRecords.GetEnumId(member.GetType(), member, enumToLower));
                break;
            case Guid id:
                WriteText(output, id.ToString());
                break;
            case DateTimeOffset time:
                WriteNumber(output, time.ToUnixTimeMilliseconds());
                break;
            case IDictionary map:
                WriteMapHash(output, map, enumToLower);
                break;
            case IEnumerable list:
                WriteListHash(output, list, enumToLower);
                break;
            default:
                WriteRecordHash(output, value, enumToLower);
                break;
        }
    }

    private static bool IsSigned(string key) => key != "h" && !IsPrivate(key);

    private static bool IsPrivate(string key) => key.StartsWith('_');

    private static void WriteMapHash(SfcWriter output, IDictionary map, bool enumToLower)
    {
        foreach (var (key, value) in SortedEntries(map))
        {
            if (!IsPrivate(key))
            {
                WriteHash(value, output, enumToLower);
            }
        }
    }

    private static void WriteListHash(SfcWriter output, IEnumerable list, bool enumToLower)
    {
        foreach (var element in list)
        {
            WriteHash(element, output, enumToLower);
        }
    }

    private static void WriteRecordHash(SfcWriter output, object record, bool enumToLower)
    {
        if (SfcRecords.FindSerializer(record.GetType()) is { } serializer)
        {
            WriteMapHash(output, serializer.Serialize(record), enumToLower);
            return;
        }

        foreach (var member in RecordMembers.Of(record.GetType()).Writable)
        {
            if (!IsPrivate(member.Key))
            {
                WriteHash(member.Accessor.Get(record), output, enumToLower);
            }
        }
    }

    private static (string Key, object? Value)[] SortedEntries(IDictionary map)
    {
        var entries = new (string Key, object? Value)[map.Count];
        var count = 0;
        foreach (DictionaryEntry entry in map)
        {
            entries[count++] = (SfcRecords.ConvertKeyToServer(entry.Key), entry.Value);
        }

        entries.AsSpan().Sort(static (left, right) => string.CompareOrdinal(left.Key, right.Key));
        return entries;
    }

    private static void WriteText(SfcWriter output, string? text)
    {
        if (text != null)
        {
            EncodingPolyfill.UTF8NoBom.GetBytes(text, output.Take(EncodingPolyfill.UTF8NoBom.GetByteCount(text)));
        }
    }

    private static void WriteNumber(SfcWriter output, IUtf8SpanFormattable number)
    {
        Span<byte> digits = stackalloc byte[LongestNumber];
        number.TryFormat(digits, out var length, default, CultureInfo.InvariantCulture);
        output.Add(digits[..length]);
    }

    /// <summary>What is signed besides the request's own values. Each takes its place among them by its key.</summary>
    private struct AddedValues(string command, string? salt, string integrityText)
    {
        private int _written;

        public void WriteBefore(string key, SfcWriter output)
        {
            while (_written < 3)
            {
                var (next, value) = Next();
                var order = string.CompareOrdinal(next, key);
                if (order == 0)
                {
                    throw new ArgumentException($"A request cannot have a member with the key \"{key}\": the signature needs it.");
                }

                if (order > 0)
                {
                    return;
                }

                WriteText(output, value);
                _written++;
            }
        }

        public string Finish(SfcWriter output)
        {
            for (; _written < 3; _written++)
            {
                WriteText(output, Next().Value);
            }

            return Convert.ToHexStringLower(MD5.HashData(output.Written));
        }

        private readonly (string Key, string? Value) Next() => _written switch
        {
            0 => ("command", command),
            1 => ("salt", salt),
            _ => ("secret", integrityText),
        };
    }
}
