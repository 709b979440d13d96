/*
 * Adapts the session's tasks to enumerators for routines and lets requests send themselves through
 * the IGameServer that Provider resolves. Both Send methods pass through Launch first, which
 * refuses a request that is still running and initializes it otherwise. SendWithIErrorAsync serves
 * callers who want a failure as a value instead of an exception.
 */
using System.Collections;
using Ombrel.Tasks;
using OmbrelNet.Framework;
using OmbrelNet.ServiceProvider;

namespace OmbrelNet.GameServer;

/// <summary>The game server for routines, which wait frame by frame.</summary>
public static class GameServerExtensions
{
    public static TaskEnumerator Connect<T>(this IGameServer gameServer, BaseLoginRequest<T> request, string hostname, int port)
        where T : BaseLoginResponse => gameServer.ConnectAsync(request, hostname, port, secure: false).Enumerator();

    public static Task ConnectAsync<T>(this IGameServer gameServer, BaseLoginRequest<T> request, AddressInformation address)
        where T : BaseLoginResponse => gameServer.ConnectAsync(request, address.Hostname ?? "", address.Port, address.Secure);

    public static TaskEnumerator<SfcResponse> SendRequest(this IGameServer gameServer, SfcRequest request) =>
        gameServer.SendAsync(request).Enumerator();

    /// <summary>Sends a command and tells a failure as a value: it never throws.</summary>
    public static async Task<(T? Response, IRequestError? Error)> SendWithIErrorAsync<T>(
        this IGameServer gameServer, SfcRequest<T> request, CancellationToken cancellation = default)
        where T : SfcResponse
    {
        RequestError Describe(Exception error) => new(request.GetType(), null, RequestErrorReason.Unknown, error);

        try
        {
            var response = await gameServer.SendAsync(request, cancellation);
            // A reply does not rule out an error: when the request carries one, both values are
            // set. Callers have to look at Error, not only at a missing Response.
            return (response, request.Error is { } error ? Describe(error) : null);
        }
        catch (Exception failure)
        {
            // The request's own error goes first, because a refused request surfaces here as a
            // mere cancellation while the reason is written on the request.
            return (null, Describe(request.Error ?? failure));
        }
    }
}

/// <summary>Lets a request send itself.</summary>
public static class RequestExtensions
{
    /// <summary>
    /// As an iterator it does nothing until it is first advanced, so the exception for a running
    /// request comes then and not at the call.
    /// </summary>
    public static IEnumerator Send(this SfcRequest request)
    {
        // Stays outside the try: a refused second launch must not reach the finally and clear
        // IsRunning for the send that is still under way.
        Launch(request);
        try
        {
            yield return Provider.Resolve<IGameServer>().SendRequest(request);
        }
        finally
        {
            // Runs when the wait is over and also when the routine disposes the iterator early.
            request.IsRunning = false;
        }
    }

    /// <param name="callback">Gets the reply, or none when there will be none.</param>
    public static void Send<T>(this SfcRequest<T> request, Action<T?>? callback)
        where T : SfcResponse
    {
        Launch(request);
        Provider.Resolve<IGameServer>().Send(request, callback);
    }

    public static void Cancel(this SfcRequest request) => Provider.Resolve<IGameServer>().Abort(request);

    private static void Launch(SfcRequest request)
    {
        if (request.IsRunning)
        {
            throw new InvalidOperationException("Cannot launch a task already running");
        }

        request.Initialize();
    }
}
