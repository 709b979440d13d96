using System.Diagnostics.Metrics;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>Knows whether the game waits for an answer of the game server or of the web.</summary>
internal sealed class Traffic : IDisposable
{
    private readonly MeterListener _listener = new();
    private long _webRequests;

    public Traffic()
    {
        _listener.InstrumentPublished = static (instrument, listener) =>
        {
            if (instrument.Name == "http.client.active_requests")
            {
                listener.EnableMeasurementEvents(instrument);
            }
        };
        _listener.SetMeasurementEventCallback<long>((_, change, _, _) => Interlocked.Add(ref _webRequests, change));
        _listener.Start();
    }

    public bool IsAnswerDue => Interlocked.Read(ref _webRequests) > 0
        || (Startup.AppIsBound && (Tourist.IsAnswerDue || ApplicationFacade.GetService<ISfcPendingList>() is { IsEmpty: false }));

    public void Dispose() => _listener.Dispose();
}
