namespace OmbrelNet.Framework;

/// <summary>Opens web sockets over the program's own transport.</summary>
public interface IWebSocketProtocol
{
    /// <param name="token">Gives the opening up; afterwards it means nothing.</param>
    /// <param name="timeout">For the connection below.</param>
    /// <param name="keepalive">How long a wait for messages may last before the server is asked whether it is there.</param>
    Task<IWebSocketConnection> ConnectAsync(
        string url,
        IReadOnlyCollection<KeyValuePair<string, string>>? headers,
        CancellationToken token,
        TimeSpan? timeout,
        TimeSpan? keepalive);
}

/// <summary>An open web socket. Sends go out one after another, and so do the messages come in.</summary>
public interface IWebSocketConnection
{
    Task SendTextAsync(string data);

    Task SendBinaryAsync(byte[] data);

    /// <summary>Tells the server that this is the end. The connection itself stays as it is.</summary>
    Task SendCloseAsync(ushort code, string? reason);

    Task<WebSocketMessage> ReceiveAsync();

    /// <param name="force">Whether to end what is under way instead of waiting for it.</param>
    Task CloseAsync(bool force);
}

public abstract record WebSocketMessage;

public sealed record WebSocketText(string Data) : WebSocketMessage;

public sealed record WebSocketBinary(byte[] Data) : WebSocketMessage;

/// <summary>The server says that this is the end.</summary>
public sealed record WebSocketClose(ushort Code, string Reason) : WebSocketMessage;
