namespace OmbrelNet.Framework.Implementation;

/// <summary>Who wants to hear of which pushed events. Used on the main thread only.</summary>
internal sealed class ServerEventCallbacks
{
    private readonly Dictionary<Type, Callbacks> _byType = [];

    private interface Callbacks
    {
        void Invoke(SfcServerEvent serverEvent);
    }

    public void Add<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent
    {
        if (!_byType.TryGetValue(typeof(T), out var callbacks))
        {
            _byType.Add(typeof(T), callbacks = new Callbacks<T>());
        }

        ((Callbacks<T>)callbacks).All += callback;
    }

    public void Remove<T>(SfcServerEventCallback<T> callback)
        where T : SfcServerEvent
    {
        if (_byType.TryGetValue(typeof(T), out var callbacks))
        {
            ((Callbacks<T>)callbacks).All -= callback;
        }
    }

    public void Invoke(SfcServerEvent serverEvent)
    {
        if (_byType.TryGetValue(serverEvent.GetType(), out var callbacks))
        {
            callbacks.Invoke(serverEvent);
        }
    }

    private sealed class Callbacks<T> : Callbacks
        where T : SfcServerEvent
    {
        public SfcServerEventCallback<T>? All { get; set; }

        public void Invoke(SfcServerEvent serverEvent) => All?.Invoke((T)serverEvent);
    }
}
