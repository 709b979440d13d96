namespace OmbrelNet.Authentication;

/// <summary>Knows how one way to log in stands, also for those who open a session again without the whole login.</summary>
public interface ILoginRequestBuilder
{
    CredentialState CredentialState { get; set; }
}

/// <summary>Makes the commands of that way.</summary>
public interface ILoginRequestBuilder<TRequest> : ILoginRequestBuilder
{
    Task<TRequest> GetRequestAsync(CancellationToken cancellation);
}

/// <summary>Also remembers who the visitor is.</summary>
public interface ILoginServiceVisitor : ILoginRequestBuilder<LoginVisitorRequest>
{
    bool HasCredentials { get; }

    void SetCredentials(string name, string secretKey);
}

public interface ILoginServiceFacebook : ILoginRequestBuilder<LoginFacebookRequest>;

public interface ILoginServiceLimitedFacebook : ILoginRequestBuilder<LoginLimitedFacebookRequest>;

public interface ILoginServiceGameCenter : ILoginRequestBuilder<LoginGameCenterRequest>;

public interface ILoginServiceGoogle : ILoginRequestBuilder<LoginGoogleRequest>;

public interface ILoginServiceApple : ILoginRequestBuilder<LoginAppleRequest>;
