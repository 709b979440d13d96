using System.Security.Cryptography;
using System.Text;

namespace Kelvar.LocalServices.Accounts;

/// <summary>One way into an account: a player's name with some provider, or the one that his installation made up.</summary>
/// <param name="SecretHash">What proves the name. The secret itself is not kept. Test users of old have none until they log in again.</param>
public sealed record Credential(CredentialKind Kind, string Name, byte[]? SecretHash = null)
{
    public static Credential OfVisitor(string name, string secret) => Of(CredentialKind.Visitor, name, secret);

    public static Credential Of(CredentialKind kind, string name, string secret) => new(kind, name, Hash(secret));

    public bool IsSameAs(Credential other) => (Kind, Name) == (other.Kind, other.Name);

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
