using System.Collections.Concurrent;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(INetworkTimeProvider))]
[method: Inject]
public sealed class NetworkTimeProvider(TimeProvider clock) : INetworkTimeProvider
{
    private readonly ConcurrentDictionary<Type, NetworkTime> _networkTimes = new();

    public INetworkTime GetNetworkTime(Type origin) => GetOrAdd(origin);

    public INetworkTimeUpdater GetNetworkTimeUpdater(Type origin) => GetOrAdd(origin);

    private NetworkTime GetOrAdd(Type type)
    {
        ArgumentNullException.ThrowIfNull(type);
        return _networkTimes.GetOrAdd(type, _ => new NetworkTime(clock));
    }
}
