/*
 * Stores the pieces a file was converted to as a bundle file, named by a hash of the file and the
 * conversion. Get marks the entry as used, then loads it, or else converts and saves. RemoveUnused
 * deletes the entries that were not marked, so it must come after the last Get of the build.
 */
using System.Security.Cryptography;
using System.Text;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder;

/// <summary>Keeps what files were converted to, by their contents, so that a build converts only what changed.</summary>
public sealed class ConversionCache(string folder)
{
    private readonly HashSet<string> _used = [];

    public (string Name, byte[] Data)[] Get(SourceFile file, string how, Func<(string, byte[])[]> convert)
    {
        var kept = Path.Combine(folder, Key(file, how));
        lock (_used)
        {
            _used.Add(kept);
        }

        try
        {
            if (File.Exists(kept))
            {
                return Load(kept);
            }
        }
        catch (UserErrorException error) when (error.InnerException is FileNotFoundException)
        {
            // Another build has just forgotten it.
        }

        var pieces = convert();
        // Losing the kept copy costs only another conversion next time, as the pieces are still in
        // memory.
        try
        {
            Save(kept, pieces);
        }
        catch (FileNotFoundException)
        {
            // Likewise, before it had its name.
        }

        return pieces;
    }

    /// <summary>Forgets what this build did not ask for.</summary>
    public void RemoveUnused()
    {
        if (Directory.Exists(folder))
        {
            foreach (var old in Directory.EnumerateFiles(folder).Where(file => !_used.Contains(file)))
            {
                File.Delete(old);
            }
        }
    }

    private static string Key(SourceFile file, string how)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        // The key sees only these and the bytes: a conversion that changes must come with another
        // "how", or old results are loaded.
        hash.AppendData(Encoding.UTF8.GetBytes($"{how}\n{file.Name}\n"));
        hash.AppendData(file.Bytes);
        return Convert.ToHexStringLower(hash.GetHashAndReset());
    }

    private static (string, byte[])[] Load(string path)
    {
        using var bundle = BundleFile.Open(path);
        // Read into an array at once, because the bundle is closed on return.
        return [.. bundle.Names.Select(name => (name, bundle.Read(name)!))];
    }

    private static void Save(string path, (string Name, byte[] Data)[] pieces)
    {
        var bundle = new BundleWriter();
        foreach (var (name, data) in pieces)
        {
            bundle.Add(name, data);
        }

        bundle.Save(path);
    }
}
