using System.Collections;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Plays a sound when its animator enters or leaves a state. One that begins with the state ends with it at the latest.</summary>
public sealed partial class PlayAudioDelay : StateHook
{
    [Authored] private AudioBundledRef _audio;
    [Authored] private Trigger _triggerOn = Trigger.OnEnter;

    /// <summary>Holds the sound as long as the state lasts, and brings it back after a pause of all such sounds.</summary>
    [Authored] private bool _loop;

    /// <summary>In seconds of game time. A state that ends sooner still gets its sound, unless that would never end.</summary>
    [Authored] private float _delay;

    [Authored] private bool _adjustPitchToSpeed = true;

    private readonly BusConnections _connections = new();
    private AudioEvent? _event;
    private int _audioId;
    private bool _isInState;

    public enum Trigger
    {
        OnEnter = 0,
        OnExit = 1,
    }

    private bool IsPlaying => AudioPlayer.Current?.IsIdValid(_audioId) ?? false;

    public void PlayImmediate()
    {
        if (_loop)
        {
            Hold();
        }
        else if (!IsPlaying)
        {
            AudioPlayer.PlayOnce(_event);
        }
    }

    public void Stop() => AudioPlayer.Current?.Release(_audioId);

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
        (_event, _isInState) = (_audio.LoadSync(), true);
        if (_event is SimpleAudioEvent sound)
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
        _isInState = false;
        if (_triggerOn == Trigger.OnExit)
        {
            PlayDelayed();
        }
        else
        {
            Stop();
        }

        _connections.Dispose();
    }

    protected override void OnDestroyed()
    {
        (_event, _isInState) = (null, false);
        Stop();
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
            Hold();
        }

        IEnumerator Wait()
        {
            yield return new WaitForSeconds(_delay);
            Hold();
        }
    }

    /// <summary>A sound that has ended gives its place back, or it would never play again.</summary>
    private void Hold()
    {
        var wouldNeverEnd = !_isInState && _triggerOn == Trigger.OnEnter && _event is SimpleAudioEvent { Loop: true };
        if (!IsPlaying && !wouldNeverEnd && AudioPlayer.Current is { } player)
        {
            _audioId = player.PlayAudioEvent(_event, done: Stop);
        }
    }
}
