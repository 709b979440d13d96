using System.Text;

namespace Kelvar.Engine;

/// <summary>
/// Replaces a file as a whole or not at all: whatever happens on the way, either the old content or the new one is there
/// afterwards. The files are only for the user who runs the program.
/// </summary>
public static class AtomicFile
{
    private const string TemporaryExtension = ".tmp";

    private static readonly UTF8Encoding Utf8 = new(encoderShouldEmitUTF8Identifier: false);

    /// <summary>Hears of every change on the disk: what lies there at that moment is what a crash would leave.</summary>
    internal static Action? Changed { get; set; }

    /// <param name="write">Writes the new content to the stream it is given. The folder of the file is made when missing.</param>
    public static void Write(string path, Action<Stream> write)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var temporary = path + TemporaryExtension;
        var stream = new FileStream(temporary, Options());
        Changed?.Invoke();
        try
        {
            using (stream)
            {
                write(stream);
                Changed?.Invoke();
                stream.Flush(flushToDisk: true);
            }

            Changed?.Invoke();
            File.Move(temporary, path, overwrite: true);
            Changed?.Invoke();
        }
        catch
        {
            TryDelete(temporary);
            throw;
        }
    }

    public static void WriteText(string path, string text) => Write(path, stream => stream.Write(Utf8.GetBytes(text)));

    private static FileStreamOptions Options()
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write, Share = FileShare.Read };
        if (!OperatingSystem.IsWindows())
        {
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }

        return options;
    }

    private static void TryDelete(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The next write replaces it.
        }
    }
}
