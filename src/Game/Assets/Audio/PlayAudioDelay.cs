using System.Collections;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Plays a sound when its animator enters or leaves a state.</summary>
public sealed partial class PlayAudioDelay : StateHook
{
    [Authored] private AudioEvent _audio;
    [Authored] private Trigger _triggerOn = Trigger.OnEnter;

    /// <summary>Holds the sound as long as the state lasts, and brings it back after a pause of all such sounds.</summary>
    [Authored] private bool _loop;

    /// <summary>In seconds of game time. A state that ends sooner still gets its sound.</summary>
    [Authored] private float _delay;

    [Authored] private bool _adjustPitchToSpeed = true;

    private readonly BusConnections _connections = new();
    private int _audioId;
    private bool _playing;

    public enum Trigger
    {
        OnEnter = 0,
        OnExit = 1,
    }

    public void PlayImmediate()
    {
        if (_playing)
        {
            return;
        }

        if (_loop)
        {
            Hold();
        }
        else
        {
            AudioPlayer.PlayOnce(_audio);
        }
    }

    public void Stop()
    {
        _playing = false;
        if (AudioPlayer.Current is { } player && player.IsIdValid(_audioId))
        {
            player.Stop(_audioId);
            player.Release(_audioId);
        }
    }

    protected override void OnStateEntered(Animator animator, StateInfo state)
    {
        if (AudioPlayer.Current is null)
        {
            return;
        }

        var events = ApplicationFacade.GetEventBus<AudioEventBus>();
        _connections.Dispose();
        _connections.Connect(events.ResumeSfxLoop, PlayImmediate);
        _connections.Connect(events.SfxDisabled, Stop);
        _connections.Connect(events.StopSfxLoop, Stop);
        if (_audio is SimpleAudioEvent sound)
        {
            sound.Pitch = _adjustPitchToSpeed ? state.State.Speed : sound.Pitch;
            sound.NormalizedStartTime = state.NormalizedTime;
        }

        if (_triggerOn == Trigger.OnEnter || _loop)
        {
            PlayDelayed();
        }
    }

    protected override void OnStateLeft(Animator animator, StateInfo state)
    {
        if (_triggerOn == Trigger.OnExit)
        {
            PlayDelayed();
        }
        else if (_loop)
        {
            Stop();
        }

        _connections.Dispose();
    }

    protected override void OnDestroyed()
    {
        if (_loop)
        {
            Stop();
        }

        _connections.Dispose();
    }

    private void PlayDelayed()
    {
        if (_delay > 0)
        {
            RuntimeHook.StartRoutine(Wait());
        }
        else
        {
            Start();
        }

        IEnumerator Wait()
        {
            yield return new WaitForSeconds(_delay);
            Start();
        }
    }

    private void Start()
    {
        if (_loop && this.IsAlive)
        {
            Hold();
        }
        else
        {
            AudioPlayer.PlayOnce(_audio);
        }
    }

    private void Hold()
    {
        if (!_playing && AudioPlayer.Current is { } player)
        {
            _audioId = player.PlayAudioEvent(_audio);
            _playing = player.IsIdValid(_audioId);
        }
    }
}
