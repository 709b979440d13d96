using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The icon of an effect that lasts on a dragon.</summary>
public sealed partial class BattleEffectIconAsset : Component
{
    [Authored]
    public DragonBehaviourType EffectType { get; set; }

    [Authored]
    public SpriteBundledRef ContainerSprite { get; set; } = new();

    /// <summary>What helps an enemy harms the player, and the holder tells how he has it.</summary>
    [Authored]
    public SpriteBundledRef ContainerOnEnemies { get; set; } = new();

    [Authored]
    public SpriteBundledRef IconSprite { get; set; }

    /// <summary>Of an ability that does this to others, where the icon itself would seem to tell what has become of the caster.</summary>
    [Authored]
    public SpriteBundledRef DeedSprite { get; set; } = new();

    /// <summary>The key of the word that stands beside it when it is new to the player; empty for what is gone at once.</summary>
    [Authored]
    public string Word { get; set; } = "";

    public SpriteBundledRef GetDeed() => DeedSprite.ReferenceIsNull ? IconSprite : DeedSprite;

    public SpriteBundledRef GetContainer(bool isOnEnemy) => isOnEnemy && !ContainerOnEnemies.ReferenceIsNull ? ContainerOnEnemies : ContainerSprite;
}
