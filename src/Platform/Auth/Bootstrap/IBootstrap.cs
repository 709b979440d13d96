using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>The login, for those who take part in it.</summary>
public interface IBootstrap
{
    ILoginService? GetCurrentLoginMethod();

    /// <summary>Moves the session to the server for which the token is good.</summary>
    IEnumerator ReconnectWithToken(string statusToken, TaskResult result);
}

/// <summary>Puts the questions of the login to the player. The answers come later.</summary>
public interface IBootstrapListener
{
    void OnLoginMethodRequired(LoginMethodRequiredArgs args);

    void OnCoppaServerReset(LegislationState previous);

    void OnCoppaGate(int ageLimit);

    void OnGdprServerReset(LegislationState previous);

    void OnGdprGate(int ageLimit);

    void OnTermsOfServiceGate(TermsOfServiceResult result);
}

/// <summary>The ways to log in among which the player has to choose.</summary>
public sealed class LoginMethodRequiredArgs(Bootstrap bootstrap, IReadOnlyList<LoginService> availableServices)
{
    public IReadOnlyList<LoginService> AvailableServices { get; } = availableServices;

    /// <summary>None leaves the login waiting.</summary>
    public void SetLoginService(LoginService? service) => bootstrap.SetLoginService(service);
}
