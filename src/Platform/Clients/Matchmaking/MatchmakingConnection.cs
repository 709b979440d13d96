/*
 * Connects an endpoint to the matchmaker's address with a token login, and turns each failure, a
 * cancellation included, into a DisconnectionException that keeps the cause as its inner
 * exception.
 */
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace OmbrelNet.Matchmaking;

/// <summary>How both clients reach the matchmaker.</summary>
internal static class MatchmakingConnection
{
    public static async Task OpenAsync(ISfcEndpoint endpoint, INetworkInformation network, LoginWithToken login)
    {
        try
        {
            await endpoint.ConnectAsync(network.Matchmaking, login.InvokeAsync);
        }
        catch (Exception failure)
        {
            throw new DisconnectionException("Couldn't connect client.", failure);
        }
    }
}
