using AudioSystem;

namespace Kelvar;

/// <summary>What plays on one of the two tracks that go on across screens: the music or the background sounds.</summary>
internal sealed class MusicTrack(AudioManager audio)
{
    private AudioEvent? _requested;
    private int _current;
    private int _leaving;

    /// <summary>Remembers what should play and, if it may, fades over to it. What plays already goes on undisturbed.</summary>
    public void Play(AudioEvent audioEvent, float fadeDuration, bool enabled)
    {
        _requested = audioEvent;
        if (!enabled)
        {
            return;
        }

        if (!audio.IsIdValid(_current))
        {
            _current = audio.PlayAudioEvent(audioEvent, music: true);
            if (fadeDuration > 0 && audio.IsIdValid(_current))
            {
                audio.Play(_current, fadeDuration);
            }
        }
        else if (!audio.AlreadyPlaying(_current, audioEvent))
        {
            var former = LetGo();
            _current = audio.CrossFade(audioEvent, former, fadeDuration);
        }
    }

    public void Resume()
    {
        if (_requested is not null)
        {
            Play(_requested, 0, enabled: true);
        }
    }

    /// <summary>For a screen that wants silence: nothing is remembered, or it would come back under that screen.</summary>
    public void Stop(float fadeDuration)
    {
        _requested = null;
        FadeAway(fadeDuration);
    }

    /// <summary>For as long as nothing may play. <see cref="Resume"/> plays what was asked for last.</summary>
    public void Interrupt()
    {
        audio.Release(_leaving);
        FadeAway(0);
    }

    /// <summary>Gives the sound away to its end, so that a request during the fade starts a new one.</summary>
    private void FadeAway(float fadeDuration)
    {
        var stopped = LetGo();
        if (audio.IsIdValid(stopped))
        {
            audio.Stop(stopped, fadeDuration, audio.Release);
        }
    }

    /// <summary>
    /// Only one piece dies away at a time, or who hurries through some screens would find all places taken, and then silence. The softer of
    /// two goes at once: it may only just have been asked for by a screen on the way.
    /// </summary>
    /// <returns>What has yet to be faded out.</returns>
    private int LetGo()
    {
        var stopped = _current;
        _current = 0;
        if (audio.GetLevel(stopped) < audio.GetLevel(_leaving))
        {
            audio.Release(stopped);
            return 0;
        }

        audio.Release(_leaving);
        return _leaving = stopped;
    }
}
