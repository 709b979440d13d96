/*
 * Opens the session in a fixed order. ConnectedLogin makes a new login command and hands it back
 * to this class, which wraps it in a session opener; then the address is found and the controller
 * connects. A missing login or address throws before that, and waiting requests are sent only once
 * the connection has succeeded.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication.Implementation;

/// <summary>Opens a lost session again, and sends what was waiting for it.</summary>
[Service(typeof(ISfcConnectionService), priority: 1)]
[method: Inject]
public sealed class SfcConnectionService(
    ConnectedLogin login,
    INetworkInformation network,
    ISessionOpenerFactory sessionOpenerFactory,
    ISfcConnectionController controller,
    ISfcCriticalRetry criticalRetry) : ISfcConnectionService, ILoginUser<ISessionOpener>
{
    public async Task ConnectAsync()
    {
        var opener = await (login.HandTo(this) ?? throw new InvalidOperationException("No login service were used"));
        var address = network.FindLoginAddress() ?? throw new LoginUnavailableException(LoginTask.NoAddress);
        await controller.ConnectAsync(address, opener.OpenAsync);
        await criticalRetry.RetryAsync();
    }

    Task<ISessionOpener> ILoginUser<ISessionOpener>.UseAsync<T>(BaseLoginRequest<T>? request) => Task.FromResult(sessionOpenerFactory.Create(request!));
}
