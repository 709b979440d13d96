using Kelvar.Engine;

namespace Kelvar.Tweens;

/// <summary>Plays clips as long as its object is shown.</summary>
public sealed partial class ClipPlayer : Component
{
    private readonly List<PlayingClip> _playing = [];
    private readonly List<PlayingClip> _round = [];

    /// <summary>Plays the clip from where it stands. One that is added twice runs twice as fast.</summary>
    public void Play(Clip clip, RepeatMode mode) => _playing.Add(new PlayingClip(clip, mode));

    public void Pause(Clip clip) => FindClip(clip)?.Paused = true;

    public void Resume(Clip clip) => FindClip(clip)?.Paused = false;

    /// <summary>The clip stays where it is and tells nobody.</summary>
    public void Stop(Clip clip)
    {
        if (FindClip(clip) is { } playing)
        {
            playing.Stopped = true;
            _playing.Remove(playing);
        }
    }

    public PlayingClip? FindClip(Clip clip) => _playing.Find(playing => ReferenceEquals(playing.Clip, clip));

    /// <summary>Listeners of the clips may start and stop others meanwhile.</summary>
    protected override void OnFrame()
    {
        _round.AddRange(_playing);
        foreach (var playing in _round)
        {
            if (!playing.Stopped && !playing.Paused && !playing.Clip.Play(FrameTime.DeltaTime, playing.Reversed) && !playing.Stopped)
            {
                End(playing);
            }
        }

        _round.Clear();
    }

    private void End(PlayingClip playing)
    {
        if (playing.Mode == RepeatMode.Once)
        {
            _playing.Remove(playing);
            return;
        }

        playing.Clip.Seek(0);
        playing.Reversed ^= playing.Mode == RepeatMode.Yoyo;
    }

    /// <summary>A clip that runs, and how.</summary>
    public sealed class PlayingClip(Clip clip, RepeatMode mode)
    {
        public Clip Clip { get; } = clip;

        public RepeatMode Mode { get; } = mode;

        public bool Paused { get; set; }

        public bool Reversed { get; set; }

        internal bool Stopped { get; set; }
    }
}
