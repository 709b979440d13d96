using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>A visitor who remembers nothing, for tools: each of his logins makes a new account.</summary>
public sealed class DummyVisitor(ILoginRequestHelper helper) : ILoginServiceVisitor
{
    public CredentialState CredentialState { get; set; }

    public bool HasCredentials => false;

    public void SetCredentials(string name, string secretKey)
    {
    }

    public Task<LoginVisitorRequest> GetRequestAsync(CancellationToken cancellation)
    {
        var (name, secretKey) = LoginVisitorHelper.MakeUpIdentity();
        var request = new LoginVisitorRequest { Name = name, SecretKey = secretKey };
        helper.Fill(request);
        return Task.FromResult(request);
    }
}
