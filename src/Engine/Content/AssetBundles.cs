namespace Kelvar.Engine;

/// <summary>
/// The loaded bundles, from which everything that is found by name comes. A bundle that is needed before anybody has loaded it is
/// taken from those that ship with the program. For all threads.
/// </summary>
public static class AssetBundles
{
    /// <summary>The folder of the shipped bundles, below <see cref="Device.ContentPath"/>.</summary>
    public const string Folder = "AssetBundles";

    private static readonly Lock Gate = new();
    private static readonly Dictionary<string, AssetBundle> Loaded = [];
    private static readonly HashSet<string> Unreadable = [];
    private static AssetIndex? _index;

    /// <summary>Counts the changes in what there is.</summary>
    internal static int Version { get; private set; }

    private static AssetIndex Index => _index ??= AssetIndex.OfProgram();

    /// <summary>Loads a bundle in the place of any other version of it. None when the file is missing or damaged, which is told once.</summary>
    public static AssetBundle? LoadFromFile(string name, string path)
    {
        lock (Gate)
        {
            var before = Loaded.GetValueOrDefault(name);
            if (before?.Path == path)
            {
                return before;
            }

            if (Open(name, path) is not { } bundle)
            {
                return null;
            }

            before?.IsReplaced = true;
            if (path != ShippedPath(name))
            {
                Index.Add(bundle);
                Version++;
            }

            return Loaded[name] = bundle;
        }
    }

    /// <summary>The loaded version of a bundle, or else the shipped one.</summary>
    public static AssetBundle? Find(string name)
    {
        lock (Gate)
        {
            return Loaded.GetValueOrDefault(name) ?? LoadFromFile(name, ShippedPath(name));
        }
    }

    /// <summary>Whether the program has a file of that bundle.</summary>
    public static bool IsShipped(string name)
    {
        lock (Gate)
        {
            return Index.Knows(name) && File.Exists(ShippedPath(name));
        }
    }

    /// <summary>The name of the bundle that holds a piece, loaded or not.</summary>
    public static string? BundleOf(string piece)
    {
        lock (Gate)
        {
            return Index.BundleOf(piece);
        }
    }

    /// <summary>The names of all pieces below a folder, without the folder.</summary>
    public static IReadOnlyCollection<string> NamesIn(string folder)
    {
        lock (Gate)
        {
            return Index.NamesIn(folder);
        }
    }

    /// <summary>The data of a piece; none when there is no such piece or its bundle cannot be read.</summary>
    public static byte[]? Read(string piece) => Holding(piece)?.Read(piece);

    /// <summary>Begins anew with what lies in <see cref="Device.ContentPath"/> now.</summary>
    public static void UnloadAll()
    {
        lock (Gate)
        {
            foreach (var bundle in Loaded.Values)
            {
                bundle.IsReplaced = true;
            }

            Loaded.Clear();
            Unreadable.Clear();
            _index = null;
            Version++;
        }
    }

    public static string ShippedPath(string fileName) => Path.GetFullPath(Path.Combine(Device.ContentPath, Folder, fileName));

    internal static AssetBundle? Holding(string piece) => BundleOf(piece) is { } name ? Find(name) : null;

    private static AssetBundle? Open(string name, string path)
    {
        try
        {
            return new AssetBundle(name, path);
        }
        catch (UserErrorException error)
        {
            if (Unreadable.Add(path))
            {
                Log.Warning(error.Message);
            }

            return null;
        }
    }
}
