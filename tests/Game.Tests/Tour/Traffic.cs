using System.Diagnostics.Metrics;
using OmbrelNet.Chat;
using OmbrelNet.Framework;
using OmbrelNet.Presence;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests;

/// <summary>Knows whether the game waits for an answer of the game server, the chat, the presence or the web.</summary>
/// <param name="isMoreDue">Asked while a game runs: what else counts as an answer that is due.</param>
internal sealed class Traffic(Func<bool>? isMoreDue = null)
{
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    // It outlives the games, since some requests do.
    private static readonly MeterListener Web = Listen();
    private static long _webRequests;

    private long _lastCalm = TimeProvider.System.GetTimestamp();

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

    /// <summary>Gives the answers that are still open the whole time again.</summary>
    public void BeginAnew() => _lastCalm = TimeProvider.System.GetTimestamp();

    private static bool IsBackendBusy => ApplicationFacade.TryGetManager<IBackend>(out var backend) && backend is OmbrelBackend { OpenRequests: > 0 };

    /// <summary>The login and the server's clock go past the backend.</summary>
    private static bool IsSessionBusy => ApplicationFacade.GetService<ISfcPendingList>() is { IsEmpty: false }
        || ApplicationFacade.GetService<ChatClient>() is { IsWaiting: true } || ApplicationFacade.GetService<PresenceClient>() is { IsWaiting: true };

    private bool IsAnyOpen => Interlocked.Read(ref _webRequests) > 0 || (Startup.AppIsBound && (IsBackendBusy || IsSessionBusy || isMoreDue?.Invoke() == true));

    private static MeterListener Listen()
    {
        var listener = new MeterListener
        {
            InstrumentPublished = static (instrument, listener) =>
            {
                if (instrument.Name == "http.client.active_requests")
                {
                    listener.EnableMeasurementEvents(instrument);
                }
            },
        };
        listener.SetMeasurementEventCallback<long>(static (_, change, _, _) => Interlocked.Add(ref _webRequests, change));
        listener.Start();
        return listener;
    }
}
