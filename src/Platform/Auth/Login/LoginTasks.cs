/*
 * Names the login task of each provider by tying the generic LoginTask to a request, a response
 * and a builder. Sign-in, sending and error handling all happen in that base class. Only
 * AppleLogin adds a step, which runs after the base and keeps the stored Apple data in line with
 * the outcome.
 */
using System.Collections;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

public sealed class VisitorLogin(LoginSurroundings surroundings, LoginService service, ILoginServiceVisitor builder)
    : LoginTask<LoginVisitorRequest, LoginVisitorResponse>(surroundings, service, builder);

public sealed class FacebookLogin(LoginSurroundings surroundings, LoginService service, ILoginServiceFacebook builder)
    : LoginTask<LoginFacebookRequest, LoginFacebookResponse>(surroundings, service, builder);

public sealed class FacebookLimitedLogin(LoginSurroundings surroundings, LoginService service, ILoginServiceLimitedFacebook builder)
    : LoginTask<LoginLimitedFacebookRequest, LoginLimitedFacebookResponse>(surroundings, service, builder);

public sealed class GameCenterLogin(LoginSurroundings surroundings, LoginService service, ILoginServiceGameCenter builder)
    : LoginTask<LoginGameCenterRequest, LoginGameCenterResponse>(surroundings, service, builder);

public sealed class GoogleLogin(LoginSurroundings surroundings, LoginService service, ILoginServiceGoogle builder)
    : LoginTask<LoginGoogleRequest, LoginGoogleResponse>(surroundings, service, builder);

/// <summary>Saves the refresh token that a login gives, and forgets the saved one when a login fails.</summary>
public sealed class AppleLogin(
    LoginSurroundings surroundings, LoginService service, ILoginServiceApple builder, IAppleAuthenticator authenticator, IBuildInformation build)
    : LoginTask<LoginAppleRequest, LoginAppleResponse>(surroundings, service, builder)
{
    protected override IEnumerator RunImpl(LoginThirdPartyIdentifierProvider? provider, Guid? av2SessionId)
    {
        // Has to end first, since it sets both the error and the Request that are read below.
        yield return base.RunImpl(provider, av2SessionId);
        if (IsError)
        {
            // Reached by any error of the run, a missing server address included, and not only by
            // a refusal.
            authenticator.Logout();
        }
        else if (Request?.Response is { } response)
        {
            // A token in the response wins; if that is null, the one that the request carried is
            // saved again.
            authenticator.SaveAppleInfo(Request.UserId, response.RefreshToken ?? Request.RefreshToken, build.GameVersion);
        }
    }
}
