/*
 * Gives access to the entries directly inside one folder. A name is checked and joined to the
 * folder's path, so deeper levels are reached by opening one folder after another. Methods that
 * can change something ask Refuse first, before they check the name or touch the disk. Folders
 * opened from here are just as closed to writing as this one.
 */
using Kelvar.Engine;

namespace OmbrelNet.Framework.Implementation;

/// <summary>A folder of the file system, which may be closed to writing.</summary>
public sealed class FileDirectory : IDirectory
{
    // What the system answers for an entry that is not there.
    private static readonly DateTime NoTime = new(1601, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    private readonly string _path;
    private readonly bool _readonly;

    public FileDirectory(string path, bool @readonly)
    {
        ArgumentException.ThrowIfNullOrEmpty(path);
        if (!Path.IsPathRooted(path))
        {
            throw new ArgumentException("Path must be rooted.", nameof(path));
        }

        _path = Path.GetFullPath(path);
        _readonly = @readonly;
    }

    /// <summary>
    /// Null or empty stands for the folder itself, while an invalid name gives null instead of an
    /// exception: in "/data", "a.txt" gives "/data/a.txt" and ".." gives null.
    /// </summary>
    public string? Resolve(string name) => string.IsNullOrEmpty(name) ? _path : IsValid(name) ? Path.Join(_path, name) : null;

    /// <summary>
    /// An invalid name counts as absent; testing it first also keeps Translate from throwing.
    /// </summary>
    public bool Exists(FileType type, string name) => IsValid(name) && type switch
    {
        FileType.File => File.Exists(Translate(name)),
        FileType.Directory => Directory.Exists(Translate(name)),
        _ => false,
    };

    /// <summary>
    /// Lists the bare names of this level only, read in full before returning. A missing folder
    /// throws DirectoryNotFoundException.
    /// </summary>
    public IReadOnlyList<string> Scan(FileType type) => type switch
    {
        FileType.File => [.. new DirectoryInfo(_path).EnumerateFiles().Select(file => file.Name)],
        FileType.Directory => [.. new DirectoryInfo(_path).EnumerateDirectories().Select(folder => folder.Name)],
        _ => throw new ArgumentOutOfRangeException(nameof(type)),
    };

    public DateTimeOffset GetTime(FileType type, FileTime time, string name)
    {
        FileSystemInfo entry = type switch
        {
            FileType.File => new FileInfo(Translate(name)),
            FileType.Directory => new DirectoryInfo(Translate(name)),
            _ => throw new ArgumentOutOfRangeException(nameof(type)),
        };
        var found = time switch
        {
            FileTime.Creation => entry.CreationTimeUtc,
            FileTime.Access => entry.LastAccessTimeUtc,
            FileTime.Write => entry.LastWriteTimeUtc,
            _ => throw new ArgumentOutOfRangeException(nameof(time)),
        };
        // The times are UTC, so the conversion to DateTimeOffset gives an offset of zero.
        return found != NoTime ? found
            : type == FileType.File ? throw new FileNotFoundException("Could not get the file time.", name)
            : throw new DirectoryNotFoundException("Could not get the directory time.");
    }

    public Stream Open(string name, FileMode mode, FileAccess access, FileShare share)
    {
        // Read access alone isn't enough in a read-only folder: OpenOrCreate could still make a
        // file, so the mode must be Open as well.
        Refuse(mode != FileMode.Open, "Cannot use this file mode in read-only directory.");
        Refuse(access != FileAccess.Read, "Cannot use this file access in read-only directory.");
        return new FileStream(Translate(name), mode, access, share);
    }

    public IDirectory Open(string name, bool create)
    {
        Refuse(create, "Cannot create a directory in read-only directory.");
        var path = Translate(name);
        if (create)
        {
            Directory.CreateDirectory(path);
        }
        else if (!Directory.Exists(path))
        {
            throw new DirectoryNotFoundException("The specified directory does not exist.");
        }

        return new FileDirectory(path, _readonly);
    }

    public void Replace(string name, Action<Stream> write)
    {
        Refuse(true, "Cannot use this file access in read-only directory.");
        AtomicFile.Write(Translate(name), write);
    }

    public void Rename(FileType type, string oldName, string newName)
    {
        Refuse(true, "Cannot rename in read-only directory.");
        // Both names belong to this folder, so an entry can't be moved elsewhere. The moves below
        // don't overwrite: they throw when another entry has the new name.
        var (from, to) = (Translate(oldName, nameof(oldName)), Translate(newName, nameof(newName)));
        switch (type)
        {
            case FileType.File:
                File.Move(from, to);
                break;
            case FileType.Directory:
                Directory.Move(from, to);
                break;
            default:
                throw new ArgumentOutOfRangeException(nameof(type));
        }
    }

    public void Remove(FileType type, string name, bool recurse)
    {
        Refuse(true, "Cannot remove in read-only directory.");
        var path = Translate(name);
        switch (type)
        {
            // Removing what isn't there does nothing. File.Delete ignores a missing file but
            // throws for a missing folder, so the folder is tested; Directory.Delete throws for a
            // missing target, so the target itself is.
            case FileType.File when Directory.Exists(_path):
                File.Delete(path);
                break;
            case FileType.Directory when Directory.Exists(path):
                Directory.Delete(path, recurse);
                break;
            // Not a default arm, which would also catch the two known types when their guards
            // fail.
            case > FileType.Directory:
                throw new ArgumentOutOfRangeException(nameof(type));
        }
    }

    /// <summary>
    /// Admits a single path segment: the invalid characters include "/" on all systems, and on
    /// Windows also "\" and ":".
    /// </summary>
    private static bool IsValid(string name) =>
        !string.IsNullOrEmpty(name) && name is not ("." or "..") && name.IndexOfAny(Path.GetInvalidFileNameChars()) < 0;

    private string Translate(string name, string argument = "name")
    {
        ArgumentException.ThrowIfNullOrEmpty(name, argument);
        return IsValid(name)
            ? Path.Join(_path, name)
            : throw new ArgumentException("The file or directory name is invalid or contains invalid characters.", argument);
    }

    private void Refuse(bool changes, string message)
    {
        if (_readonly && changes)
        {
            throw new InvalidOperationException(message);
        }
    }
}
