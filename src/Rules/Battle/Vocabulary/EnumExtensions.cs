using Kelvar.Data;

namespace Kelvar;

/// <content>What battles know about the vocabulary of their content.</content>
public static partial class EnumExtensions
{
    private static readonly BehaviourSet TypesPurgeable = new(
        DragonBehaviourType.AttackUp, DragonBehaviourType.AttackUpVsCunning, DragonBehaviourType.AttackUpVsDefender,
        DragonBehaviourType.AttackUpVsSavage, DragonBehaviourType.AttackUpVsTactical, DragonBehaviourType.AttackUpVsValorous,
        DragonBehaviourType.CounterAttack, DragonBehaviourType.CounterSpirit, DragonBehaviourType.CriticalUp,
        DragonBehaviourType.DefenseUp, DragonBehaviourType.DefenseUpVsCunning, DragonBehaviourType.DefenseUpVsDefender,
        DragonBehaviourType.DefenseUpVsSavage, DragonBehaviourType.DefenseUpVsTactical, DragonBehaviourType.DefenseUpVsValorous,
        DragonBehaviourType.Endurance, DragonBehaviourType.Heal, DragonBehaviourType.HealOverTime, DragonBehaviourType.Invisibility,
        DragonBehaviourType.SpiritUp, DragonBehaviourType.SpiritUpOverTime, DragonBehaviourType.SpiritSpeedUp,
        DragonBehaviourType.Taunt, DragonBehaviourType.Nurture, DragonBehaviourType.Retaliation);

    private static readonly BehaviourSet TypesCleansable = new(
        DragonBehaviourType.AccuracyDown, DragonBehaviourType.AttackDown, DragonBehaviourType.CriticalDown, DragonBehaviourType.Damage,
        DragonBehaviourType.DamageOverTime, DragonBehaviourType.DefenseDown, DragonBehaviourType.Drain, DragonBehaviourType.DrainOverTime,
        DragonBehaviourType.Lockdown, DragonBehaviourType.PreventHealing, DragonBehaviourType.SpiritDown,
        DragonBehaviourType.SpiritDownOverTime, DragonBehaviourType.SpiritSpeedDown, DragonBehaviourType.Weakening,
        DragonBehaviourType.Curse);

    private static readonly BehaviourSet TypesHostile = new(
        DragonBehaviourType.AccuracyDown, DragonBehaviourType.AttackDown, DragonBehaviourType.AttackDownVsCunning,
        DragonBehaviourType.AttackDownVsDefender, DragonBehaviourType.AttackDownVsSavage, DragonBehaviourType.AttackDownVsTactical,
        DragonBehaviourType.AttackDownVsValorous, DragonBehaviourType.CriticalDown, DragonBehaviourType.Damage,
        DragonBehaviourType.DamageOverTime, DragonBehaviourType.DefenseDown, DragonBehaviourType.DefenseDownVsCunning,
        DragonBehaviourType.DefenseDownVsDefender, DragonBehaviourType.DefenseDownVsSavage, DragonBehaviourType.DefenseDownVsTactical,
        DragonBehaviourType.DefenseDownVsValorous, DragonBehaviourType.Drain, DragonBehaviourType.DrainOverTime,
        DragonBehaviourType.Lockdown, DragonBehaviourType.PreventHealing, DragonBehaviourType.ShieldBuster,
        DragonBehaviourType.SpiritDown, DragonBehaviourType.SpiritDownOverTime, DragonBehaviourType.SpiritSpeedDown,
        DragonBehaviourType.Steal, DragonBehaviourType.Stun, DragonBehaviourType.Weakening, DragonBehaviourType.Curse,
        DragonBehaviourType.Purge);

    private static readonly BehaviourSet TypesRefusedByImmunity = new(
        DragonBehaviourType.Curse, DragonBehaviourType.Lockdown, DragonBehaviourType.PreventHealing, DragonBehaviourType.SpiritDown,
        DragonBehaviourType.SpiritDownOverTime, DragonBehaviourType.SpiritSpeedDown, DragonBehaviourType.Steal);

    private static readonly BehaviourSet TypesDamaging = new(
        DragonBehaviourType.Damage, DragonBehaviourType.Drain, DragonBehaviourType.DamageOverTime, DragonBehaviourType.DrainOverTime,
        DragonBehaviourType.Weakening, DragonBehaviourType.AllForOne, DragonBehaviourType.ShieldBuster);

    /// <summary>Whether the behaviour harms whom it reaches.</summary>
    public static bool IsHostile(this DragonBehaviourType type) => TypesHostile.Contains(type);

    public static bool DoesDamage(this DragonBehaviourType type) => TypesDamaging.Contains(type);

    public static bool IsCleanseRelevant(this DragonBehaviourType type) => TypesCleansable.Contains(type);

    public static bool IsPurgeRelevant(this DragonBehaviourType type) => TypesPurgeable.Contains(type);

    public static bool IsStealRelevant(this DragonBehaviourType type) =>
        type != DragonBehaviourType.Invisibility && TypesPurgeable.Contains(type);

    public static bool IsImmuneRelevant(this DragonBehaviourType type) => TypesRefusedByImmunity.Contains(type);

    /// <summary>Whether a dragon without stamina can still gain the behaviour.</summary>
    public static bool IsExhaustionIrrelevant(this DragonBehaviourType type) => type == DragonBehaviourType.Revitalize;

    /// <summary>Whether an ability that starts with the behaviour shows only its charging.</summary>
    public static bool IsTriggersOnlyCharge(this DragonBehaviourType type) => type == DragonBehaviourType.Multihit;

    /// <summary>Whether the behaviour uses the duration of its effect up.</summary>
    public static bool IsFinite(this EffectBehaviourType type) =>
        type is EffectBehaviourType.Diminish or EffectBehaviourType.DiminishOverload;

    /// <summary>Whether the behaviour looks for cells that no other effect occupies.</summary>
    public static bool IgnoreOccupiedCoordinates(this BoardBehaviourType type) =>
        type is not (BoardBehaviourType.Toggle or BoardBehaviourType.ToggleOff or BoardBehaviourType.Diminish);

    /// <summary>Whether a listener for the first trigger also hears the second, which is a special case of it.</summary>
    public static bool ActivatesOn(this TriggerType type, TriggerType otherTrigger) => type switch
    {
        TriggerType.Match => otherTrigger == TriggerType.FirstMatch,
        TriggerType.AdjacentMatch => otherTrigger == TriggerType.FirstAdjacentMatch,
        TriggerType.CastAndTick => otherTrigger is TriggerType.AbilityCast or TriggerType.NewTurnTick,
        _ => false,
    };

    public static bool IsHostile(this DragonTargetType type) =>
        type is DragonTargetType.AllEnemies or DragonTargetType.PreviousEffectTarget or DragonTargetType.Ricochet
            or DragonTargetType.SingleEnemy or DragonTargetType.Barrage or DragonTargetType.EffectTarget;

    /// <summary>Whether a taunting enemy draws everything that would reach others.</summary>
    public static bool IsTauntSoleTarget(this DragonTargetType type) =>
        type is not (DragonTargetType.PreviousEffectTarget or DragonTargetType.Ricochet or DragonTargetType.Barrage);

    /// <summary>Whether the targets are hit in the order in which they were chosen.</summary>
    public static bool IsTargetOrderRequired(this DragonTargetType type) => type is DragonTargetType.Ricochet or DragonTargetType.Barrage;

    public static bool IgnorePriorityCoordinates(this BoardTargetType type) => type == BoardTargetType.AdjacentLeaf;

    public static bool CanUseAbility(this CharacterType type) => type is not (CharacterType.Minion or CharacterType.Weakling);

    public static bool IsBossCharacter(this CharacterType type) => type is >= CharacterType.BossNoBonus and <= CharacterType.BossVeryHard;

    /// <summary>Whether the enemy of the battle is an alpha.</summary>
    public static bool IsAlpha(this BattleType type) => type is BattleType.Alpha or BattleType.WorldAlpha;

    public static bool IsPvpBattleType(this BattleType type) => type is BattleType.PvP or BattleType.TestPvP or BattleType.DefenseTest;

    public static bool IsDebugTestBattleType(this BattleType type) => type is BattleType.Test or BattleType.TestPvP;

    /// <summary>A set of behaviour types in one number: battles ask thousands of times a second.</summary>
    private readonly struct BehaviourSet(params ReadOnlySpan<DragonBehaviourType> types)
    {
        private readonly ulong _members = Sum(types);

        public bool Contains(DragonBehaviourType type) => type >= 0 && (_members >> (int)type & 1) != 0;

        private static ulong Sum(ReadOnlySpan<DragonBehaviourType> types)
        {
            var members = 0UL;
            foreach (var type in types)
            {
                members |= 1UL << (int)type;
            }

            return members;
        }
    }
}
