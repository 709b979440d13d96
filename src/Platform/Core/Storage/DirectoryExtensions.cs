namespace OmbrelNet.Framework;

public static class DirectoryExtensions
{
    private static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(250);

    /// <summary>Reads a whole file. One that another program holds is mostly free again in a moment.</summary>
    public static byte[] ReadAllBytes(this IDirectory directory, string name)
    {
        byte[]? content = null;
        SpinWait.SpinUntil(() => TryRead(directory, name, out content), Patience);
        return content ?? Read(directory, name);
    }

    /// <summary>Opens the folder of a file whose name may lead through sub-folders, such as "Social/12/Cache.json".</summary>
    public static IDirectory OpenFolderOf(this IDirectory directory, string fileName, bool create, out string name)
    {
        var segments = fileName.Split('/', Path.DirectorySeparatorChar);
        name = segments[^1];
        return segments[..^1].Aggregate(directory, (folder, segment) => folder.Open(segment, create));
    }

    private static bool TryRead(IDirectory directory, string name, out byte[]? content)
    {
        try
        {
            content = Read(directory, name);
            return true;
        }
        catch (IOException error)
        {
            content = null;
            return error is FileNotFoundException or DirectoryNotFoundException;
        }
    }

    private static byte[] Read(IDirectory directory, string name)
    {
        using var stream = directory.Open(name, FileMode.Open, FileAccess.Read, FileShare.Read);
        using var content = new MemoryStream();
        stream.CopyTo(content);
        return content.ToArray();
    }
}
