using System.Security.Cryptography;
using System.Text;

namespace Kelvar.LocalServices.Accounts;

/// <summary>One way into an account: a player's name with some provider, or the one that his installation made up.</summary>
/// <param name="SecretHash">What proves the name, where no provider does. The secret itself is not kept.</param>
public sealed record Credential(CredentialKind Kind, string Name, byte[]? SecretHash = null)
{
    public static Credential OfVisitor(string name, string secret) => new(CredentialKind.Visitor, name, Hash(secret));

    public bool IsProvenBy(Credential shown) =>
        SecretHash == null || (shown.SecretHash != null && CryptographicOperations.FixedTimeEquals(SecretHash, shown.SecretHash));

    private static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));
}

public enum CredentialKind
{
    Visitor,
    Facebook,
    Google,
}
