using AudioSystem;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets a sound go round as long as its animator is in a state.</summary>
public sealed partial class PlayAudioLoopOnEnter : StateHook
{
    [Authored] private AudioBundledRef _audio;

    private readonly BusConnections _connections = new();
    private int _audioId;

    /// <summary>One that goes round already is ended first, or nobody could stop it any more.</summary>
    public void Play()
    {
        Stop();
        _audioId = AudioPlayer.Current?.PlayAudioEvent(_audio.LoadSync()) ?? 0;
    }

    public void Stop() => AudioPlayer.Current?.Release(_audioId);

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
