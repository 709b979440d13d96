/*
 * Answers InitOnlineOptions by asking the server for the keys that OnlineOptionsDecoder knows,
 * decodes the answer in a background task and then puts the result in force.
 * InitOnlineOptionsComplete fires only when a LoadedConfig exists after that. A failed request and
 * a missing configuration both end in AskAgain, which gets Initialize as its callback.
 */
using Kelvar.Core;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar.Data.OnlineOptions;

/// <summary>Fetches the configuration of the game from the server when the boot asks for it.</summary>
public sealed class OnlineOptionsController : IController
{
    private readonly BusConnections _connections = new();
    private readonly ApplicationEventBus _applicationEventBus = ApplicationFacade.GetEventBus<ApplicationEventBus>();
    private bool _disposed;

    public OnlineOptionsController() => _connections.Connect(_applicationEventBus.InitOnlineOptions, Initialize);

    public void Update()
    {
    }

    public void Dispose()
    {
        _disposed = true;
        _connections.Dispose();
    }

    private void Initialize() => ApplicationFacade.GetManager<IBackend>()
        .OnlineOptionsRead(new OnlineOptionsReadBatchRequest { Key = [.. OnlineOptionsDecoder.Keys] })
        .AddFulfilled(response => _ = Publish(response.Batch))
        .AddFailed(OnOnlineOptionError);

    private void OnOnlineOptionError(BackendError error) => NetworkUtil.AskAgain(error, Initialize, inBootstrap: true);

    private async Task Publish(List<BasicOnlineOption> options)
    {
        var publish = await Task.Run(() => OnlineOptionsDecoder.Decode(options.Select(option => (option.Key ?? "", option.Value ?? ""))));
        // Dispose may have run while the decoding was awaited; then nothing is published and the
        // completion event stays silent.
        if (_disposed)
        {
            return;
        }

        // Decode changed no configuration yet; the static ones are set here, before LoadedConfig
        // is checked.
        publish();
        if (OrvaneConfig.LoadedConfig == null)
        {
            // None is left from an earlier start either, and nothing in the game works without one.
            OnOnlineOptionError(new(ErrorType.BadResponse, "The server has sent no configuration."));
            return;
        }

        _applicationEventBus.InitOnlineOptionsComplete.Invoke();
    }
}
