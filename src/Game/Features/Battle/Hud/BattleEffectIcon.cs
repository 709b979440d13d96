using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The icon of one kind of effect: a glyph in a holder that tells whether the player has something of it.</summary>
public sealed partial class BattleEffectIcon : Component
{
    [Authored] private Picture _container;
    [Authored] private Picture _icon;

    /// <summary>An effect that counts against one class only has that class's colour.</summary>
    public static Color GetContainerColor(DragonBehaviourType type) =>
        type.IsClassRelevant() ? Swatches.DragonClasses.GetAbilityTextMain(type.GetTargetedClass()) : Color.White;

    /// <summary>What an ability is good for. A blow that only goes along with something else doesn't count, and no fire is a blow.</summary>
    public static DragonBehaviourType FindDeed(BattleDragonModel caster)
    {
        var deeds = caster.Ability.EffectModels.SelectMany(static effect => effect.BehaviourModels).OfType<DragonBehaviourModel>().Select(static deed => deed.LogicType);
        return caster.Data.Data.SpecialtyId != "specialty_damager" ? deeds.FirstOrDefault(static deed => deed != DragonBehaviourType.Damage, DragonBehaviourType.Damage)
            : deeds.FirstOrDefault(static deed => deed.DoesDamage()) is var harm and (DragonBehaviourType.DamageOverTime or DragonBehaviourType.DrainOverTime) ? harm
            : DragonBehaviourType.Damage;
    }

    public static Sprite? FindGlyph(BattleDragonModel caster) => AssetDatabase.GetBattleEffectIcon(FindDeed(caster))?.GetDeed().LoadSync();

    public static void PrepareArt(DragonBehaviourType type)
    {
        foreach (var art in new[] { LoadArt(type, isOnEnemy: false), LoadArt(type, isOnEnemy: true) }.SelectMany(static it => new[] { it.Container, it.Icon }).OfType<Sprite>())
        {
            Sprites.Prepare(art);
        }
    }

    /// <param name="isOnEnemy">Whether an enemy has it.</param>
    public void SetupFromBehaviour(DragonBehaviourType type, bool isOnEnemy)
    {
        (_container.Art, _icon.Art) = LoadArt(type, isOnEnemy);
        _container.Color = GetContainerColor(type).WithAlpha(_container.Color.A);
    }

    public void PopUp() => GetComponent<AnimationPlayer>()?.Play();

    /// <summary>Waits until the same sign has gone that rises over the dragon: many dragons with two of them each are too much to look at.</summary>
    public void Arrive() => GetComponent<AnimationPlayer>()?.Play("Arrive");

    private static (Sprite? Container, Sprite? Icon) LoadArt(DragonBehaviourType type, bool isOnEnemy) =>
        AssetDatabase.GetBattleEffectIcon(type) is { } asset ? (asset.GetContainer(isOnEnemy).LoadSync(), asset.IconSprite.LoadSync()) : default;
}
