/*
 * Watches the animator in each late frame and plays the tier's sound when a state is entered. A
 * new entry first releases the running loop, then looks the state up in
 * AssetDatabase.NurturingStates; a state without an entry there stays silent. Events on the audio
 * bus can stop the loop or have the present state's sound started again.
 */
using AudioSystem;
using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Gives each motion of a dragon at home the sound of its growth form.</summary>
public sealed class PlayNurturingSound : Component
{
    private readonly BusConnections _connections = new();
    private Animator? _animator;
    private DragonAssets.Tier? _tier;
    /// <summary>
    /// Tells a state that was entered again from one that merely goes on, so a repeated tap
    /// reaction sounds each time.
    /// </summary>
    private int _entries;
    private string _state = "";
    /// <summary>
    /// Id of the running loop, 0 when none is held. Sounds that play once leave no id here, so Stop
    /// doesn't cut them off.
    /// </summary>
    private int _audioId;

    public void Setup(Animator animator, DragonAssets.Tier tier) => (_animator, _tier) = (animator, tier);

    protected override void OnEnabled()
    {
        var audio = ApplicationFacade.GetEventBus<AudioEventBus>();
        _connections.Connect(audio.ResumeSfxLoop, PlayImmediate);
        _connections.Connect(audio.SfxDisabled, Stop);
        _connections.Connect(audio.StopSfxLoop, Stop);
    }

    protected override void OnDisabled()
    {
        _connections.Dispose();
        Stop();
    }

    protected override void OnLateFrame()
    {
        if (_animator?.Timeline.GetState() is { } current && (current.Name, current.Entries) != (_state, _entries))
        {
            (_state, _entries) = (current.Name, current.Entries);
            // Must run before Play, which overwrites the id; the old loop could not be released
            // afterwards.
            Stop();
            if (AssetDatabase.NurturingStates.TryGetValue(_state, out var meaning))
            {
                Play(meaning);
            }
        }
    }

    /// <summary>The motion counts as a new one.</summary>
    private void PlayImmediate() => _state = "";

    /// <summary>Only the loops end with their motion. Any other sound is heard out.</summary>
    private void Play(NurturingState state)
    {
        // The tier can't be null here: Play is reached only with an animator, and Setup sets both
        // together.
        var sound = GetSound(_tier!, state).LoadSync();
        if (state is NurturingState.IdleNeutral or NurturingState.PettingLoop)
        {
            _audioId = AudioPlayer.Current?.PlayAudioEvent(sound) ?? 0;
        }
        else
        {
            AudioPlayer.PlayOnce(sound);
        }
    }

    /// <summary>
    /// States not named here share the training sound.
    /// </summary>
    private static AudioBundledRef GetSound(DragonAssets.Tier tier, NurturingState state) => state switch
    {
        NurturingState.IdleNeutral => tier.NurturingIdleSfx,
        NurturingState.IdleBreak => tier.NurturingIdleBreakSfx,
        NurturingState.IdleBreakIn => tier.NurturingInSfx,
        NurturingState.IdleBreakOut => tier.NurturingOutSfx,
        NurturingState.PettingIntro => tier.NurturingPettingIntroSfx,
        NurturingState.PettingLoop => tier.NurturingPettingLoopSfx,
        NurturingState.PettingOutro => tier.NurturingPettingOutroSfx,
        NurturingState.TapReact => tier.NurturingTapReactSfx,
        _ => tier.NurturingTrainingSfx,
    };

    private void Stop()
    {
        AudioPlayer.Current?.Release(_audioId);
        // Keeps a second Stop from releasing the same id again.
        _audioId = 0;
    }
}
