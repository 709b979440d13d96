using System.Security.Cryptography;
using System.Text;

namespace OmbrelNet.Authentication;

/// <summary>Stands in for a provider's token: only who knows the text that the game and its services share can make one.</summary>
public static class TestUserProof
{
    public const string GoogleUserKey = "GoogleTestUser";
    public const string FacebookUserKey = "FacebookTestUser";

    public static string Make(string secret, string user) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes(user)));

    public static bool IsValid(string secret, string? user, string? proof) => !string.IsNullOrEmpty(user) && IsSame(Make(secret, user), proof);

    /// <summary>The same for the form in which a game server gets it.</summary>
    public static bool IsValidMasked(string secret, string? user, string? maskedProof) =>
        !string.IsNullOrEmpty(user) && IsSame(new TokenMask(secret).ToMask(Make(secret, user)), maskedProof);

    private static bool IsSame(string expected, string? shown) =>
        CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(expected), Encoding.UTF8.GetBytes(shown ?? ""));
}
