namespace Kelvar.Platform.Tests.GameServer;

/// <summary>Bytes as a person writes them: two digits each, with blanks between.</summary>
internal static class Bytes
{
    public static byte[] Of(string text) => Convert.FromHexString(text.Replace(" ", ""));

    public static string ToText(ReadOnlySpan<byte> bytes) => string.Join(' ', Convert.ToHexString(bytes).Chunk(2).Select(pair => new string(pair)));
}
