using System.Diagnostics.Metrics;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>Knows whether the game waits for an answer of the game server or of the web.</summary>
internal sealed class Traffic : IDisposable
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    private readonly MeterListener _listener = new();
    private long _lastCalm = TimeProvider.System.GetTimestamp();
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

    /// <summary>One that takes too long no longer counts: it is for the game to give it up, by its own clock.</summary>
    public bool IsAnswerDue
    {
        get
        {
            var isOpen = IsAnyOpen;
            _lastCalm = isOpen ? _lastCalm : TimeProvider.System.GetTimestamp();
            return isOpen && TimeProvider.System.GetElapsedTime(_lastCalm) < Patience;
        }
    }

    private bool IsAnyOpen => Interlocked.Read(ref _webRequests) > 0
        || (Startup.AppIsBound && (Tourist.IsAnswerDue || ApplicationFacade.GetService<ISfcPendingList>() is { IsEmpty: false }));

    public void Dispose() => _listener.Dispose();
}
