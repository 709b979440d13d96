namespace Kelvar.Engine;

/// <summary>Where templates find what they name by path: pictures, sounds, curves. Whoever owns a kind of asset adds its finder.</summary>
public static class AssetLibrary
{
    private static readonly Dictionary<Type, Func<string, object?>> Finders = new()
    {
        [typeof(Sprite)] = name => Sprites.Exists(name) ? Sprites.Get(name) : null,
        [typeof(Material)] = Materials.Find,
        [typeof(AnimationController)] = Animations.Find,
        [typeof(SoundClip)] = SoundClips.Find,
        [typeof(ParticleEffect)] = EffectLibrary.Find,
    };

    /// <summary>Says how assets of a class are found; the finder gives none for an unknown name.</summary>
    public static void Add<T>(Func<string, T?> find) where T : class => Finders[typeof(T)] = find;

    public static T? Find<T>(string path) where T : class =>
        Finders.TryGetValue(typeof(T), out var find)
            ? (T?)find(path)
            : throw new InvalidOperationException($"Nothing says how a {typeof(T).Name} is found by name. Add it to the {nameof(AssetLibrary)}.");
}
