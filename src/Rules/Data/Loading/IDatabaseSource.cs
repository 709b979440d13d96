namespace Kelvar.Data;

/// <summary>Where content databases come from. The game asks its server.</summary>
public interface IDatabaseSource
{
    /// <summary>Fetches a database, however long that takes; null when the server has nothing to give.</summary>
    Task<DownloadedDatabase?> Download(string remoteKey);
}

/// <summary>A database as it came from the server, with the hash by which the server knows this content.</summary>
public sealed record DownloadedDatabase(string Text, string Hash);
