/*
 * Passes Ogg files on byte for byte, but only after opening them as the game's sound clips.
 * Convert leaves out the scripts and turns an InvalidDataException into a ContentException that
 * names the file. Check then refuses noises that are too long, too quiet or too loud, for which it
 * decodes them.
 */
using Kelvar.Engine;

namespace Kelvar.ContentBuilder;

/// <summary>Sounds and music: Ogg files, stored as they are. The scripts that make them lie beside them and stay behind.</summary>
public sealed class SoundKind : FileByFileKind
{
    private const string Scripts = "make/";
    private const string Music = "music/";
    private const string Repeated = "_loop";

    /// <summary>Seconds of a noise.</summary>
    private const float Longest = 10;

    /// <summary>Of the loudest moment, which lies about half way between them.</summary>
    private const float Quietest = 0.02f;
    private const float Loudest = 0.98f;

    public override string Folder => "sound";

    protected override int Version => 3;

    protected override IEnumerable<(string Name, byte[] Data)> Convert(SourceFile file)
    {
        if (file.Name.StartsWith(Scripts, StringComparison.Ordinal))
        {
            return [];
        }

        // The clip is made only as a test; what is stored are the file's own bytes.
        try
        {
            Check(file, new SoundClip(file.Name, file.Bytes));
            return [(file.Name, file.Bytes)];
        }
        catch (InvalidDataException)
        {
            throw new ContentException(file, "This is no Ogg Vorbis recording, so nobody would hear it. Convert it, and let its name end with .ogg.");
        }
    }

    private static void Check(SourceFile file, SoundClip clip)
    {
        // Music has passed the opening by now, but neither its length nor its loudness is limited.
        if (file.Name.StartsWith(Music, StringComparison.Ordinal))
        {
            return;
        }

        // Exactly 10 seconds pass. At 12 seconds, "wind" is refused and "wind_loop" goes on to the
        // peak.
        if (clip.Length > Longest && !file.Name.Contains(Repeated, StringComparison.Ordinal))
        {
            throw new ContentException(file, $"The sound goes on for {clip.Length:0} seconds. Cut what comes after it.");
        }

        var samples = clip.Open();
        samples.Decoded.Wait();
        // Both bounds themselves pass: 0.02 and 0.98 are accepted.
        switch (samples.GetPeak(0, 1))
        {
            case < Quietest:
                throw new ContentException(file, "Nobody would hear this recording. Export it again, or make it louder.");
            case > Loudest:
                throw new ContentException(file, "The recording is as loud as can be, and far louder than all others. Lower it by a third or more.");
        }
    }
}
