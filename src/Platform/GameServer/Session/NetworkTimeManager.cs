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
        /// <summary>No frame takes that long while the machine is awake.</summary>
        private static readonly TimeSpan ShortestSleep = TimeSpan.FromMinutes(1);

        private readonly INetworkTime _clock = serverClocks.GetNetworkTime<Backend.Pirro1>();
        private readonly INetworkTimeUpdater _updater = serverClocks.GetNetworkTimeUpdater<Backend.Pirro1>();
        private TimeSpan _sinceLastQuery;
        private DateTimeOffset _lastTick = clock.GetUtcNow();

        /// <summary>How often a connected session asks again; never when absent.</summary>
        public TimeSpan? SyncFrequency { get; set; } = TimeSpan.FromSeconds(30);

        public bool SyncEveryLogin { get; set; }

        public Task InitializeAsync() => SyncEveryLogin || _clock.Current == null ? QueryServerAsync() : Task.CompletedTask;

        public void Tick(TimeSpan elapsed)
        {
            var hasSlept = HasSlept();
            if (SyncFrequency == null || connectivity.State != SfcConnectivityState.Connected)
            {
                return;
            }

            _sinceLastQuery += elapsed;
            if (_sinceLastQuery >= SyncFrequency || hasSlept)
            {
                _sinceLastQuery = TimeSpan.Zero;
                _ = QueryServerAsync();
            }
        }

        /// <summary>
        /// Or somebody has set its clock. Some systems don't count the time asleep, and who wakes the machine must not pay for what has come
        /// by itself meanwhile. On others the question brings a new token at once.
        /// </summary>
        private bool HasSlept()
        {
            var last = _lastTick;
            _lastTick = clock.GetUtcNow();
            return (_lastTick - last).Duration() > ShortestSleep;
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
