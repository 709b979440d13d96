using System.Text.Json.Nodes;
using Kelvar.Data;
using Ombrel.LiveOps.Serialization;

namespace Kelvar;

/// <summary>A reference to content travels as "id|database", and one that names nothing as the empty text.</summary>
public sealed class BrimloDataReferenceConverter<TReference, TData> : IJValueConverter
    where TReference : DataReference<TData>, new()
    where TData : class, IComponent
{
    private const char Separator = '|';

    public JsonValue Serialize(object? value) =>
        JsonValue.Create(value is DataReference<TData> { Id.Length: > 0 } reference ? $"{reference.Id}{Separator}{reference.DatabaseId}" : "");

    public object Deserialize(JsonValue value)
    {
        var parts = value.ToString().Split(Separator);
        return new TReference { Id = parts[0], DatabaseId = parts.ElementAtOrDefault(1) ?? "" };
    }
}
