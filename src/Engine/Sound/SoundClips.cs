/*
 * Looks sounds up by name on one shared shelf, which makes a SoundClip from a name and its bytes;
 * data that is no Ogg Vorbis recording throws.
 */
namespace Kelvar.Engine;

/// <summary>The sounds of the content by name.</summary>
public static class SoundClips
{
    private static readonly ContentShelf<SoundClip> Shelf = new("sound", static (name, data) => new SoundClip(name, data));

    public static IReadOnlyCollection<string> Names => Shelf.Names;

    public static SoundClip Get(string name) => Shelf.Get(name);

    public static SoundClip? Find(string name) => Shelf.Find(name);

    public static string PieceOf(string name) => Shelf.PieceOf(name);
}
