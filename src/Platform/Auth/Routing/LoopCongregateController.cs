/*
 * Turns a loop token into a move to another game server. GoToServerAsync gives ConnectedLogin a
 * Move, which receives the login command of the player's provider and passes it on to
 * ILoopCongregate together with the token. An error from there is returned as it is; without one,
 * CheckArrival has the last word.
 */
using Ombrel.Support;
using OmbrelNet.Authentication.Implementation;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Authentication;

/// <summary>Takes the player to the server of a loop with the login that he has. It never fails but by a value.</summary>
public interface ILoopCongregateController
{
    Task<ICongregateError?> GoToServerAsync(string? loopToken);
}

/// <inheritdoc cref="ILoopCongregateController"/>
[Service(typeof(ILoopCongregateController))]
[method: Inject]
public sealed class LoopCongregateController(
    ConnectedLogin login, ILoopCongregate loopCongregate, INetworkInformation network, ISfcConnectivity connectivity) : ILoopCongregateController
{
    public async Task<ICongregateError?> GoToServerAsync(string? loopToken)
    {
        // A server that the configuration names is the only one there is.
        if (network.UsingLocalGameServer)
        {
            return null;
        }

        try
        {
            // HandTo gives null when no login can be used without asking the player. Otherwise the
            // await binds tighter than ??, so CheckArrival runs only after a move that has
            // reported no error.
            return login.HandTo(new Move(loopCongregate, loopToken)) is { } moving
                ? await moving ?? CheckArrival()
                : new CongregateError(CongregateErrorReason.NoLoginServicesAvailable, "No login service currently connected or configured.");
        }
        catch (Exception error)
        {
            return new CongregateError(CongregateErrorReason.Unknown, "Encountered an exception.", error);
        }
    }

    /// <summary>
    /// A move without an error doesn't prove that the session is still up, so its state is read
    /// once more. Connecting, for example, gives ConnectionStillPending, and a state not named here
    /// gives ConnectionFailed.
    /// </summary>
    private CongregateError? CheckArrival() => connectivity.State switch
    {
        SfcConnectivityState.Connected => null,
        SfcConnectivityState.Connecting or SfcConnectivityState.CommunicationEstablished => new(
            CongregateErrorReason.ConnectionStillPending, "Connection process either stuck in pending or re-connection occured in parallel."),
        _ => new(CongregateErrorReason.ConnectionFailed, "Reconnection process was successful yet failed to keep the client connected."),
    };

    private sealed class Move(ILoopCongregate loopCongregate, string? loopToken) : ILoginUser<ICongregateError?>
    {
        public async Task<ICongregateError?> UseAsync<T>(BaseLoginRequest<T>? request)
            where T : BaseLoginResponse => request == null
            ? new CongregateError(CongregateErrorReason.ThirdPartyError, "Login service failed to provide credentials.")
            : await loopCongregate.ConnectAsync(request, loopToken);
    }
}
