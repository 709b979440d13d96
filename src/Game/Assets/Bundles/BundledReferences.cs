using AudioSystem;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A drawing, such as "icons/coin".</summary>
public sealed class SpriteBundledRef : BundledReference<Sprite>;

/// <summary>A sound, such as "ui/click".</summary>
public sealed class AudioBundledRef : BundledReference<AudioEvent>;

/// <summary>A template by its name, or a dragon's puppet, such as "sheep_1/baby".</summary>
public sealed class SceneObjectBundledRef : BundledReference<GameObject>;

/// <summary>A material, such as "Grey".</summary>
public sealed class MaterialBundledRef : BundledReference<Material>;

/// <summary>The look of a tile, by the name of its template.</summary>
public sealed class TileAssetBundledRef : BundledReference<TileAsset>;

/// <summary>A state machine for an <see cref="Animator"/>, such as "dragon/battle".</summary>
public sealed class RuntimeAnimatorControllerBundledRef : BundledReference<AnimationController>;

/// <summary>A clip for an <see cref="AnimationPlayer"/>, such as "dragon/flight".</summary>
public sealed class AnimationClipBundledRef : BundledReference<AnimationController>;
