namespace Kelvar.LocalServices.Storage;

/// <summary>What belongs to no single account, such as a season or the guilds: one document for each class, named like it.</summary>
public sealed class SharedState(DocumentStore documents)
{
    public const string Shelf = "Shared";

    /// <summary>For looking only.</summary>
    /// <param name="key">Tells several documents of one class apart.</param>
    public T Read<T>(long? key = null) where T : class, new() => documents.Read<T>(NameOf<T>(key)) ?? new T();

    /// <summary>For changing, together with all else that the running command changes.</summary>
    public T Open<T>(long? key = null) where T : class, new() => documents.Open(NameOf<T>(key), () => new T());

    private static string NameOf<T>(long? key) => $"{Shelf}/{typeof(T).Name}{key}";
}
