using Kelvar.Data;

namespace Kelvar;

/// <summary>Refers to a content record by the name of its entity and the key of its database.</summary>
public class DataReference<T> where T : class, IComponent
{
    private T? _data;

    public string? Id { get; set; }

    public string? DatabaseId { get; set; }

    /// <summary>The record; none while its database isn't loaded or doesn't have it. Once found, it is kept even when the databases are loaded anew.</summary>
    public T? FindIn(EcsDatabase? database) => _data ??= database?.GetEntityByName(Id)?.GetComponent<T>();
}
