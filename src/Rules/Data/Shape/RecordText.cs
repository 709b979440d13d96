using System.Globalization;
using System.Text;

namespace Kelvar.Data;

/// <summary>Builds the one-line text of a record for logs and messages: its name and the fields that are set.</summary>
public sealed class RecordText(string record)
{
    private readonly StringBuilder _text = new StringBuilder(record).Append('(');
    private bool _hasField;

    public RecordText Add(string field, object? value)
    {
        if (value is null)
        {
            return this;
        }

        _text.Append(_hasField ? ", " : "").Append(field).Append(": ").Append(value switch
        {
            double number => number.ToString("G15", CultureInfo.InvariantCulture),
            string text => text,
            System.Collections.IDictionary => "Map",
            System.Collections.IList => "List",
            _ => value.ToString(),
        });
        _hasField = true;
        return this;
    }

    public override string ToString() => $"{_text})";
}
