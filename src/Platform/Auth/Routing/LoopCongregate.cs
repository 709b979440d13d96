using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;

namespace OmbrelNet.Authentication;

/// <summary>Moves the session to the game server on which a loop runs: a piece of play that several players share.</summary>
public interface ILoopCongregate
{
    /// <summary>No error when the player is there, whether he had to move or not. A login that is refused there is thrown.</summary>
    Task<ICongregateError?> ConnectAsync<T>(BaseLoginRequest<T>? request, string? loopToken)
        where T : BaseLoginResponse;
}

/// <inheritdoc cref="ILoopCongregate"/>
[Service(typeof(ILoopCongregate))]
[method: Inject]
public sealed class LoopCongregate(
    IGameServer gameServer,
    INetworkInformation network,
    INetworkInformationUpdater networkUpdater,
    IRequestDispatcher dispatcher,
    ISfcTokenUpdater tokenUpdater) : ILoopCongregate
{
    public async Task<ICongregateError?> ConnectAsync<T>(BaseLoginRequest<T>? request, string? loopToken)
        where T : BaseLoginResponse
    {
        if (request == null)
        {
            return new CongregateError(CongregateErrorReason.MissingRequest, "No requests were provided");
        }

        if (string.IsNullOrEmpty(loopToken))
        {
            return new CongregateError(CongregateErrorReason.InvalidLoopToken, "LoopToken provided is null or empty");
        }

        var question = new LoopTokenRedirect(new() { LoopToken = loopToken }).ToHttpRequest();
        var (response, error) = await dispatcher.SendAsync(question);
        if (error != null || response?.Body?.Data is not { GameserverFqdn: { Length: > 0 } host, Token: var token })
        {
            // This route has no stage that looks into answers, and a session must not be given up for nowhere.
            return new CongregateError(error ?? new RequestError(
                null, question, RequestErrorReason.ResponseValidation, $"No server was named. {string.Join(' ', response?.Body?.Error ?? [])}"));
        }

        var current = network.GameServer ?? default;
        if (!host.Equals(current.Hostname, StringComparison.OrdinalIgnoreCase))
        {
            var address = current with { Hostname = host };
            gameServer.Disconnect();
            networkUpdater.SetGameServer(address);
            tokenUpdater.Set(token);
            await gameServer.ConnectAsync(request, address);
        }

        return null;
    }
}
