/*
 * Answers the yes-or-no questions about dragon behaviours and kinds of battle on which texts and
 * pictures depend, and builds the keys of status texts. The methods are stateless extension
 * methods. Some test a short list of their own, while others build on IsPurgeRelevant, IsHostile,
 * DoesDamage and IsDebugTestBattleType, so a change to one of those also changes answers here. For
 * the status keys, GetTargetedClass reads a class out of the member's name and ColorSuffixOf turns
 * that class into the ending of the key.
 */
using System.Diagnostics.CodeAnalysis;
using Kelvar.Data;

namespace Kelvar;

/// <content>How texts and pictures tell behaviours apart.</content>
public static partial class EnumExtensions
{
    /// <summary>
    /// Both keys are stems. The plain behaviour uses them as they are, and one bound to a class
    /// gets a colour appended.
    /// </summary>
    private const string AttackDownKey = "ab_statusfx_decreased_dmg";
    private const string DefenseDownKey = "ab_statusfx_decreased_def";

    public static bool IsHeal(this DragonBehaviourType type) =>
        type is DragonBehaviourType.Heal or DragonBehaviourType.HealOverTime or DragonBehaviourType.Revitalize;

    public static bool IsClear(this DragonBehaviourType type) =>
        type is DragonBehaviourType.Cleanse or DragonBehaviourType.IgnoreColors or DragonBehaviourType.Purge;

    /// <summary>Whether the behaviour helps its dragon. A drain helps one and harms the other.</summary>
    public static bool IsPositive(this DragonBehaviourType type) =>
        type is DragonBehaviourType.Drain or DragonBehaviourType.DrainOverTime or DragonBehaviourType.Immunity
        || (type.IsPurgeRelevant() && !type.IsHeal());

    /// <summary>
    /// Purge counts as hostile but is taken out here, because it strips a dragon of effects and
    /// leaves no harmful one of its own.
    /// </summary>
    public static bool IsNegative(this DragonBehaviourType type) => type != DragonBehaviourType.Purge && type.IsHostile();

    /// <summary>Whether the text of an ability tells by how much the behaviour changes something.</summary>
    public static bool IsEffectMultiplierRelevant(this DragonBehaviourType type) => type switch
    {
        DragonBehaviourType.CounterSpirit or DragonBehaviourType.Taunt => false,
        DragonBehaviourType.AccuracyDown or DragonBehaviourType.CriticalDown or DragonBehaviourType.Weakening => true,
        DragonBehaviourType.SpiritDown or DragonBehaviourType.SpiritDownOverTime or DragonBehaviourType.SpiritSpeedDown => true,
        _ => type.IsAttackDown() || type.IsDefenseDown() || type.IsPurgeRelevant(),
    };

    /// <summary>Whether the text of an ability tells how much of the dragon's power the behaviour uses.</summary>
    public static bool IsPowerMultiplierRelevant(this DragonBehaviourType type) =>
        type == DragonBehaviourType.Curse || type.DoesDamage();

    public static bool IsDrainMultiplierRelevant(this DragonBehaviourType type) =>
        type is DragonBehaviourType.Drain or DragonBehaviourType.DrainOverTime;

    public static bool IsReviveRelevant(this DragonBehaviourType type) => type == DragonBehaviourType.Revitalize;

    /// <summary>
    /// Works by exclusion, so a behaviour added to the enum counts as having a duration until it is
    /// listed here.
    /// </summary>
    public static bool IsDurationRelevant(this DragonBehaviourType type) =>
        type is not (DragonBehaviourType.Cleanse or DragonBehaviourType.Purge or DragonBehaviourType.Revitalize);

    /// <summary>Whether the behaviour only counts against dragons of one class.</summary>
    public static bool IsClassRelevant(this DragonBehaviourType type) => type.GetTargetedClass() != DragonClass.Invalid;

    /// <summary>The class against which the behaviour counts, which its name tells.</summary>
    public static DragonClass GetTargetedClass(this DragonBehaviourType type) =>
        type.ToString().Split("Vs") is [_, var name] ? Enum.Parse<DragonClass>(name) : DragonClass.Invalid;

    /// <summary>The localization key of the lingering status that a harmful behaviour leaves.</summary>
    public static bool TryGetStatusEffectFromDragonBehaviourType(
        this DragonBehaviourType logicType, [NotNullWhen(true)] out string? statusEffect)
    {
        // Fixed keys come first, then the two families whose key is put together.
        // AttackDownVsSavage splits at "Vs" into "AttackDown" and "Savage", which gives
        // "ab_statusfx_decreased_dmg_red"; plain AttackDown has no second part and keeps the bare
        // stem. A name with other text after "Vs" would make Enum.Parse throw.
        statusEffect = logicType switch
        {
            DragonBehaviourType.DamageOverTime => "ab_statusfx_dmg_overtime",
            DragonBehaviourType.Lockdown => "ab_statusfx_lockdown",
            DragonBehaviourType.PreventHealing => "ab_statusfx_prevent_healing",
            DragonBehaviourType.SpiritDown => "ab_statusfx_decreased_spirit",
            DragonBehaviourType.SpiritSpeedDown => "ab_statusfx_decreased_spirit_speed",
            DragonBehaviourType.Weakening => "ab_statusfx_weakened",
            _ when logicType.IsAttackDown() => AttackDownKey + ColorSuffixOf(logicType.GetTargetedClass()),
            _ when logicType.IsDefenseDown() => DefenseDownKey + ColorSuffixOf(logicType.GetTargetedClass()),
            _ => null,
        };
        // Keeps the promise of NotNullWhen: true goes with a key, false with null.
        return statusEffect != null;
    }

    public static bool IsTestBattleType(this BattleType type) => type.IsDebugTestBattleType() || type == BattleType.DefenseTest;

    /// <summary>Whether the battle can drop random rare loot.</summary>
    public static bool IsBattleRandomLootCompatible(this BattleType type) =>
        type is BattleType.Exploration or BattleType.Quests or BattleType.TieredQuest or BattleType.Alpha;

    /// <summary>
    /// Compares numeric values with both ends included, so the order of the enum matters: a member
    /// inserted between the two bounds would count as a weakened attack.
    /// </summary>
    private static bool IsAttackDown(this DragonBehaviourType type) =>
        type is >= DragonBehaviourType.AttackDown and <= DragonBehaviourType.AttackDownVsValorous;

    private static bool IsDefenseDown(this DragonBehaviourType type) =>
        type is >= DragonBehaviourType.DefenseDown and <= DragonBehaviourType.DefenseDownVsValorous;

    /// <summary>
    /// Classes without a colour, Invalid among them, add nothing to the key.
    /// </summary>
    private static string ColorSuffixOf(DragonClass dragonClass) => dragonClass switch
    {
        DragonClass.Cunning => "_purple",
        DragonClass.Defender => "_blue",
        DragonClass.Savage => "_red",
        DragonClass.Tactical => "_green",
        DragonClass.Valorous => "_yellow",
        _ => "",
    };
}
