/*
 * Remembers the name and secret key with which this device logs in as a visitor. GetRequestAsync
 * reads them through TryGetCredentials; if there are none, it makes up a pair, stores it through
 * SetCredentials and looks for a save error before it hands out the request. A pair counts only if
 * both halves are non-empty, in reading as in writing.
 */
using System.Diagnostics.CodeAnalysis;
using Ombrel.Support;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using Task = System.Threading.Tasks.Task;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>Keeps the visitor in the encrypted preferences.</summary>
[Service(typeof(ILoginServiceVisitor))]
[method: Framework.Inject]
public sealed class LoginServiceVisitor(ILoginRequestHelper helper, IPreferences preferences) : ILoginServiceVisitor
{
    /// <summary>
    /// Under another key the stored visitors would no longer be found, and GetRequestAsync would
    /// make up new ones.
    /// </summary>
    public const string PreferenceKey = "Visitor";

    /// <summary>
    /// Held in memory only, so it is Unknown after each start until somebody sets it.
    /// </summary>
    public CredentialState CredentialState { get; set; }

    public bool HasCredentials => TryGetCredentials(out _, out _);

    public bool TryGetCredentials([NotNullWhen(true)] out string? name, [NotNullWhen(true)] out string? secretKey)
    {
        // The result can be ignored, since a missing visitor leaves both values null. With a name
        // but an empty key the method returns false although the name is set.
        preferences.TryGet<VisitorJson>(PreferenceKey, out var visitor);
        name = visitor?.Name;
        secretKey = visitor?.SecretKey;
        return !string.IsNullOrEmpty(name) && !string.IsNullOrEmpty(secretKey);
    }

    public void SetCredentials(string name, string secretKey)
    {
        RefuseEmpty(name, nameof(name));
        RefuseEmpty(secretKey, nameof(secretKey));
        // The same pair again costs no write to disk.
        if (TryGetCredentials(out var knownName, out var knownKey) && knownName == name && knownKey == secretKey)
        {
            return;
        }

        preferences.SetStructure(PreferenceKey, new VisitorJson { Name = name, SecretKey = secretKey });
        preferences.SaveToDisk();
    }

    public Task<LoginVisitorRequest> GetRequestAsync(CancellationToken cancellation)
    {
        if (!TryGetCredentials(out var name, out var secretKey))
        {
            // The server makes an account for them at once: whoever forgets them has lost it.
            (name, secretKey) = LoginVisitorHelper.MakeUpIdentity();
            SetCredentials(name, secretKey);
            // A failed save comes back as a faulted task, and the pair just made up is not handed
            // out by this call.
            if (preferences.LastSaveError is { } error)
            {
                return Task.FromException<LoginVisitorRequest>(error);
            }
        }

        var request = new LoginVisitorRequest { Name = name, SecretKey = secretKey };
        helper.Fill(request);
        return Task.FromResult(request);
    }

    private static void RefuseEmpty(string value, string name)
    {
        if (string.IsNullOrEmpty(value))
        {
            throw new ArgumentException("The value cannot be null or empty.", name);
        }
    }

    private sealed class VisitorJson
    {
        public string? Name { get; set; }

        public string? SecretKey { get; set; }
    }
}
