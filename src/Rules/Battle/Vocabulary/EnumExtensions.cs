/*
 * Classifies the enum values of battles, dragons and resources, and turns some of them into text
 * keys, species codes or lists. Questions about behaviours are mostly answered from static
 * BehaviourSet tables, which are built once when the class is first used and only read afterwards;
 * the smaller enums are tested by patterns. Larger sets are united from smaller ones, so the order
 * of the fields matters. Species codes are likewise worked out once, by CodeOf, into SpeciesMap,
 * which GetCode and GetSpeciesFromCode read in opposite directions.
 */
using System.Diagnostics.CodeAnalysis;
using Kelvar.Data;
using static Kelvar.Data.DragonBehaviourType;

namespace Kelvar;

/// <content>What battles know about the vocabulary of their content.</content>
public static class EnumExtensions
{
    /// <summary>
    /// These four are stems to which ColorSuffixOf adds a colour when the behaviour is bound to a
    /// class.
    /// </summary>
    private const string AttackDownKey = "ab_statusfx_decreased_dmg";
    private const string DefenseDownKey = "ab_statusfx_decreased_def";
    private const string AttackUpKey = "ab_statusfx_increased_dmg";
    private const string DefenseUpKey = "ab_statusfx_increased_def";

    /// <summary>
    /// These four ranges must stay above the sets that unite them. Static fields are initialized
    /// from top to bottom, so a set read too early would still be null and the failing union would
    /// make the whole class unusable.
    /// </summary>
    private static readonly BehaviourSet AttackDowns = BehaviourSet.Range(AttackDown, AttackDownVsValorous);
    private static readonly BehaviourSet AttackUps = BehaviourSet.Range(AttackUp, AttackUpVsTactical);
    private static readonly BehaviourSet DefenseDowns = BehaviourSet.Range(DefenseDown, DefenseDownVsValorous);
    private static readonly BehaviourSet DefenseUps = BehaviourSet.Range(DefenseUp, DefenseUpVsTactical);

    /// <summary>What helps its dragon. A drain helps one and harms the other.</summary>
    private static readonly BehaviourSet TypesPositive = AttackUps | DefenseUps | BehaviourSet.Of(
        CounterAttack, CounterSpirit, CriticalUp, Drain, DrainOverTime, Endurance, Immunity, Invisibility, SpiritUp, SpiritUpOverTime,
        SpiritSpeedUp, Taunt, Nurture, Retaliation);

    /// <summary>
    /// Not the complement of TypesPositive: Drain and DrainOverTime are in both, while Heal and
    /// Cleanse are in neither.
    /// </summary>
    private static readonly BehaviourSet TypesNegative = AttackDowns | DefenseDowns | BehaviourSet.Of(
        AccuracyDown, CriticalDown, Damage, DamageOverTime, Drain, DrainOverTime, Lockdown, PreventHealing, ShieldBuster, SpiritDown,
        SpiritDownOverTime, SpiritSpeedDown, Steal, Stun, Weakening, Curse);

    /// <summary>
    /// Purge is hostile without being negative, which is the sole difference between IsHostile and
    /// IsNegative.
    /// </summary>
    private static readonly BehaviourSet TypesHostile = TypesNegative | BehaviourSet.Of(Purge);

    private static readonly BehaviourSet TypesHeal = BehaviourSet.Of(Heal, HealOverTime, Revitalize);

    private static readonly BehaviourSet TypesClear = BehaviourSet.Of(Cleanse, IgnoreColors, Purge);

    /// <summary>
    /// CounterSpirit and Taunt are left out although they can be stolen and purged, so no amount is
    /// told for them.
    /// </summary>
    private static readonly BehaviourSet TypesWithEffectModifier = AttackDowns | AttackUps | DefenseDowns | DefenseUps | BehaviourSet.Of(
        AccuracyDown, CounterAttack, CriticalDown, CriticalUp, Endurance, Heal, HealOverTime, Invisibility, SpiritDown, SpiritDownOverTime,
        SpiritUp, SpiritUpOverTime, SpiritSpeedDown, SpiritSpeedUp, Weakening, Nurture, Retaliation);

    /// <summary>
    /// Narrower than TypesNegative: Stun, Steal and ShieldBuster are missing, and so are the
    /// class-bound forms of AttackDown and DefenseDown.
    /// </summary>
    private static readonly BehaviourSet TypesCanBeCleansed = BehaviourSet.Of(
        AccuracyDown, AttackDown, CriticalDown, Damage, DamageOverTime, DefenseDown, Drain, DrainOverTime, Lockdown, PreventHealing, SpiritDown,
        SpiritDownOverTime, SpiritSpeedDown, Weakening, Curse);

    /// <summary>
    /// Takes in Heal and HealOverTime, which TypesPositive lacks, but not Revitalize.
    /// </summary>
    private static readonly BehaviourSet TypesCanBeStolen = AttackUps | DefenseUps | BehaviourSet.Of(
        CounterAttack, CounterSpirit, CriticalUp, Endurance, Heal, HealOverTime, SpiritUp, SpiritUpOverTime, SpiritSpeedUp, Taunt, Nurture,
        Retaliation);

    /// <summary>
    /// Built on the set above, so whatever can be stolen can also be purged. Invisibility can be
    /// purged but not stolen.
    /// </summary>
    private static readonly BehaviourSet TypesCanBePurged = TypesCanBeStolen | BehaviourSet.Of(Invisibility);

    private static readonly BehaviourSet TypesCanBeImmuneFrom = BehaviourSet.Of(
        Curse, Lockdown, PreventHealing, SpiritDown, SpiritDownOverTime, SpiritSpeedDown, Steal);

    /// <summary>
    /// Read by IsSuspendedBy. SpiritUp and SpiritDown are not members, so SpiritBlock does not
    /// suspend them.
    /// </summary>
    private static readonly BehaviourSet TypesChangingSpirit = BehaviourSet.Of(
        CounterSpirit, SpiritDownOverTime, SpiritSpeedDown, SpiritSpeedUp, SpiritUpOverTime);

    /// <summary>
    /// Damaging and hostile are separate questions: AllForOne is here but not in TypesHostile, and
    /// Stun is the reverse.
    /// </summary>
    private static readonly BehaviourSet TypesDamaging = BehaviourSet.Of(
        Damage, Drain, DamageOverTime, DrainOverTime, Weakening, AllForOne, ShieldBuster);

    // Codes stand in the ids of dragons and in the keys of their texts.
    private static readonly Dictionary<DragonSpecies, string> SpeciesMap = Enum.GetValues<DragonSpecies>()
        .Where(species => species != DragonSpecies.Invalid)
        .OrderBy(species => species)
        .ToDictionary(species => species, CodeOf);

    /// <summary>Whether the behaviour harms whom it reaches.</summary>
    public static bool IsHostile(this DragonBehaviourType type) => TypesHostile.Contains(type);

    public static bool DoesDamage(this DragonBehaviourType type) => TypesDamaging.Contains(type);

    public static bool IsCleanseRelevant(this DragonBehaviourType type) => TypesCanBeCleansed.Contains(type);

    public static bool IsPurgeRelevant(this DragonBehaviourType type) => TypesCanBePurged.Contains(type);

    public static bool IsStealRelevant(this DragonBehaviourType type) => TypesCanBeStolen.Contains(type);

    public static bool IsImmuneRelevant(this DragonBehaviourType type) => TypesCanBeImmuneFrom.Contains(type);

    /// <summary>Whether the behaviour does nothing for as long as its dragon carries these, too. To tell of both would be a contradiction.</summary>
    public static bool IsSuspendedBy(this DragonBehaviourType type, IReadOnlyList<DragonBehaviourType> others) =>
        (type == HealOverTime && others.Contains(PreventHealing)) || (TypesChangingSpirit.Contains(type) && others.Contains(SpiritBlock));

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

    /// <summary>
    /// Whom an effect reaches, as opposed to what it does, which the overload for behaviours
    /// answers. IsTauntSoleTarget works by exclusion and is also true for targets that are not
    /// hostile, so it does not replace this test.
    /// </summary>
    public static bool IsHostile(this DragonTargetType type) =>
        type is DragonTargetType.AllEnemies or DragonTargetType.PreviousEffectTarget or DragonTargetType.Ricochet
            or DragonTargetType.SingleEnemy or DragonTargetType.Barrage or DragonTargetType.EffectTarget;

    /// <summary>Whether a taunting enemy draws everything that would reach others.</summary>
    public static bool IsTauntSoleTarget(this DragonTargetType type) =>
        type is not (DragonTargetType.PreviousEffectTarget or DragonTargetType.Ricochet or DragonTargetType.Barrage);

    /// <summary>Whether the player's choice of an enemy decides whom it reaches first.</summary>
    public static bool GoesToChosenEnemy(this DragonTargetType type) =>
        type is DragonTargetType.SingleEnemy or DragonTargetType.Ricochet or DragonTargetType.Barrage;

    /// <summary>Whether the targets are hit in the order in which they were chosen.</summary>
    public static bool IsTargetOrderRequired(this DragonTargetType type) => type is DragonTargetType.Ricochet or DragonTargetType.Barrage;

    public static bool IgnorePriorityCoordinates(this BoardTargetType type) => type == BoardTargetType.AdjacentLeaf;

    public static bool CanUseAbility(this CharacterType type) => type is not (CharacterType.Minion or CharacterType.Weakling);

    /// <summary>
    /// An inclusive range over numeric values; a type inserted between the two bounds becomes a
    /// boss as well.
    /// </summary>
    public static bool IsBossCharacter(this CharacterType type) => type is >= CharacterType.BossNoBonus and <= CharacterType.BossVeryHard;

    /// <summary>Whether the enemy of the battle is an alpha.</summary>
    public static bool IsAlpha(this BattleType type) => type is BattleType.Alpha or BattleType.WorldAlpha;

    /// <summary>
    /// TestPvP is both a PvP and a debug test battle. DefenseTest is PvP and a test battle, but not
    /// a debug one.
    /// </summary>
    public static bool IsPvpBattleType(this BattleType type) => type is BattleType.PvP or BattleType.TestPvP or BattleType.DefenseTest;

    public static bool IsDebugTestBattleType(this BattleType type) => type is BattleType.Test or BattleType.TestPvP;

    public static bool IsHeal(this DragonBehaviourType type) => TypesHeal.Contains(type);

    public static bool IsClear(this DragonBehaviourType type) => TypesClear.Contains(type);

    public static bool IsPositive(this DragonBehaviourType type) => TypesPositive.Contains(type);

    public static bool IsNegative(this DragonBehaviourType type) => TypesNegative.Contains(type);

    /// <summary>Whether the text of an ability tells by how much the behaviour changes something.</summary>
    public static bool IsEffectMultiplierRelevant(this DragonBehaviourType type) => TypesWithEffectModifier.Contains(type);

    /// <summary>Whether the text of an ability tells how much of the dragon's power the behaviour uses.</summary>
    public static bool IsPowerMultiplierRelevant(this DragonBehaviourType type) =>
        type == DragonBehaviourType.Curse || type.DoesDamage();

    public static bool IsDrainMultiplierRelevant(this DragonBehaviourType type) =>
        type is DragonBehaviourType.Drain or DragonBehaviourType.DrainOverTime;

    public static bool IsReviveRelevant(this DragonBehaviourType type) => type == DragonBehaviourType.Revitalize;

    /// <summary>
    /// Works by exclusion: a behaviour not named here, even Damage, counts as having a duration.
    /// </summary>
    public static bool IsDurationRelevant(this DragonBehaviourType type) =>
        type is not (DragonBehaviourType.Cleanse or DragonBehaviourType.Purge or DragonBehaviourType.Revitalize);

    public static bool IsAttackUp(this DragonBehaviourType type) => AttackUps.Contains(type);

    /// <summary>Whether the behaviour only counts against dragons of one class.</summary>
    public static bool IsClassRelevant(this DragonBehaviourType type) => type.GetTargetedClass() != DragonClass.Invalid;

    /// <summary>The class against which the behaviour counts.</summary>
    public static DragonClass GetTargetedClass(this DragonBehaviourType type) => type switch
    {
        AttackDownVsCunning or AttackUpVsCunning
            or DefenseDownVsCunning or DefenseUpVsCunning => DragonClass.Cunning,
        AttackDownVsDefender or AttackUpVsDefender
            or DefenseDownVsDefender or DefenseUpVsDefender => DragonClass.Defender,
        AttackDownVsSavage or AttackUpVsSavage
            or DefenseDownVsSavage or DefenseUpVsSavage => DragonClass.Savage,
        AttackDownVsTactical or AttackUpVsTactical
            or DefenseDownVsTactical or DefenseUpVsTactical => DragonClass.Tactical,
        AttackDownVsValorous or AttackUpVsValorous
            or DefenseDownVsValorous or DefenseUpVsValorous => DragonClass.Valorous,
        _ => DragonClass.Invalid,
    };

    /// <summary>The localization key of the lingering status that a harmful behaviour leaves.</summary>
    public static bool TryGetStatusEffectFromDragonBehaviourType(
        this DragonBehaviourType logicType, [NotNullWhen(true)] out string? statusEffect)
    {
        // The fixed keys are tried before the two families. DefenseDownVsDefender becomes
        // "ab_statusfx_decreased_def" plus "_blue"; plain DefenseDown has no class and keeps the
        // stem. Harmful behaviours outside these arms, such as Stun, end in null.
        statusEffect = logicType switch
        {
            DragonBehaviourType.DamageOverTime => "ab_statusfx_dmg_overtime",
            DragonBehaviourType.Lockdown => "ab_statusfx_lockdown",
            DragonBehaviourType.PreventHealing => "ab_statusfx_prevent_healing",
            DragonBehaviourType.SpiritDown => "ab_statusfx_decreased_spirit",
            DragonBehaviourType.SpiritSpeedDown => "ab_statusfx_decreased_spirit_speed",
            DragonBehaviourType.Weakening => "ab_statusfx_weakened",
            _ when AttackDowns.Contains(logicType) => AttackDownKey + ColorSuffixOf(logicType.GetTargetedClass()),
            _ when DefenseDowns.Contains(logicType) => DefenseDownKey + ColorSuffixOf(logicType.GetTargetedClass()),
            _ => null,
        };
        // Callers may use the key without a null check when this is true, as NotNullWhen promises.
        return statusEffect != null;
    }

    /// <summary>The same for a boost of attack or defence. Other boosts have none.</summary>
    public static string? FindBoostText(this DragonBehaviourType type) =>
        AttackUps.Contains(type) ? AttackUpKey + ColorSuffixOf(type.GetTargetedClass())
        : DefenseUps.Contains(type) ? DefenseUpKey + ColorSuffixOf(type.GetTargetedClass())
        : null;

    public static bool IsTestBattleType(this BattleType type) => type.IsDebugTestBattleType() || type == BattleType.DefenseTest;

    /// <summary>Whether the battle can drop random rare loot.</summary>
    public static bool IsBattleRandomLootCompatible(this BattleType type) =>
        type is BattleType.Exploration or BattleType.Quests or BattleType.TieredQuest or BattleType.Alpha;

    /// <summary>
    /// The empty default lets callers append the result without first asking whether the behaviour
    /// has a class.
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

    /// <summary>
    /// CodeOf relies on this range and the next to choose how a code is formed. They meet without
    /// overlapping: 999 is a cross species, 1000 an alpha.
    /// </summary>
    public static bool IsCrossSpecies(this DragonSpecies species) => (int)species is >= 500 and <= 999;

    public static bool IsAlphaSpecies(this DragonSpecies species) => (int)species is >= 1000 and <= 1999;

    /// <summary>
    /// Wider than CanBeTrained: besides the species below 1000 it admits those numbered above Boat,
    /// which can be owned but not trained.
    /// </summary>
    public static bool CanBeOwned(this DragonSpecies species) =>
        (species != DragonSpecies.Invalid && (int)species < 1000) || species > DragonSpecies.Boat;

    public static bool CanBeTrained(this DragonSpecies species) => species != DragonSpecies.Invalid && (int)species < 1000;

    /// <summary>
    /// Invalid has no entry in the map, so it gives an empty string, as does a number that the enum
    /// does not define.
    /// </summary>
    public static string GetCode(this DragonSpecies species) => SpeciesMap.GetValueOrDefault(species, "");

    /// <summary>
    /// Searches the values of the map one by one, ignoring case. An unknown, empty or null code
    /// gives Invalid. Codes should be unique, since a shared one would lead back to just one of its
    /// species.
    /// </summary>
    public static DragonSpecies GetSpeciesFromCode(string speciesCode) => SpeciesMap
        .Where(entry => entry.Value.Equals(speciesCode, StringComparison.OrdinalIgnoreCase))
        .Select(entry => entry.Key)
        .FirstOrDefault(DragonSpecies.Invalid);

    /// <summary>
    /// The exceptions must come before the general rules, which would, for instance, cut a plain
    /// "sheep" to "she" instead of "shp". This runs for every valid species while the class is
    /// initialized, so a name too short to cut would break every use of the class, not just its own
    /// lookup.
    /// </summary>
    private static string CodeOf(DragonSpecies species)
    {
        // The invariant culture keeps codes the same whatever the language of the device.
        var name = species.ToString().ToLowerInvariant();
        return species switch
        {
            DragonSpecies.Deity => "det",
            DragonSpecies.Boat => "boat",
            DragonSpecies.Sheep => "shp",
            _ when species.IsAlphaSpecies() => "spcl_" + name[..2],
            _ when species.IsCrossSpecies() => ParentsOf(species),
            _ => name[..3],
        };
    }

    // A cross-bred species is named after its parents.
    private static string ParentsOf(DragonSpecies species)
    {
        var name = species.ToString();
        // Finds the last capital, where the second parent's name begins. A name shaped like
        // AbcdeFghij has it at index 5 and yields "abcfgh". With a single capital at the start,
        // the first three letters would appear twice. The last capital needs two more letters
        // after it, or the slice throws.
        var second = name.LastIndexOfAny([.. name.Where(char.IsUpper)]);
        return (name[..3] + name[second..(second + 3)]).ToLowerInvariant();
    }

    /// <summary>The resources of a group; the invalid one alone for a group without a list.</summary>
    public static List<ResourceType> GetTypes(this ResourceGroup group) => group switch
    {
        ResourceGroup.Currency =>
        [
            ResourceType.Rune, ResourceType.Coin, ResourceType.Fish, ResourceType.HallrimKeys,
            .. Enum.GetValues<ResourceType>().Where(static type => type is >= ResourceType.ScaleDefenderStandard and <= ResourceType.ScaleValorousFlawless),
            ResourceType.DragonTokenBasic, ResourceType.DragonTokenPremium, ResourceType.AlphaKeys, ResourceType.AlphaPoints,
            ResourceType.Medal, ResourceType.Trophy, ResourceType.ArenaReroll,
        ],
        ResourceGroup.Egg => [ResourceType.Egg],
        ResourceGroup.Energy => [ResourceType.PuzzleEnergy, ResourceType.GuildEnergy, ResourceType.PvPEnergy],
        _ => [ResourceType.Invalid],
    };

    /// <summary>A set of behaviour types that is quick to ask, since battles do so thousands of times a second.</summary>
    private sealed class BehaviourSet(IEnumerable<DragonBehaviourType> types)
    {
        /// <summary>
        /// One flag for each number up to the highest behaviour, indexed by the enum value. The
        /// constructor's sequence is read once here and not kept.
        /// </summary>
        private readonly bool[] _members = MarkMembers(types);

        /// <summary>
        /// Makes a new set and leaves both operands as they were. A type found in both is merely
        /// marked twice.
        /// </summary>
        public static BehaviourSet operator |(BehaviourSet first, BehaviourSet second) => new(first.Types.Concat(second.Types));

        /// <summary>
        /// Recovers the members by asking about each defined enum value, which is slow but needed
        /// only while sets are being united.
        /// </summary>
        private IEnumerable<DragonBehaviourType> Types => Enum.GetValues<DragonBehaviourType>().Where(Contains);

        public static BehaviourSet Of(params DragonBehaviourType[] types) => new(types);

        /// <summary>
        /// Both ends are included and numeric order decides. Gaps in the numbering are skipped, and
        /// bounds given in reverse order yield an empty set.
        /// </summary>
        public static BehaviourSet Range(DragonBehaviourType first, DragonBehaviourType last) =>
            new(Enum.GetValues<DragonBehaviourType>().Where(type => type >= first && type <= last));

        /// <summary>
        /// The cast to uint covers both bounds with one comparison: -1 becomes 4294967295 and fails
        /// it. Undefined values therefore give false instead of an exception.
        /// </summary>
        public bool Contains(DragonBehaviourType type) => (uint)type < (uint)_members.Length && _members[(int)type];

        /// <summary>
        /// Static because a field initializer cannot call an instance method.
        /// </summary>
        private static bool[] MarkMembers(IEnumerable<DragonBehaviourType> types)
        {
            // The extra slot makes the highest value a valid index: a maximum of 40 needs 41
            // flags. Values must not be negative, or marking them would throw.
            var members = new bool[(int)Enum.GetValues<DragonBehaviourType>().Max() + 1];
            foreach (var type in types)
            {
                members[(int)type] = true;
            }

            return members;
        }
    }
}
