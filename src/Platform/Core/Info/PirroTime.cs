using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>The clocks of the families of services, by family.</summary>
    public interface IPirroTime
    {
        DateTimeOffset? GetTime(Type type);

        DateTimeOffset GetCurrentOrDefault(Type type);
    }

    public interface IPirroTimeUpdater
    {
        void Update(Type type, DateTimeOffset? time);
    }

    public static class PirroTimeExtensions
    {
        public static DateTimeOffset? GetTime<TOrigin>(this IPirroTime clocks) => clocks.GetTime(typeof(TOrigin));

        public static long CurrentUnixTimestamp(this IPirroTime clocks, Type origin) => clocks.GetTime(origin).ToUnixTimestamp();

        public static long CurrentUnixTimestamp<TOrigin>(this IPirroTime clocks) => clocks.CurrentUnixTimestamp(typeof(TOrigin));

        public static DateTimeOffset GetCurrentOrDefault<TOrigin>(this IPirroTime clocks) => clocks.GetCurrentOrDefault(typeof(TOrigin));
    }

    public static class PirroTimeUpdaterExtensions
    {
        public static void Update<TOrigin>(this IPirroTimeUpdater updater, DateTimeOffset? time) => updater.Update(typeof(TOrigin), time);
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(IPirroTime))]
    [Service(typeof(IPirroTimeUpdater))]
    [method: Inject]
    public sealed class PirroTime(INetworkTimeProvider networkTimeProvider) : IPirroTime, IPirroTimeUpdater
    {
        public DateTimeOffset? GetTime(Type type) => networkTimeProvider.GetNetworkTime(type).Current;

        public DateTimeOffset GetCurrentOrDefault(Type type) => networkTimeProvider.GetNetworkTime(type).GetCurrentOrDefault();

        public void Update(Type type, DateTimeOffset? time) => networkTimeProvider.GetNetworkTimeUpdater(type).Update(time);
    }
}
