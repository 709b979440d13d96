using System.Text;

namespace Kelvar.Engine;

/// <summary>
/// Replaces a file as a whole or not at all: whatever happens on the way, either the old content or the new one is there
/// afterwards. The files are only for the user who runs the program.
/// </summary>
public static class AtomicFile
{
    private const string TemporaryExtension = ".tmp";

    /// <summary>Bytes. A full disk still takes empty files.</summary>
    private const int LeastRoom = 16 * 1024;

    private static readonly UTF8Encoding Utf8 = new(encoderShouldEmitUTF8Identifier: false);

    /// <summary>Hears of every change on the disk: what lies there at that moment is what a crash would leave.</summary>
    internal static Action? Changed { get; set; }

    /// <param name="write">Writes the new content to the stream it is given. The folder of the file is made when missing.</param>
    /// <param name="waitsForDisk">False where a power cut may damage the file, because it is only a copy.</param>
    public static void Write(string path, Action<Stream> write, bool waitsForDisk = true)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var temporary = path + TemporaryExtension;
        var stream = HeldFile.WaitFor(() => new FileStream(temporary, Options()));
        Changed?.Invoke();
        try
        {
            using (stream)
            {
                write(stream);
                Changed?.Invoke();
                stream.Flush(flushToDisk: waitsForDisk);
            }

            Changed?.Invoke();
            HeldFile.WaitFor(() => File.Move(temporary, path, overwrite: true));
            Changed?.Invoke();
        }
        catch
        {
            TryDelete(temporary);
            throw;
        }
    }

    public static void WriteText(string path, string text) => Write(path, stream => stream.Write(Utf8.GetBytes(text)));

    /// <summary>For what must not hold up the game: a full disk is reported, and the file stays as it was.</summary>
    public static void TryWriteText(string path, string text)
    {
        try
        {
            WriteText(path, text);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{path} cannot be saved and stays as it was: {error.Message}");
        }
    }

    /// <summary>Makes sure that files can be written into a folder, so that the player hears of it before anything is at stake.</summary>
    public static void ExpectWritable(string folder)
    {
        var probe = Path.Combine(folder, $"probe{Environment.ProcessId}");
        try
        {
            Write(probe, static file => file.Write(new byte[LeastRoom]), waitsForDisk: false);
            HeldFile.WaitFor(() => File.Delete(probe));
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new UserErrorException(
                Device.Say(
                    $"Nothing can be saved in {folder}: allow writing there and make room, or name another folder in {Device.DataPathVariable}.",
                    $"In {folder} lässt sich nichts speichern: Erlaube das Schreiben dort und schaffe Platz, oder nenne in {Device.DataPathVariable} einen anderen Ordner."),
                error);
        }
    }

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
