using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.GameServer
{
    /// <summary>Keeps the clock of the game server right.</summary>
    public interface INetworkTimeManager
    {
        /// <summary>Whether each login asks for the time; otherwise only the first does.</summary>
        bool SyncEveryLogin { set; }

        Task InitializeAsync();
    }
}

namespace OmbrelNet.GameServer.Implementation
{
    [Service(typeof(INetworkTimeManager))]
    [method: Inject]
    public sealed class NetworkTimeManager(
        INetworkTimeProvider serverClocks, ISfcConnectivity connectivity, ISfcRequestManager requestManager, TimeProvider clock)
        : INetworkTimeManager, ITickable
    {
        /// <summary>By less the system itself corrects its clock, and that often.</summary>
        private static readonly TimeSpan ShortestLeap = TimeSpan.FromSeconds(1);

        private readonly INetworkTime _clock = serverClocks.GetNetworkTime<Backend.Pirro1>();
        private readonly INetworkTimeUpdater _updater = serverClocks.GetNetworkTimeUpdater<Backend.Pirro1>();
        private TimeSpan _sinceLastQuery;
        private (DateTimeOffset Date, MonotonicTime Time) _lastTick = (clock.GetUtcNow(), MonotonicTime.Read(clock));

        /// <summary>How often a connected session asks again; never when absent.</summary>
        public TimeSpan? SyncFrequency { get; set; } = TimeSpan.FromSeconds(30);

        public bool SyncEveryLogin { get; set; }

        public Task InitializeAsync() => SyncEveryLogin || _clock.Current == null ? QueryServerAsync() : Task.CompletedTask;

        public void Tick(TimeSpan elapsed)
        {
            var hasLeapt = HasDateLeapt();
            if (SyncFrequency == null || connectivity.State != SfcConnectivityState.Connected)
            {
                return;
            }

            _sinceLastQuery += elapsed;
            if (_sinceLastQuery >= SyncFrequency || hasLeapt)
            {
                _sinceLastQuery = TimeSpan.Zero;
                _ = QueryServerAsync();
            }
        }

        /// <summary>
        /// Some systems don't count the time that the machine sleeps through. Who wakes it must not pay for what has come by itself
        /// meanwhile.
        /// </summary>
        private bool HasDateLeapt()
        {
            var (last, now) = (_lastTick, (Date: clock.GetUtcNow(), Time: MonotonicTime.Read(clock)));
            _lastTick = now;
            return (now.Date - last.Date - (now.Time - last.Time)).Duration() > ShortestLeap;
        }

        /// <summary>The answer is as old as its way back, which took about half of the round trip.</summary>
        private async Task QueryServerAsync()
        {
            var request = new TimeRequest();
            var response = await requestManager.SendAsync<TimeResponse>(request);
            if (response != null && !request.IsError && response.IsValid())
            {
                if (response.Time < 0 || response.Time > UnixTime.Latest)
                {
                    throw new InvalidDataException($"The server's time {response.Time} cannot be.");
                }

                var roundTrip = response.TimeReceived - request.TimeSent;
                _updater.Update(UnixTime.FromUnixTimestamp(response.Time) + (roundTrip / 2));
            }
        }
    }
}
