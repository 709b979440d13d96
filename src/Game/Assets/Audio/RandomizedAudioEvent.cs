/*
 * Chooses a clip by ClipPlayMode, draws volume, pitch and pan from their ranges, and starts the
 * source's voice with them. The progress through the clips is kept in the event and not in the
 * source, so all sources that play the same event advance one shared order.
 */
using Kelvar.Engine;

namespace AudioSystem;

/// <summary>Plays one of several recordings, each time a little differently, so that a frequent sound doesn't wear out.</summary>
public sealed class RandomizedAudioEvent(string name, Random random) : AudioEvent(name)
{
    private readonly List<int> _availableIndices = [];
    /// <summary>
    /// Starts at -1 so that the first step of a sequence yields clip 0.
    /// </summary>
    private int _currentIndex = -1;

    public enum PlayMode
    {
        Sequence = 0,

        /// <summary>Each plays once before any comes again.</summary>
        RandomOrder = 1,
        Random = 2,
    }

    public PlayMode ClipPlayMode { get; init; } = PlayMode.Random;

    public IReadOnlyList<SoundClip> Clips { get; init; } = [];

    public RangedFloat Volume { get; init; } = new(1, 1);

    public RangedFloat Pitch { get; init; } = new(1, 1);

    public RangedFloat Pan { get; init; }

    public override void Play(AudioSource source)
    {
        // Without this, choosing from an empty list would divide by zero or read past its end.
        if (Clips.Count == 0)
        {
            return;
        }

        var voice = source.Voice;
        (voice.Clip, voice.Group) = (Clips[ChooseClip()], OutputMixer);
        voice.Volume = Volume.Draw(random) * source.Level;
        voice.Pitch = Pitch.Draw(random);
        voice.Pan = Pan.Draw(random);
        voice.Play();
    }

    /// <summary>These sounds are short: only a fade changes them while they play.</summary>
    public override void UpdateSource(AudioSource source)
    {
        if (source.IsFading)
        {
            source.UpdateFade();
            // The volume drawn in Play isn't kept, so a fade scales the top of the range: a
            // maximum of 0.8 at level 0.5 gives 0.4.
            source.Voice.Volume = Volume.MaxValue * source.Level;
        }
    }

    public override string ToString() => $"[Once] {Name}\n";

    private int ChooseClip()
    {
        switch (ClipPlayMode)
        {
            case PlayMode.Sequence:
                return _currentIndex = (_currentIndex + 1) % Clips.Count;
            case PlayMode.RandomOrder:
                // A new round begins only when the last one is used up. The clip that ended a
                // round may therefore also open the next.
                if (_availableIndices.Count == 0)
                {
                    _availableIndices.AddRange(Enumerable.Range(0, Clips.Count));
                }

                // This is a position in the remaining indices, not a clip number: with 0 and 2
                // left, place 1 means clip 2.
                var place = random.Next(_availableIndices.Count);
                var chosen = _availableIndices[place];
                _availableIndices.RemoveAt(place);
                return chosen;
            default:
                return random.Next(Clips.Count);
        }
    }
}
