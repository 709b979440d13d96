using Kelvar.Data;
using Ombrel.LiveOps.Serialization;

namespace Kelvar;

/// <summary>A reference to content travels as "id|database", and one that names nothing as the empty text.</summary>
public sealed class BrimloDataReferenceConverter<TReference, TData> : IJsonConverter
    where TReference : DataReference<TData>, new()
    where TData : class, IComponent
{
    private const char Separator = '|';

    public string Serialize(object? value) =>
        value is DataReference<TData> { Id.Length: > 0 } reference ? $"{reference.Id}{Separator}{reference.DatabaseId}" : "";

    public object Deserialize(string json)
    {
        var parts = json.Split(Separator);
        return new TReference { Id = parts[0], DatabaseId = parts.ElementAtOrDefault(1) ?? "" };
    }
}
