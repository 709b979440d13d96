using Kelvar.Data;

namespace Kelvar;

/// <summary>
/// Refers to a content record by the name of its entity and the key of its database. It is looked up when it is first read;
/// once found, it is kept even when the databases are loaded anew.
/// </summary>
public class DataReference<T> where T : class, IComponent
{
    private T? _data;

    public string? Id { get; set; }

    public string? DatabaseId { get; set; }

    /// <summary>The record; none while its database isn't loaded or doesn't have it.</summary>
    public T? Data => _data ??= Find();

    private T? Find() =>
        Id != null && DatabaseManager.GetDatabaseByKey(DatabaseId, out var database)
            ? database.GetEntityByName(Id)?.GetComponent<T>()
            : null;
}
