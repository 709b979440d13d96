using System.Text;

namespace OmbrelNet.Authentication;

/// <summary>Makes up the names and secrets of players who log in without any provider.</summary>
public static class LoginVisitorHelper
{
    /// <summary>A text of 24 characters that nobody else will ever get.</summary>
    public static string GetRandomName() => Convert.ToBase64String(Guid.NewGuid().ToByteArray());

    public static (string Name, string SecretKey) MakeUpIdentity() => (GetRandomName(), EncodeSecretKey(GetRandomName()));

    /// <summary>The form in which a secret travels, with a checksum before it.</summary>
    public static string EncodeSecretKey(string key)
    {
        var bytes = Encoding.UTF8.GetBytes(key);
        var checksum = (byte)bytes.Sum(static value => value);
        return Convert.ToBase64String([checksum, .. bytes]);
    }
}
