using Ombrel.Support;

namespace OmbrelNet.Framework
{
    public enum SfcConnectivityState : uint
    {
        Disconnected = 0,
        Connecting = 1,

        /// <summary>The login is through; the session is being set up.</summary>
        CommunicationEstablished = 2,
        Connected = 3,
    }

    /// <param name="Exception">What caused the change; none when it was wanted.</param>
    public readonly record struct SfcConnectivityStateArgs(SfcConnectivityState State, Exception? Exception);

    /// <summary>How well an endpoint is connected, for everybody who wants to know.</summary>
    public interface ISfcConnectivity
    {
        /// <summary>Raised on the thread of the change, which a failed attempt may be the socket thread.</summary>
        event Action<SfcConnectivityStateArgs>? ConnectivityChanged;

        SfcConnectivityState State { get; }
    }

    public interface ISfcConnectivityUpdater
    {
        void Set(SfcConnectivityState state, Exception? exception);
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(ISfcConnectivity))]
    [Service(typeof(ISfcConnectivityUpdater))]
    public sealed class SfcConnectivity : ISfcConnectivity, ISfcConnectivityUpdater
    {
        private volatile SfcConnectivityState _state;

        public event Action<SfcConnectivityStateArgs>? ConnectivityChanged;

        public SfcConnectivityState State => _state;

        public void Set(SfcConnectivityState state, Exception? exception)
        {
            if (_state != state)
            {
                _state = state;
                ConnectivityChanged?.Invoke(new SfcConnectivityStateArgs(state, exception));
            }
        }
    }
}
