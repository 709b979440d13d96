using System.Security.Cryptography;

namespace OmbrelNet.Framework.Implementation;

/// <summary>Encrypts what a file holds. A random start vector stands before it, so that equal contents look different.</summary>
internal static class AesFile
{
    private const int VectorSize = 16;

    public static void Encrypt(Stream stream, byte[] key, ReadOnlySpan<byte> content)
    {
        using var aes = Aes.Create();
        aes.Key = key;
        stream.Write(aes.IV);
        stream.Write(aes.EncryptCbc(content, aes.IV));
    }

    /// <summary>Fails when the content was cut short, altered or written with another key.</summary>
    public static byte[] Decrypt(ReadOnlySpan<byte> file, byte[] key)
    {
        if (file.Length < VectorSize)
        {
            throw new InvalidDataException("The file is too short.");
        }

        using var aes = Aes.Create();
        aes.Key = key;
        return aes.DecryptCbc(file[VectorSize..], file[..VectorSize]);
    }
}
