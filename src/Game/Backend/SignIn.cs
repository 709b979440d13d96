using System.Collections;
using System.Globalization;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Logs the player in, and links further sign-ins to his account.</summary>
public sealed class SignIn(OmbrelNetEventBus listener)
{
    private bool _hasBegun;

    private static Bootstrap Bootstrap => ApplicationFacade.GetService<Bootstrap>()!;

    private static LoginEventBus LoginEvents => ApplicationFacade.GetEventBus<LoginEventBus>();

    public Promise<LoginResponse, BackendError> Login() => Run<LoginResponse>(LogIn());

    /// <summary>Links the service to the account, or takes it off when it is linked.</summary>
    public Promise<LoginService, BackendError> AddCredential(LoginService service) =>
        Run<LoginService>(service.CredentialState == CredentialState.Connected ? Unlink(service) : Link(service));

    private static EnumeratorPromise<T, BackendError> Run<T>(IEnumerator routine)
        where T : class => new(routine.ToRecursive(), autoMoveNext: true, succeedOnExit: false);

    private IEnumerator LogIn()
    {
        // A login that a restart of the game has cut off is driven by nobody, and would be waited for in vain.
        if (!_hasBegun && Bootstrap.IsRunning)
        {
            Bootstrap.Cancel();
        }

        _hasBegun = true;
        yield return RunBootstrap();
        while (Bootstrap is { IsError: false, IsCancelled: true })
        {
            LoginEvents.CancelLoginMethod.Invoke();
            yield return RunBootstrap();
        }

        if (Bootstrap.Error is { } error)
        {
            yield return Explain("Bootstrap", error, error.InnerException ?? error);
            yield break;
        }

        var session = ApplicationFacade.GetService<ISessionInformation>()!;
        yield return new LoginResponse(session.AccountId?.ToString(CultureInfo.InvariantCulture) ?? "", session.NewAccount ?? false);
    }

    /// <summary>A session that ends during a link is missed by two, and one login serves both.</summary>
    private IEnumerator RunBootstrap()
    {
        if (!Bootstrap.IsRunning)
        {
            yield return Bootstrap.Run(new Bootstrap.Args { Listener = listener });
        }

        while (Bootstrap.IsRunning)
        {
            yield return null;
        }
    }

    private static IEnumerator Unlink(LoginService service)
    {
        service.Logout();
        ApplicationFacade.GetService<IGameServer>()!.Disconnect(new DisconnectionManualException());
        Startup.DoRebootstrap();
        yield return service;
    }

    private IEnumerator Link(LoginService service)
    {
        var account = ApplicationFacade.GetService<IAccountInformation>()!;
        var before = account.AccountId();
        var task = service.AddCredentialTask;
        if (task.IsRunning || service.LoginTask.IsRunning || service.AuthenticationTask is { IsRunning: true })
        {
            task.Cancel();
            service.AuthenticationTask?.Cancel();
            service.LoginTask.Cancel();
        }

        yield return task.AddCredential(listener);
        if (!ApplicationFacade.GetService<IGameServer>()!.IsConnected)
        {
            yield return RunBootstrap();
        }

        // An answer may have got lost after the server had done what it was asked for. The new login tells.
        var isLinked = service.CredentialState == CredentialState.Connected;
        var hasArrived = Bootstrap.Error == null && (isLinked || account.AccountId() != before);
        LoginEvents.CredentialChanged.Invoke(service, isLinked);
        if (!hasArrived && (Bootstrap.Error ?? task.Error) is { } error)
        {
            yield return Explain("AddCredential", error.InnerException ?? error, error);
            yield break;
        }

        if (account.AccountId() != before)
        {
            Startup.DoRebootstrap();
        }

        yield return service;
    }

    private static BackendError Explain(string step, Exception kind, Exception text) =>
        new(ErrorModel.GetErrorTypeForException(kind), $"[LoginService] {step} Error : {text.Message}");
}
