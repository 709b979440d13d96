using System.Security.Cryptography;
using System.Text;

namespace OmbrelNet.Authentication;

/// <summary>
/// Stands in for a provider's token. The services note the one that a user shows first, so only who knows the secret of that machine's
/// user can be him again.
/// </summary>
public static class TestUserProof
{
    public const string GoogleUserKey = "GoogleTestUser";
    public const string FacebookUserKey = "FacebookTestUser";
    public const string SecretKey = "TestUserSecret";

    public static string Make(string secret, string user) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secret), Encoding.UTF8.GetBytes(user)));
}
