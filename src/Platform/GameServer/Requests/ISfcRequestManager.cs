namespace OmbrelNet.Framework;

/// <summary>The gate through which every request of one endpoint passes. Used on the main thread.</summary>
public interface ISfcRequestManager
{
    /// <summary>
    /// Sends the request now or when its turn comes. A refused one is cancelled; why is written on the request.
    /// </summary>
    Task<SfcResponse> SendAsync(SfcRequest request, CancellationToken cancellation = default);

    /// <param name="callback">Gets the reply, or none when there will be none.</param>
    void Send(SfcRequest request, Action<SfcResponse?>? callback);

    void Abort(SfcRequest request);

    /// <summary>Sends a request that was under way before, as a new one to the server.</summary>
    void Enqueue(PendingRequest pending);
}

public static class ISfcRequestManagerExtensions
{
    public static async Task<T?> SendAsync<T>(this ISfcRequestManager manager, SfcRequest request, CancellationToken cancellation = default)
        where T : SfcResponse => (T?)await manager.SendAsync(request, cancellation);

    public static void Send<T>(this ISfcRequestManager manager, SfcRequest<T> request, Action<T?>? callback)
        where T : SfcResponse => manager.Send(request, response => callback?.Invoke((T?)response));
}
