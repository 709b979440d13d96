using System.Diagnostics.CodeAnalysis;
using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Look and sounds of something that lies on the board.</summary>
public sealed partial class BoardBattleEffectVfxAsset : Component
{
    [Authored]
    public string Id { get; set; }

    /// <summary>The first is the thing itself.</summary>
    [Authored]
    public SceneObjectBundledRef[] VfxTemplates { get; set; } = [];

    [Authored]
    public SpecificVfx[] AlternateVfxTemplates { get; set; } = [];

    /// <summary>The key of what is said about it when the player taps it; empty for what is gone at once.</summary>
    [Authored]
    public string Explanation { get; set; } = "";

    /// <summary>Stands beside the explanation where it is one of several.</summary>
    [Authored]
    public SpriteBundledRef Icon { get; set; } = new();

    [Authored]
    public AudioBundledRef CreateSfx { get; set; } = new();

    [Authored]
    public AudioBundledRef DestroySfx { get; set; } = new();

    [Authored]
    public AudioBundledRef HitSfx { get; set; } = new();

    [Authored]
    public AudioBundledRef InteractSfx { get; set; } = new();

    public bool TryGetAlternateVfx(EffectVisualType visualType, [NotNullWhen(true)] out SceneObjectBundledRef? template)
    {
        template = Array.Find(AlternateVfxTemplates, alternate => alternate.VisualType == visualType)?.VfxTemplate;
        return template is not null;
    }

    /// <summary>Another look for a special case.</summary>
    public sealed partial class SpecificVfx
    {
        [Authored]
        public EffectVisualType VisualType { get; set; }

        [Authored]
        public SceneObjectBundledRef VfxTemplate { get; set; } = new();
    }
}
