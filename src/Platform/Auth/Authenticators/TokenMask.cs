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
