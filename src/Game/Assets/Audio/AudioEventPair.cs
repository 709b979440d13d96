using AudioSystem;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The name by which the game asks for a sound, and where that sound is.</summary>
public sealed class AudioEventPair
{
    public AudioEventPair()
    {
    }

    public AudioEventPair(string id, string sound)
    {
        Id = id;
        BundledRef.PointAt(sound, AssetLibrary.BundleOf(typeof(AudioEvent), sound) ?? "");
    }

    public string Id { get; } = "";

    public AudioBundledRef BundledRef { get; } = new();

    /// <summary>None for an empty pair, and while its bundle has yet to be downloaded.</summary>
    public AudioEvent? Event => BundledRef.LoadSync();
}
