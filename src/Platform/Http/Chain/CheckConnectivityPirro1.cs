namespace OmbrelNet.Framework.Implementation;

/// <summary>Lets requests through only while there is a session to prove them with, and ends them together with it.</summary>
[HttpConnectionDecorator]
public sealed class CheckConnectivityPirro1 : HttpConnectionDecorator, ICloneable
{
    private readonly IConnectivity _connectivity;
    private readonly ISfcToken _token;
    private CancellationTokenSource _session = new();

    [Inject]
    public CheckConnectivityPirro1(IConnectivity connectivity, ISfcToken token)
    {
        _connectivity = connectivity;
        _token = token;
        _connectivity.ConnectivityChanged += OnConnectivityChanged;
    }

    public object Clone() => new CheckConnectivityPirro1(_connectivity, _token);

    public override async Task<ResponseInstruction> SendAsync(
        RequestInstruction instruction, CancellationToken cancellation, IProgress<IProgressInformation>? progress)
    {
        if (_connectivity.Pirro1 != ConnectivityState.Connected)
        {
            throw new BadSendStateException(BadSendStateException.NotConnected);
        }

        if (!_token.IsValid())
        {
            throw new InvalidTokenException("The token is invalid.");
        }

        using var linked = CancellationTokenSource.CreateLinkedTokenSource(cancellation, Volatile.Read(ref _session).Token);
        return await base.SendAsync(instruction, linked.Token, progress).ConfigureAwait(false);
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
