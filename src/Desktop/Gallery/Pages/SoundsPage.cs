/*
 * Shows a grid of buttons, one for each sound, with its name and wave form. Recordings picks one
 * clip name per sound, and both Loading and Build go through it, so what is waited for is what is
 * shown. A tap goes to Toggle, which borrows a voice from the shared mixer and remembers it on the
 * wave, so that the next tap can stop it.
 */
using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Every sound and piece of music, with the first of its recordings. A tap plays it, the next one stops it; music and loops go round.</summary>
internal sealed class SoundsPage : GalleryPage
{
    private const int Columns = 7;

    public override string Name => "sounds";

    public override string Title => "Sounds";

    public override Task Loading => Task.WhenAll(Recordings.Select(static name => SoundClips.Get(name).Open().Decoded));

    /// <summary>
    /// Sorting comes before DistinctBy so that the first name in ordinal order stands for its
    /// sound: of "hit~1" and "hit~2" only "hit~1" is kept.
    /// </summary>
    private static IEnumerable<string> Recordings => SoundClips.Names.Order(StringComparer.Ordinal).DistinctBy(SoundOf);

    public override void Build(Sheet sheet)
    {
        var names = Recordings.ToList();
        for (var i = 0; i < names.Count; i++)
        {
            AddSound(sheet, names[i], 93 + (161 * (i % Columns)), 236 + (74 * (i / Columns)));
        }
    }

    /// <summary>Variants belong to one sound, and so do the voices of all dragons.</summary>
    private static string SoundOf(string name) => name.StartsWith("dragon/", StringComparison.Ordinal) ? name[..name.LastIndexOf('/')] : name.Split('~')[0];

    private static void AddSound(Sheet sheet, string name, float x, float y)
    {
        var button = sheet.Picture("ui/row", x, y, 156, 72).GameObject.AddComponent<Button>();
        var label = sheet.Label(Path.GetFileName(SoundOf(name)), "text", x, y - 16, 138, 34);
        label.SmallestSize = 12;
        // Label and wave lie over the button, so both let the pointer through to it.
        label.CatchesPointer = false;
        var wave = sheet.Place("wave", x, y + 14, 134, 30).GameObject.AddComponent<SoundWave>();
        wave.Clip = SoundClips.Get(name);
        wave.CatchesPointer = false;
        // The variant is cut off before the ending is checked, so a name like "rain_loop~2" still
        // counts as a loop.
        button.Click.AddListener(() => Toggle(wave, loops: name.StartsWith("music", StringComparison.Ordinal) || SoundOf(name).EndsWith("loop", StringComparison.Ordinal)));
    }

    private static void Toggle(SoundWave wave, bool loops)
    {
        // Voices are shared, and the one remembered here may since have been given another clip.
        // Comparing the clips keeps a tap from stopping someone else's sound.
        if (wave.Voice is { IsPlaying: true } playing && playing.Clip == wave.Clip)
        {
            playing.Stop();
        }
        else if (Sound.Mixer.Voices.FirstOrDefault(voice => !voice.IsPlaying) is { } free)
        {
            (free.Clip, free.Loop) = (wave.Clip, loops);
            // When every voice is busy this branch is not reached and the tap does nothing.
            free.Play();
            wave.Voice = free;
        }
    }
}
