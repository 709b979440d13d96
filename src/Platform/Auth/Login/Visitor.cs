using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Playing without signing in anywhere: the device itself is known to the server.</summary>
[Service(typeof(Visitor))]
public class Visitor : LoginService
{
    private readonly ILoginServiceVisitor _identity;

    [Inject]
    public Visitor(LoginSurroundings surroundings, ILoginServiceVisitor identity)
        : base(surroundings)
    {
        _identity = identity;
        LoginTask = new VisitorLogin(surroundings, this, identity);
        AddCredentialTask = new VisitorAddCredential(surroundings, this, identity);
    }

    public override LoginTask LoginTask { get; }

    public override AddCredentialTask AddCredentialTask { get; }

    public override string Identifier => LoginServiceIdentifiers.Visitor;

    public override bool IsValid => true;

    public override bool IsMandatory => true;

    public override bool IsConnected => true;

    protected override ILoginRequestBuilder Builder => _identity;

    public override bool IsSameAccount(GetCredentialsResponse response) => true;

    /// <summary>Takes over what the server knows: after a login with a provider it is what leads to that account from here.</summary>
    public override bool IsFound(GetCredentialsResponse response)
    {
        if (response.VisitorCredential is { Name: { Length: > 0 } name, SecretKey: { Length: > 0 } secretKey })
        {
            _identity.SetCredentials(name, secretKey);
        }

        return response.VisitorCredential != null;
    }

    public override void ThirdPartyLogout()
    {
    }
}
