using System.Collections.Concurrent;
using System.Security.Cryptography;

namespace Kelvar.Engine;

/// <summary>Keeps a file that must not be lost a second time, with a checksum, and puts it back when the file is damaged or gone.</summary>
public static class SpareCopy
{
    public const string Extension = ".spare";

    private const string DamagedExtension = ".damaged";

    /// <summary>The files that were found damaged without a good copy. Whoever can tell the player takes them from here.</summary>
    public static ConcurrentQueue<string> Lost { get; } = [];

    /// <summary>To be called when the file has been written. Failing here loses nothing yet, so it is only noted.</summary>
    public static void Keep(string path, byte[] content)
    {
        try
        {
            AtomicFile.Write(path + Extension, stream => stream.Write([.. SHA256.HashData(content), .. content]), waitsForDisk: false);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"No spare copy of {path} can be kept: {error.Message}");
        }
    }

    /// <summary>
    /// To be called before the file is read. What is found damaged stays beside it. Fails when another program holds the file, which is no
    /// reason to go back to an older copy.
    /// </summary>
    /// <param name="isSound">Whether a content makes sense.</param>
    /// <param name="neverChanges">Whether any difference from the copy is damage too.</param>
    public static void Mend(string path, Func<byte[], bool> isSound, bool neverChanges = false)
    {
        var (content, spare) = (TryRead(path), ReadSpare(path));
        var isSame = content != null && spare != null && content.AsSpan().SequenceEqual(spare);
        if (content != null && isSound(content) && (isSame || spare == null || !neverChanges))
        {
            if (!isSame)
            {
                Keep(path, content);
            }
        }
        else if (spare != null && isSound(spare))
        {
            Restore(path, spare);
        }
        else if (File.Exists(path) || File.Exists(path + Extension))
        {
            Lost.Enqueue(path);
        }
    }

    private static void Restore(string path, byte[] content)
    {
        if (File.Exists(path))
        {
            HeldFile.WaitFor(() => File.Move(path, path + DamagedExtension, overwrite: true));
        }

        AtomicFile.Write(path, stream => stream.Write(content));
        Log.Warning($"The file {path} was damaged or gone, and has been put back from its spare copy.");
    }

    private static byte[]? ReadSpare(string path) =>
        TryRead(path + Extension) is { Length: >= SHA256.HashSizeInBytes } spare
        && SHA256.HashData(spare.AsSpan(SHA256.HashSizeInBytes)).AsSpan().SequenceEqual(spare.AsSpan(0, SHA256.HashSizeInBytes))
            ? spare[SHA256.HashSizeInBytes..]
            : null;

    private static byte[]? TryRead(string path)
    {
        try
        {
            return File.Exists(path) ? HeldFile.WaitFor(() => File.ReadAllBytes(path)) : null;
        }
        catch (IOException error) when (!HeldFile.IsCause(error))
        {
            return null;
        }
    }
}
