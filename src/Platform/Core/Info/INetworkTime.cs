namespace OmbrelNet.Framework;

/// <summary>The clock of a server: none until it was first asked.</summary>
public interface INetworkTime
{
    DateTimeOffset? Current { get; }

    /// <summary>The machine's own time while the server's is not known.</summary>
    DateTimeOffset GetCurrentOrDefault();
}

public interface INetworkTimeUpdater
{
    void Update(DateTimeOffset? time);
}

/// <summary>Holds one clock for each family of services.</summary>
public interface INetworkTimeProvider
{
    INetworkTime GetNetworkTime(Type origin);

    INetworkTimeUpdater GetNetworkTimeUpdater(Type origin);
}

public static class NetworkTimeProviderExtension
{
    public static INetworkTime GetNetworkTime<TOrigin>(this INetworkTimeProvider provider) => provider.GetNetworkTime(typeof(TOrigin));

    public static INetworkTimeUpdater GetNetworkTimeUpdater<TOrigin>(this INetworkTimeProvider provider) =>
        provider.GetNetworkTimeUpdater(typeof(TOrigin));
}

public static class NetworkTimeExtensions
{
    /// <summary>0 while the time is not known.</summary>
    public static long CurrentUnixTimestamp(this INetworkTime time) => time.Current.ToUnixTimestamp();
}
