/*
 * Translates between the short text names of dragon behaviours and targets and their enum values.
 * Two written-out tables lead from name to value, and two more are derived from them for the way
 * back when the class is initialized. Static fields are initialized in the order of the text, so
 * the derived tables must stay below the ones they read. All of them are frozen and can't change
 * afterwards.
 */
using System.Collections.Frozen;
using Kelvar.Data;

namespace Kelvar.Battle;

/// <content>The short names of behaviours and targets. What raises a value and what lowers it have one name.</content>
public static partial class BattleUtil
{
    /// <summary>
    /// Matching is by exact case, so "Nurture" needs its capital. For a pair the entry holds the
    /// Down member: "attack" gives AttackDown, and AttackUp is reached only on the way back,
    /// through NameBehaviours. A type may stand here under one name only, because the table gets
    /// inverted.
    /// </summary>
    public static readonly FrozenDictionary<string, DragonBehaviourType> DragonBehavioursFromString =
        new Dictionary<string, DragonBehaviourType>
        {
            ["accuracy"] = DragonBehaviourType.AccuracyDown,
            ["allForOne"] = DragonBehaviourType.AllForOne,
            ["attack"] = DragonBehaviourType.AttackDown,
            ["attVsCunning"] = DragonBehaviourType.AttackDownVsCunning,
            ["attVsDefender"] = DragonBehaviourType.AttackDownVsDefender,
            ["attVsSavage"] = DragonBehaviourType.AttackDownVsSavage,
            ["attVsTactical"] = DragonBehaviourType.AttackDownVsTactical,
            ["attVsValorous"] = DragonBehaviourType.AttackDownVsValorous,
            ["cleanse"] = DragonBehaviourType.Cleanse,
            ["counterattack"] = DragonBehaviourType.CounterAttack,
            ["counterspirit"] = DragonBehaviourType.CounterSpirit,
            ["critical"] = DragonBehaviourType.CriticalDown,
            ["curse"] = DragonBehaviourType.Curse,
            ["damage"] = DragonBehaviourType.Damage,
            ["damageOvertime"] = DragonBehaviourType.DamageOverTime,
            ["defense"] = DragonBehaviourType.DefenseDown,
            ["defVsCunning"] = DragonBehaviourType.DefenseDownVsCunning,
            ["defVsDefender"] = DragonBehaviourType.DefenseDownVsDefender,
            ["defVsSavage"] = DragonBehaviourType.DefenseDownVsSavage,
            ["defVsTactical"] = DragonBehaviourType.DefenseDownVsTactical,
            ["defVsValorous"] = DragonBehaviourType.DefenseDownVsValorous,
            ["drain"] = DragonBehaviourType.Drain,
            ["drainOvertime"] = DragonBehaviourType.DrainOverTime,
            ["endurance"] = DragonBehaviourType.Endurance,
            ["heal"] = DragonBehaviourType.Heal,
            ["healOvertime"] = DragonBehaviourType.HealOverTime,
            ["ignoreColors"] = DragonBehaviourType.IgnoreColors,
            ["invisibility"] = DragonBehaviourType.Invisibility,
            ["lockdown"] = DragonBehaviourType.Lockdown,
            ["preventHealing"] = DragonBehaviourType.PreventHealing,
            ["purge"] = DragonBehaviourType.Purge,
            ["revitalize"] = DragonBehaviourType.Revitalize,
            ["spirit"] = DragonBehaviourType.SpiritDown,
            ["spiritOvertime"] = DragonBehaviourType.SpiritDownOverTime,
            ["spiritSpd"] = DragonBehaviourType.SpiritSpeedDown,
            ["steal"] = DragonBehaviourType.Steal,
            ["spiritBlock"] = DragonBehaviourType.SpiritBlock,
            ["shieldBuster"] = DragonBehaviourType.ShieldBuster,
            ["taunt"] = DragonBehaviourType.Taunt,
            ["weakening"] = DragonBehaviourType.Weakening,
            ["Nurture"] = DragonBehaviourType.Nurture,
            ["retaliation"] = DragonBehaviourType.Retaliation,
        }.ToFrozenDictionary(StringComparer.Ordinal);

    /// <summary>
    /// Also matched by exact case. Names are separate from those of behaviours: "retaliation" is a
    /// key in both tables and gives a different enum in each.
    /// </summary>
    public static readonly FrozenDictionary<string, DragonTargetType> DragonTargetsFromString =
        new Dictionary<string, DragonTargetType>
        {
            ["allAllies"] = DragonTargetType.AllAllies,
            ["allNME"] = DragonTargetType.AllEnemies,
            ["ally"] = DragonTargetType.Ally,
            ["barrage"] = DragonTargetType.Barrage,
            ["excludeSelf"] = DragonTargetType.ExcludeSelf,
            ["previous"] = DragonTargetType.PreviousEffectTarget,
            ["ricochet"] = DragonTargetType.Ricochet,
            ["self"] = DragonTargetType.Self,
            ["single"] = DragonTargetType.SingleEnemy,
            ["weakAlly"] = DragonTargetType.WeakestAlly,
            ["nurture"] = DragonTargetType.Nurture,
            ["retaliation"] = DragonTargetType.Retaliation,
        }.ToFrozenDictionary(StringComparer.Ordinal);

    /// <summary>
    /// Holds more entries than the table it comes from, since Up members are added under the name
    /// of their Down partner.
    /// </summary>
    public static readonly FrozenDictionary<DragonBehaviourType, string> EffectsToString = NameBehaviours();

    /// <summary>
    /// A plain inversion; a second name for the same target would throw here and make the whole
    /// class fail to initialize.
    /// </summary>
    public static readonly FrozenDictionary<DragonTargetType, string> TargetsToString =
        DragonTargetsFromString.ToFrozenDictionary(pair => pair.Value, pair => pair.Key);

    private static FrozenDictionary<DragonBehaviourType, string> NameBehaviours()
    {
        // Starts with the exact inverse; ToDictionary throws if two names share a type.
        var names = DragonBehavioursFromString.ToDictionary(pair => pair.Value, pair => pair.Key);
        foreach (var (name, type) in DragonBehavioursFromString)
        {
            // AttackDownVsCunning becomes "AttackUpVsCunning", which then also gets the name
            // "attVsCunning". If no such member exists, parsing fails and nothing is added. A type
            // without "Down" parses to itself and is given the same name again; the ordinal
            // comparison leaves the small "down" in Lockdown alone.
            if (Enum.TryParse<DragonBehaviourType>(type.ToString().Replace("Down", "Up", StringComparison.Ordinal), out var opposite))
            {
                names[opposite] = name;
            }
        }

        return names.ToFrozenDictionary();
    }
}
