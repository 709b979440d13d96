using System.Globalization;
using Kelvar.Engine;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The files of critical requests in the folder of the account, each named by the request's number and level.</summary>
internal sealed record CriticalFiles(IDirectory Directory)
{
    private const string Extension = ".dat";

    public bool IsUnset => Directory is NullDirectory;

    public static string NameOf(SfcRequest request) =>
        string.Create(CultureInfo.InvariantCulture, $"{request.SequenceId}-{request.CriticalLevel}{Extension}");

    public bool Exists(string name) => Directory.Exists(FileType.File, name);

    public void Write(string name, SfcRequest request) => Directory.Replace(name, file => SfcCriticalRetrySerializer.Write(file, request));

    /// <summary>False when the file cannot be opened now; it may be the next time.</summary>
    public bool TryLoad(string name, out byte[] content)
    {
        try
        {
            using var file = Directory.Open(name, FileMode.Open, FileAccess.Read, FileShare.Read);
            content = new byte[file.Length];
            file.ReadExactly(content);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            content = [];
            return false;
        }
    }

    public void Remove(string name)
    {
        try
        {
            Directory.Remove(FileType.File, name, recurse: false);
        }
        catch (Exception error) when (error is FileNotFoundException or DirectoryNotFoundException)
        {
            // It is gone, which is all that was wanted.
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The stored command {name} cannot be deleted and may be sent once more: {error.Message}");
        }
    }

    /// <summary>All files, the oldest first. Those of one moment go by their numbers.</summary>
    public IReadOnlyList<string> List()
    {
        try
        {
            return
            [
                .. from name in Directory.Scan(FileType.File)
                   where name.EndsWith(Extension, StringComparison.Ordinal)
                   orderby Directory.GetTime(FileType.File, FileTime.Creation, name), NumberOf(name)
                   select name,
            ];
        }
        catch (DirectoryNotFoundException)
        {
            return [];
        }
    }

    private static long NumberOf(string name) => long.TryParse(name.AsSpan(0, Math.Max(0, name.IndexOf('-'))), out var number) ? number : 0;
}
