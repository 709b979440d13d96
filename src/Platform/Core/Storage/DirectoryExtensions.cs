namespace OmbrelNet.Framework;

public static class DirectoryExtensions
{
    public static byte[] ReadAllBytes(this IDirectory directory, string name)
    {
        using var stream = directory.Open(name, FileMode.Open, FileAccess.Read, FileShare.Read);
        using var content = new MemoryStream();
        stream.CopyTo(content);
        return content.ToArray();
    }

    /// <summary>Opens the folder of a file whose name may lead through sub-folders, such as "Social/12/Cache.json".</summary>
    public static IDirectory OpenFolderOf(this IDirectory directory, string fileName, bool create, out string name)
    {
        var segments = fileName.Split('/', Path.DirectorySeparatorChar);
        name = segments[^1];
        return segments[..^1].Aggregate(directory, (folder, segment) => folder.Open(segment, create));
    }
}
