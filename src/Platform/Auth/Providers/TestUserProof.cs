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

    public static bool IsValid(string secret, string? user, string? proof) => !string.IsNullOrEmpty(user) && proof != null
        && CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Make(secret, user)), Encoding.UTF8.GetBytes(proof));
}
