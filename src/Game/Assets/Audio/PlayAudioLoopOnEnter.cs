using AudioSystem;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets a sound go round as long as its animator is in a state.</summary>
public sealed partial class PlayAudioLoopOnEnter : StateHook
{
    [Authored] private AudioEvent _audio;

    private readonly BusConnections _connections = new();
    private int _audioId;

    public void Play() => _audioId = AudioPlayer.Current?.PlayAudioEvent(_audio) ?? 0;

    public void Stop()
    {
        if (AudioPlayer.Current is { } player && player.AlreadyPlaying(_audioId, _audio))
        {
            player.Stop(_audioId);
            player.Release(_audioId);
        }
    }

    protected override void OnStateEntered(Animator animator, StateInfo state)
    {
        if (AudioPlayer.Current is not null)
        {
            var events = ApplicationFacade.GetEventBus<AudioEventBus>();
            _connections.Connect(events.ResumeSfxLoop, Play);
            _connections.Connect(events.StopSfxLoop, Stop);
            Play();
        }
    }

    protected override void OnStateLeft(Animator animator, StateInfo state) => End();

    protected override void OnDestroyed() => End();

    private void End()
    {
        Stop();
        _connections.Dispose();
    }
}
