/*
 * Puts the made-up users named on the command line into the configuration, together with the
 * development secret for test users.
 */
using Kelvar.Desktop.Commands;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;

namespace Kelvar.Desktop.Services;

/// <summary>Sign-ins that exist on phones only, played by made-up users.</summary>
internal static class TestUsers
{
    public const string Help = """
          --google NAME        offers to sign in with Google as a made-up user of that name
          --facebook NAME      the same with Facebook
        """;

    public static void Take(Arguments arguments)
    {
        Set(TestUserProof.GoogleUserKey, arguments.TakeText("--google"));
        Set(TestUserProof.FacebookUserKey, arguments.TakeText("--facebook"));
    }

    private static void Set(string key, string? user)
    {
        // An option that was not given leaves the configuration untouched, and the secret is set
        // only once at least one user is named.
        if (user != null)
        {
            ConfigurationOverrides.Set(key, user);
            ConfigurationOverrides.Set(TestUserProof.SecretKey, DevelopmentSecrets.Current.ForTestUsers);
        }
    }
}
