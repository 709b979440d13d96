using System.Security.Cryptography;
using System.Text;
using Kelvar.Engine;

namespace Kelvar.Data;

/// <summary>Keeps databases on disk as they came, each in a file that is named by the hash of its text.</summary>
public sealed class DatabaseCache(string folder)
{
    /// <summary>The text kept under a hash; null when there is none or when it is damaged.</summary>
    public string? Read(string hash)
    {
        try
        {
            var text = hash == "" || !File.Exists(PathOf(hash)) ? null : File.ReadAllText(PathOf(hash));
            return text is not null && HashOf(text) == hash ? text : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The cached content {PathOf(hash)} cannot be read ({error.Message}); it is downloaded again.");
            return null;
        }
    }

    /// <summary>Keeps a text and gives its hash. The file is there whole or not at all.</summary>
    public string Write(string text)
    {
        var hash = HashOf(text);
        AtomicFile.WriteText(PathOf(hash), text);
        return hash;
    }

    public void Remove(string hash)
    {
        if (hash != "")
        {
            File.Delete(PathOf(hash));
        }
    }

    public static string HashOf(string text) =>
        string.IsNullOrWhiteSpace(text) ? "" : Convert.ToHexString(MD5.HashData(Encoding.UTF8.GetBytes(text)));

    // A hash from a tampered save file must not lead out of the folder.
    private string PathOf(string hash) => Path.Combine(folder, Path.GetFileName(hash));
}
