using Kelvar.Engine;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>Every sound and piece of music. A tap plays it, the next one stops it; music and loops go round.</summary>
internal sealed class SoundsPage : GalleryPage
{
    private const int Columns = 5;

    public override string Name => "sounds";

    public override string Title => "Sounds";

    public override Task Loading => Task.WhenAll(SoundClips.Names.Select(static name => SoundClips.Get(name).Open().Decoded));

    public override void Build(Sheet sheet)
    {
        var names = SoundClips.Names.Order(StringComparer.Ordinal).ToList();
        for (var i = 0; i < names.Count; i++)
        {
            AddSound(sheet, names[i], 126 + (225 * (i % Columns)), 236 + (74 * (i / Columns)));
        }
    }

    private static void AddSound(Sheet sheet, string name, float x, float y)
    {
        var button = sheet.Picture("ui/row", x, y, 218, 72).GameObject.AddComponent<Button>();
        var label = sheet.Label(name[(name.LastIndexOf('/') + 1)..], "text", x, y - 16, 196, 34);
        label.SmallestSize = 12;
        label.CatchesPointer = false;
        var wave = sheet.Place("wave", x, y + 14, 190, 30).GameObject.AddComponent<SoundWave>();
        wave.Clip = SoundClips.Get(name);
        wave.CatchesPointer = false;
        button.Click.AddListener(() => Toggle(wave, loops: name.StartsWith("music", StringComparison.Ordinal) || name.EndsWith("loop", StringComparison.Ordinal)));
    }

    private static void Toggle(SoundWave wave, bool loops)
    {
        if (wave.Voice is { IsPlaying: true } playing && playing.Clip == wave.Clip)
        {
            playing.Stop();
        }
        else if (Sound.Mixer.Voices.FirstOrDefault(voice => !voice.IsPlaying) is { } free)
        {
            (free.Clip, free.Loop) = (wave.Clip, loops);
            free.Play();
            wave.Voice = free;
        }
    }
}
