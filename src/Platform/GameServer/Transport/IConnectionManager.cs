using System.Net;

namespace OmbrelNet.Framework;

/// <summary>Opens every connection of the program's own transport.</summary>
public interface IConnectionManager
{
    /// <param name="idle">Who wants to hear of silence on the connection.</param>
    /// <param name="secure">Whether to use TLS. Only the machine itself can be reached without.</param>
    Task<IConnection> ConnectAsync(
        string hostname, ushort port, TimeSpan? timeout, ConnectionIdleHandler? idle, bool secure, CancellationToken token);
}

/// <summary>Looks up the addresses of a host.</summary>
public interface IDnsResolver
{
    IPHostEntry Resolve(string name);

    Task<IPHostEntry> ResolveAsync(string name);
}
