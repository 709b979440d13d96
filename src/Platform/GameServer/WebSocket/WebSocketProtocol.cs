using System.Security.Authentication;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(IWebSocketProtocol))]
[method: Inject]
public sealed class WebSocketProtocol(
    IConnectionManager connectionManager, IUserAgentProvider userAgent, IDebugEventMediator mediator, TimeProvider clock) : IWebSocketProtocol
{
    public Task<IWebSocketConnection> ConnectAsync(
        string url,
        IReadOnlyCollection<KeyValuePair<string, string>>? headers,
        CancellationToken token,
        TimeSpan? timeout,
        TimeSpan? keepalive)
    {
        ArgumentException.ThrowIfNullOrEmpty(url);
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address))
        {
            throw new ArgumentException("Invalid URL.", nameof(url));
        }

        var secure = address.Scheme switch
        {
            "ws" or "http" => false,
            "wss" or "https" => true,
            _ => throw new ArgumentException("Unsupported URL scheme.", nameof(url)),
        };
        return token.IsCancellationRequested
            ? Task.FromCanceled<IWebSocketConnection>(token)
            : OpenAsync(address, secure, headers ?? [], token, timeout, keepalive);
    }

    private async Task<IWebSocketConnection> OpenAsync(
        Uri address,
        bool secure,
        IReadOnlyCollection<KeyValuePair<string, string>> headers,
        CancellationToken token,
        TimeSpan? timeout,
        TimeSpan? keepalive)
    {
        WebSocketConnection? opened = null;
        var idle = keepalive is { } delay
            ? new ConnectionIdleHandler(delay, events => opened?.CanTimeout(events) == true, null, () => opened?.OnIdle())
            : null;
        var events = new WebSocketEvents(mediator, clock);
        IConnection? connection = null;
        try
        {
            connection = await ConnectAsync(address, secure, timeout, idle, token).ConfigureAwait(false);
            using (ConnectionStream.RegisterCancellation(connection, token))
            {
                await ShakeHandsAsync(connection, address, headers, events).ConfigureAwait(false);
            }

            return opened = new WebSocketConnection(connection, events);
        }
        catch (Exception error)
        {
            await CloseQuietlyAsync(connection).ConfigureAwait(false);
            if (token.IsCancellationRequested)
            {
                throw new OperationCanceledException("The connection operation was canceled.", error, token);
            }

            throw;
        }
    }

    private async Task<IConnection> ConnectAsync(
        Uri address, bool secure, TimeSpan? timeout, ConnectionIdleHandler? idle, CancellationToken token)
    {
        try
        {
            return await connectionManager.ConnectAsync(address.IdnHost, (ushort)address.Port, timeout, idle, secure, token).ConfigureAwait(false);
        }
        catch (AuthenticationException error)
        {
            throw new WebSocketProtocolException(
                WebSocketProtocolException.TlsFailed, recoverable: false, "TLS client authentication failed.", error);
        }
    }

    private async Task ShakeHandsAsync(
        IConnection connection, Uri address, IReadOnlyCollection<KeyValuePair<string, string>> headers, WebSocketEvents events)
    {
        var handshake = new WebSocketHandshake(address.IdnHost, address.PathAndQuery, headers, userAgent.UserAgent);
        try
        {
            var request = handshake.MakeRequest();
            events.Requested(address, handshake.RequestHeaders);
            await connection.WriteAsync(request, 0, request.Length, required: -1).ConfigureAwait(false);
            var answer = await HttpHead.ReadAsync(connection).ConfigureAwait(false);
            var headTime = events.Delta;
            events.Answered(answer, headTime, await answer.ReadBodyAsync(connection).ConfigureAwait(false));
            handshake.Check(answer);
        }
        catch (Exception error) when (error is InvalidDataException or KeyNotFoundException)
        {
            throw new WebSocketProtocolException(
                WebSocketProtocolException.ProtocolError, recoverable: false, "Protocol handshake failed.", error);
        }
    }

    private static async Task CloseQuietlyAsync(IConnection? connection)
    {
        try
        {
            await (connection?.CloseAsync(CloseType.Immediate) ?? Task.CompletedTask).ConfigureAwait(false);
        }
        catch (Exception)
        {
            // The opening has failed already, for a better reason.
        }
    }
}
