namespace OmbrelNet.Framework;

public enum FileType : uint
{
    File = 0,
    Directory = 1,
}

public enum FileTime : uint
{
    Creation = 0,
    Access = 1,
    Write = 2,
}

/// <summary>One folder. Names are those of its own entries, never paths.</summary>
public interface IDirectory
{
    /// <summary>The path of an entry, or of the folder for the empty name; none where there is no such thing.</summary>
    string? Resolve(string name);

    bool Exists(FileType type, string name);

    IReadOnlyList<string> Scan(FileType type);

    DateTimeOffset GetTime(FileType type, FileTime time, string name);

    Stream Open(string name, FileMode mode, FileAccess access, FileShare share);

    IDirectory Open(string name, bool create);

    /// <summary>Writes a file as a whole, or leaves the old one as it is.</summary>
    void Replace(string name, Action<Stream> write);

    void Rename(FileType type, string oldName, string newName);

    void Remove(FileType type, string name, bool recurse);
}
