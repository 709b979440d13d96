using System.Buffers;
using System.Security.Cryptography;
using System.Text;

namespace OmbrelNet.Authentication;

/// <summary>
/// Scrambles the tokens of providers for their way to the game server. Its tables follow from the text that the two share,
/// so that no package holds them.
/// </summary>
public sealed class TokenMask(string secret)
{
    private const int KeyLength = 8;

    private readonly byte[] _rollingKey = Derive(secret, "key", KeyLength);
    private readonly byte[] _firstSubstitution = MakeTable(secret, "first");
    private readonly byte[] _secondSubstitution = MakeTable(secret, "second");

    /// <summary>Two hexadecimal digits for the low byte of each character.</summary>
    public string ToMask(string input) => Convert.ToHexStringLower(
        [.. input.Select((character, index) => _secondSubstitution[_firstSubstitution[(byte)character] ^ _rollingKey[index % KeyLength]])]);

    /// <summary>What the server does. None for what no mask has made.</summary>
    public string? FromMask(string masked)
    {
        var bytes = new byte[masked.Length / 2];
        return masked.Length % 2 == 0 && Convert.FromHexString(masked, bytes, out _, out _) == OperationStatus.Done
            ? string.Concat(bytes.Select((value, index) => (char)Undo(_firstSubstitution, (byte)(Undo(_secondSubstitution, value) ^ _rollingKey[index % KeyLength]))))
            : null;
    }

    private static byte Undo(byte[] table, byte value) => (byte)Array.IndexOf(table, value);

    /// <summary>Every byte once, so that the server can undo it.</summary>
    private static byte[] MakeTable(string secret, string name)
    {
        const int Size = byte.MaxValue + 1;
        var ranks = Derive(secret, name, Size);
        return [.. Enumerable.Range(0, Size).OrderBy(value => ranks[value]).Select(static value => (byte)value)];
    }

    private static byte[] Derive(string secret, string name, int length) =>
        HKDF.DeriveKey(HashAlgorithmName.SHA256, Encoding.UTF8.GetBytes($"token mask {secret}"), length, info: Encoding.UTF8.GetBytes(name));
}
