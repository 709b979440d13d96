namespace Ombrel.Assets;

/// <summary>Checksums as hexadecimal text.</summary>
public static class HashHelper
{
    public static readonly byte[] EmptyHash = [];

    public static byte[] ConvertFromString(string? text)
    {
        try
        {
            return string.IsNullOrEmpty(text) ? EmptyHash : Convert.FromHexString(text);
        }
        catch (FormatException error)
        {
            throw new FormatException($"Failed to parse hash \"{text}\".", error);
        }
    }

    public static string ConvertToString(byte[]? hash) => Convert.ToHexString(hash ?? EmptyHash);
}
