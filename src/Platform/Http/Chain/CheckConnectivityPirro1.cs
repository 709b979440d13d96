namespace OmbrelNet.Framework.Implementation;

/// <summary>Lets requests through only while there is a session to prove them with, and ends them together with it.</summary>
public sealed class CheckConnectivityPirro1 : HttpConnectionDecorator
{
    private readonly IConnectivity _connectivity;
    private readonly ISfcToken _token;
    private CancellationTokenSource _session = new();

    public CheckConnectivityPirro1(IConnectivity connectivity, ISfcToken token, IHttpConnection inner)
        : base(inner)
    {
        _connectivity = connectivity;
        _token = token;
        _connectivity.ConnectivityChanged += OnConnectivityChanged;
    }

    public override async Task<ResponseInstruction> SendAsync(RequestInstruction instruction, CancellationToken cancellation)
    {
        if (_connectivity.Pirro1 != ConnectivityState.Connected)
        {
            throw new BadSendStateException("Cannot send the request without being connected.");
        }

        if (!_token.IsValid())
        {
            throw new InvalidTokenException("The token is invalid.");
        }

        using var linked = CancellationTokenSource.CreateLinkedTokenSource(cancellation, Volatile.Read(ref _session).Token);
        return await Inner.SendAsync(instruction, linked.Token).ConfigureAwait(false);
    }

    public override void Dispose()
    {
        _connectivity.ConnectivityChanged -= OnConnectivityChanged;
        base.Dispose();
    }

    private void OnConnectivityChanged(Type group, ConnectivityState state)
    {
        if (group != typeof(Backend.Pirro1))
        {
            return;
        }

        if (state == ConnectivityState.Disconnected)
        {
            Volatile.Read(ref _session).Cancel();
        }
        else if (state == ConnectivityState.Connected)
        {
            // Not disposed: a request on another thread may have taken it just now.
            Interlocked.Exchange(ref _session, new CancellationTokenSource());
        }
    }
}
