using System.Security.Cryptography;
using System.Text;
using Kelvar.Engine;

namespace OmbrelNet.Framework;

/// <summary>
/// The secret of one installation: random, made at its first start and kept in a file that only its user can read.
/// The keys of its encrypted files come from it, so that they can be read nowhere else.
/// </summary>
public static class InstallationKey
{
    private const string FileName = "installation.key";
    private const int Size = 32;

    /// <summary>A key of 32 bytes for one purpose. Fails like any reading when the file cannot be read or made.</summary>
    public static byte[] Derive(IDirectory persistent, string purpose) =>
        HKDF.DeriveKey(HashAlgorithmName.SHA256, ReadOrMake(persistent), Size, info: Encoding.UTF8.GetBytes(purpose));

    /// <summary>A name for the installation that tells nothing about the machine; another one each time while none can be kept.</summary>
    public static string IdentifierOf(IDirectory persistent)
    {
        try
        {
            return new Guid(Derive(persistent, "identifier").AsSpan(0, 16)).ToString();
        }
        catch (Exception error)
        {
            Log.Warning($"The installation cannot be recognised next time: {error.Message}");
            return Guid.NewGuid().ToString();
        }
    }

    private static byte[] ReadOrMake(IDirectory persistent)
    {
        var path = persistent.Resolve(FileName);
        if (path != null)
        {
            SpareCopy.Mend(path, static key => key.Length == Size, neverChanges: true);
        }

        if (Read(persistent) is { } known)
        {
            return known;
        }

        if (persistent.Exists(FileType.File, FileName))
        {
            Log.Warning($"The file {path} is damaged. Encrypted files of this installation begin anew.");
        }

        var made = RandomNumberGenerator.GetBytes(Size);
        persistent.Replace(FileName, stream => stream.Write(made));
        if (path != null)
        {
            SpareCopy.Keep(path, made);
        }

        return Read(persistent) ?? throw new IOException($"The file {persistent.Resolve(FileName)} could not be written.");
    }

    private static byte[]? Read(IDirectory persistent)
    {
        if (!persistent.Exists(FileType.File, FileName))
        {
            return null;
        }

        var key = persistent.ReadAllBytes(FileName);
        return key.Length == Size ? key : null;
    }
}
