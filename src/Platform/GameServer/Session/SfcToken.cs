using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>The proof of the login for all other services: pushed by the game server and good for ten minutes.</summary>
    public interface ISfcToken
    {
        string? Token { get; }

        /// <summary>When the token came, in Unix milliseconds.</summary>
        long Expiration { get; }

        bool IsValid();
    }

    public interface ISfcTokenUpdater
    {
        /// <summary>Stores a token that has come just now.</summary>
        void Set(string? token);

        void Set(string? token, long expiration);
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(ISfcToken))]
    [Service(typeof(ISfcTokenUpdater))]
    [method: Inject]
    public sealed class SfcToken(INetworkTimeProvider serverClocks, TimeProvider clock) : NotifyPropertyChanged, ISfcToken, ISfcTokenUpdater
    {
        private static readonly TimeSpan TokenLife = TimeSpan.FromMinutes(10);

        private readonly INetworkTime _serverClock = serverClocks.GetNetworkTime<Backend.Pirro1>();

        /// <summary>Never for a token of an earlier run.</summary>
        private MonotonicTime _received;

        public string? Token { get; private set; }

        public long Expiration { get; private set; }

        /// <summary>The date leaps when somebody sets a clock or the machine has slept, and the token is as good as before.</summary>
        private TimeSpan? Age => _received != default
            ? MonotonicTime.Read(clock) - _received
            : _serverClock.Current - DateTimeOffset.FromUnixTimeMilliseconds(Expiration);

        public bool IsValid() => !string.IsNullOrEmpty(Token) && (Age is not { } age || age < TokenLife);

        public void Set(string? token)
        {
            Set(token, _serverClock.CurrentUnixTimestamp());
            _received = MonotonicTime.Read(clock);
        }

        public void Set(string? token, long expiration)
        {
            _received = default;
            var isOtherToken = token != Token;
            var isOtherTime = expiration != Expiration;
            Token = token;
            Expiration = expiration;
            if (isOtherToken || isOtherTime)
            {
                RaisePropertyChanged(isOtherToken && isOtherTime ? "" : isOtherToken ? nameof(Token) : nameof(Expiration));
            }
        }
    }
}
