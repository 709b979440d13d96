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
    public sealed class SfcToken(INetworkTimeProvider serverClocks) : NotifyPropertyChanged, ISfcToken, ISfcTokenUpdater
    {
        private static readonly TimeSpan TokenLife = TimeSpan.FromMinutes(10);

        private readonly INetworkTime _serverClock = serverClocks.GetNetworkTime<Backend.Pirro1>();

        public string? Token { get; private set; }

        public long Expiration { get; private set; }

        public bool IsValid() =>
            !string.IsNullOrEmpty(Token)
            && (_serverClock.Current is not { } now || now - DateTimeOffset.FromUnixTimeMilliseconds(Expiration) < TokenLife);

        public void Set(string? token) => Set(token, _serverClock.CurrentUnixTimestamp());

        public void Set(string? token, long expiration)
        {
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
