using Ombrel.Support;
using OmbrelNet.Framework;

namespace Ombrel.Brimlo;

/// <summary>The clock by which live events begin and end.</summary>
public interface IBrimloTimeProvider
{
    DateTimeOffset GetCurrentTime();
}

/// <summary>The game server's time, and the machine's own while that is not known.</summary>
[Service(typeof(IBrimloTimeProvider))]
[method: Inject]
public sealed class BrimloTimeProvider(INetworkTimeProvider networkTimeProvider) : IBrimloTimeProvider
{
    public DateTimeOffset GetCurrentTime() => networkTimeProvider.GetNetworkTime<Backend.Pirro1>().GetCurrentOrDefault();
}
