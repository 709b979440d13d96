using System.Net;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

/// <summary>The system's host look-up. An address written out needs none.</summary>
[Service(typeof(IDnsResolver))]
public sealed class DnsResolver : IDnsResolver
{
    public IPHostEntry Resolve(string name) =>
        IPAddress.TryParse(name, out var address) ? Entry(name, address) : Dns.GetHostEntry(name);

    public Task<IPHostEntry> ResolveAsync(string name) =>
        IPAddress.TryParse(name, out var address) ? Task.FromResult(Entry(name, address)) : Dns.GetHostEntryAsync(name);

    private static IPHostEntry Entry(string name, IPAddress address) => new() { HostName = name, AddressList = [address], Aliases = [] };
}
