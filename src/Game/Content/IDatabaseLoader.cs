using Zodireru.Toolbox;

namespace Kelvar.Data;

/// <summary>Brings the content databases of the running game.</summary>
public interface IDatabaseLoader
{
    /// <summary>Whether the loader can load now.</summary>
    bool Ready { get; }

    /// <summary>Takes the hashes of the content that the server has now; false when they are the known ones.</summary>
    bool UpdateManifest(Dictionary<string, string> databaseHashes);

    /// <summary>Loads a database without its indexes. The failure is a text.</summary>
    Promise<EcsDatabase, string> AsyncLoadDatabase(DatabaseKind kind);
}
