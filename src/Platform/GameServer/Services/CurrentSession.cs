using OmbrelNet.Framework;
using OmbrelNet.Framework.Implementation;

namespace OmbrelNet.GameServer;

/// <summary>What a record may ask of the running framework when it is made. Without one, as in a server, all is 0.</summary>
internal static class CurrentSession
{
    public static long AccountId => Get<IAccountInformation>()?.AccountId() ?? 0;

    /// <summary>Unix milliseconds.</summary>
    public static long ServerTime => Get<INetworkTimeProvider>()?.GetNetworkTime<Backend.Pirro1>().CurrentUnixTimestamp() ?? 0;

    private static T? Get<T>()
        where T : class => Framework.Implementation.Initializer.CurrentFramework?.GetService<T>();
}
