using System.Security.Cryptography;
using System.Text;
using Kelvar.Engine;

namespace Kelvar.Data;

/// <summary>Keeps databases on disk as they came, each in a file that is named by its key and the hash of its text.</summary>
public sealed class DatabaseCache(string folder)
{
    /// <summary>The text kept under a hash; null when there is none or when it is damaged.</summary>
    public string? Read(DatabaseKind kind, string hash)
    {
        var path = PathOf(kind, hash);
        try
        {
            var text = File.Exists(path) ? File.ReadAllText(path) : null;
            return text is not null && HashOf(text) == hash ? text : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The cached content {path} cannot be read ({error.Message}); it is downloaded again.");
            return null;
        }
    }

    /// <summary>Keeps a text and gives its hash. The file is there whole or not at all.</summary>
    public string Write(DatabaseKind kind, string text)
    {
        var hash = HashOf(text);
        AtomicFile.WriteText(PathOf(kind, hash), text);
        return hash;
    }

    public void Remove(DatabaseKind kind, string hash) => File.Delete(PathOf(kind, hash));

    public static string HashOf(string text) =>
        string.IsNullOrWhiteSpace(text) ? "" : Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    // A hash from a tampered save file must not lead out of the folder.
    private string PathOf(DatabaseKind kind, string hash) => Path.Combine(folder, $"{kind.Key} {Path.GetFileName(hash)}");
}
