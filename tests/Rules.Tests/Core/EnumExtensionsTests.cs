/*
 * Checks the extension methods that sort dragon behaviours into groups, first by counting over the
 * whole enum, then by single values. The counts are pinned, so a behaviour added to or moved
 * between the groups shows up as a changed number.
 */
using Kelvar.Data;
using static Kelvar.Data.DragonBehaviourType;

namespace Kelvar.Rules.Tests.Core;

public sealed class EnumExtensionsTests
{
    /// <summary>
    /// GetValues gives one element per declared name, so two names for one value would count twice.
    /// </summary>
    private static readonly DragonBehaviourType[] All = Enum.GetValues<DragonBehaviourType>();

    [Fact]
    public void Each_classification_has_its_size()
    {
        Assert.Equal(
            (26, 28, 41, 8, 20, 18),
            (All.Count(type => type.IsPositive()), All.Count(type => type.IsNegative()), All.Count(type => type.IsEffectMultiplierRelevant()),
                All.Count(type => type.IsPowerMultiplierRelevant()), All.Count(type => type.IsClassRelevant()),
                All.Count(type => type.TryGetStatusEffectFromDragonBehaviourType(out _))));
        Assert.Equal(26, ResourceGroup.Currency.GetTypes().Count);
    }

    [Theory]
    [InlineData(AttackUp, DragonClass.Invalid, null)]
    [InlineData(DefenseDownVsValorous, DragonClass.Valorous, "ab_statusfx_decreased_def_yellow")]
    [InlineData(AttackDownVsSavage, DragonClass.Savage, "ab_statusfx_decreased_dmg_red")]
    [InlineData(AttackDown, DragonClass.Invalid, "ab_statusfx_decreased_dmg")]
    public void A_behaviour_tells_whom_it_is_against(DragonBehaviourType type, DragonClass dragonClass, string? status)
    {
        // The returned flag is ignored, since the key itself is compared: it is null for AttackUp,
        // which has no status effect.
        type.TryGetStatusEffectFromDragonBehaviourType(out var key);
        Assert.Equal((dragonClass, status), (type.GetTargetedClass(), key));
    }
}
