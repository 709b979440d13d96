namespace Kelvar.Engine;

/// <summary>Where assets are found by class and name: pictures, sounds, templates. Whoever owns a kind of asset adds its finder.</summary>
public static class AssetLibrary
{
    private static readonly Dictionary<Type, List<Source>> Sources = new()
    {
        [typeof(GameObject)] = [new(Templates.Find, Templates.PieceOf)],
        [typeof(Sprite)] = [new(name => Sprites.Exists(name) ? Sprites.Get(name) : null, Sprites.Shelf.PieceOf)],
        [typeof(Material)] = [new(Materials.Find, Materials.PieceOf)],
        [typeof(AnimationController)] = [new(Animations.Find, Animations.Shelf.PieceOf)],
        [typeof(SoundClip)] = [new(SoundClips.Find, SoundClips.PieceOf)],
        [typeof(ParticleEffect)] = [new(EffectLibrary.Find, EffectLibrary.Shelf.PieceOf)],
        [typeof(TextAsset)] = [new(TextAsset.Shelf.Find, TextAsset.Shelf.PieceOf)],
    };

    private sealed record Source(Func<string, object?> Find, Func<string, string?> PieceOf);

    /// <summary>Adds a way in which assets of a class are found; the finder gives none for an unknown name.</summary>
    /// <param name="pieceOf">The piece that the asset of a name is made of, which tells its bundle. Without it no reference can name the asset.</param>
    public static void Add<T>(Func<string, T?> find, Func<string, string?>? pieceOf = null) where T : class
    {
        Sources.TryAdd(typeof(T), []);
        Sources[typeof(T)].Add(new Source(find, pieceOf ?? (static _ => null)));
    }

    /// <summary>None for an unknown name. A component is taken from the root of the template of that name.</summary>
    public static T? Find<T>(string name) where T : class
    {
        var found = SourcesOf(typeof(T)).Select(source => source.Find(name)).FirstOrDefault(static asset => asset is not null);
        return found as T ?? (found as GameObject)?.GetComponent<T>();
    }

    /// <summary>The name of the bundle that holds an asset, without loading either. None for an unknown name.</summary>
    public static string? BundleOf(Type type, string name) => SourcesOf(type)
        .Select(source => source.PieceOf(name) is { } piece ? AssetBundles.BundleOf(piece) : null)
        .FirstOrDefault(static bundle => bundle is not null);

    internal static bool IsTemplate(Type type) => type.IsAssignableTo(typeof(EngineObject));

    private static List<Source> SourcesOf(Type type) =>
        Sources.GetValueOrDefault(IsTemplate(type) ? typeof(GameObject) : type)
        ?? throw new InvalidOperationException($"Nothing says how a {type.Name} is found by name. Add it to the {nameof(AssetLibrary)}.");
}
