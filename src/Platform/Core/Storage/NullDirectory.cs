namespace OmbrelNet.Framework.Implementation;

/// <summary>Stands for a folder that is not there: nothing is found in it, and nothing can be put into it.</summary>
public sealed class NullDirectory : IDirectory
{
    public static readonly NullDirectory Instance = new();

    private NullDirectory()
    {
    }

    public string? Resolve(string name) => null;

    public bool Exists(FileType type, string name) => false;

    public IReadOnlyList<string> Scan(FileType type) => [];

    public DateTimeOffset GetTime(FileType type, FileTime time, string name) => throw Missing(type, name);

    public Stream Open(string name, FileMode mode, FileAccess access, FileShare share) =>
        throw (mode is FileMode.Open or FileMode.Truncate ? Missing(FileType.File, name) : new NotSupportedException());

    public IDirectory Open(string name, bool create) =>
        throw (create ? new NotSupportedException() : Missing(FileType.Directory, name));

    public void Replace(string name, Action<Stream> write) => throw new NotSupportedException();

    public void Rename(FileType type, string oldName, string newName) => throw Missing(type, oldName);

    public void Remove(FileType type, string name, bool recurse)
    {
    }

    private static IOException Missing(FileType type, string name) =>
        type == FileType.Directory ? new DirectoryNotFoundException() : new FileNotFoundException(null, name);
}
