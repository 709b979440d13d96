/*
 * Gathers the stateless helpers of battles: lookup tables, factories for effects and behaviours,
 * and checks of battles and teams. Content becomes live in two stages: CreateEffectModel turns the
 * steps of an effect into behaviour models, and CreateBehaviour later picks the logic class for a
 * model by its type. Effects that the rules make themselves skip the first stage and go through
 * CreateEffectLogic, which builds models from parameters. The tables are static fields initialized
 * in the order of the text, so a table derived from another must stay below it.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>Helpers of battles. Here: how the colours of the board and the classes of dragons relate.</summary>
public static class BattleUtil
{
    /// <summary>
    /// GetBattleTeamsFromPlayerTeamData returns exactly this many teams, whatever number is saved.
    /// </summary>
    private const int NumberOfTeams = PlayerTeamData.MostTeams;

    /// <summary>The colour that each colour is strong against. Blue, green and red form a circle; purple and yellow face each other.</summary>
    public static readonly IReadOnlyDictionary<TileColor, TileColor> SpecializationStrengths = new Dictionary<TileColor, TileColor>
    {
        [TileColor.Blue] = TileColor.Red,
        [TileColor.Red] = TileColor.Green,
        [TileColor.Green] = TileColor.Blue,
        [TileColor.Yellow] = TileColor.Purple,
        [TileColor.Purple] = TileColor.Yellow,
    };

    /// <summary>The colour that each colour is weak against: for purple and yellow it is their own.</summary>
    public static readonly IReadOnlyDictionary<TileColor, TileColor> SpecializationWeaknesses = new Dictionary<TileColor, TileColor>
    {
        [TileColor.Blue] = TileColor.Green,
        [TileColor.Red] = TileColor.Blue,
        [TileColor.Green] = TileColor.Red,
        [TileColor.Purple] = TileColor.Purple,
        [TileColor.Yellow] = TileColor.Yellow,
    };

    /// <summary>The class to bring against each class.</summary>
    public static readonly IReadOnlyDictionary<DragonClass, DragonClass> DragonClassWeaknesses = new Dictionary<DragonClass, DragonClass>
    {
        [DragonClass.Defender] = DragonClass.Tactical,
        [DragonClass.Savage] = DragonClass.Defender,
        [DragonClass.Tactical] = DragonClass.Savage,
        [DragonClass.Valorous] = DragonClass.Cunning,
        [DragonClass.Cunning] = DragonClass.Valorous,
    };

    /// <summary>
    /// Pairs each colour with one class. GetClassWeakness goes through this pairing, so Defender
    /// becomes Blue and its answer is Green. A class may occur only once, since the next table
    /// inverts this one.
    /// </summary>
    public static readonly IReadOnlyDictionary<TileColor, DragonClass> ElementToClassReference = new Dictionary<TileColor, DragonClass>
    {
        [TileColor.Blue] = DragonClass.Defender,
        [TileColor.Green] = DragonClass.Tactical,
        [TileColor.Red] = DragonClass.Savage,
        [TileColor.Purple] = DragonClass.Cunning,
        [TileColor.Yellow] = DragonClass.Valorous,
    };

    /// <summary>
    /// Inverts the table above and so has to follow it; a class listed under two colours would
    /// throw during initialization.
    /// </summary>
    public static readonly IReadOnlyDictionary<DragonClass, TileColor> ClassToElementReference =
        ElementToClassReference.ToDictionary(pair => pair.Value, pair => pair.Key);

    /// <summary>
    /// The default string comparison is by exact case, so "Nurture" needs its capital. Where a type
    /// has a raising and a lowering form, the entry holds the lowering one: "defense" gives
    /// DefenseDown. A new entry must bring a type that isn't listed yet, or the inversion in
    /// NameBehaviours throws.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, DragonBehaviourType> DragonBehavioursFromString =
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
        };

    /// <summary>
    /// Names are matched by exact case and may repeat those of behaviours, as "retaliation" does.
    /// Each target must keep a single name, because TargetsToString inverts the table.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, DragonTargetType> DragonTargetsFromString =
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
        };

    /// <summary>
    /// Reads DragonBehavioursFromString while the class is initialized, so it can't move above it.
    /// It also names raising types, which the source table doesn't list.
    /// </summary>
    public static readonly IReadOnlyDictionary<DragonBehaviourType, string> EffectsToString = NameBehaviours();

    /// <summary>
    /// Has an entry only for targets named above; indexing with another target throws
    /// KeyNotFoundException.
    /// </summary>
    public static readonly IReadOnlyDictionary<DragonTargetType, string> TargetsToString =
        DragonTargetsFromString.ToDictionary(pair => pair.Value, pair => pair.Key);

    /// <summary>The colour against which the class is weak.</summary>
    public static TileColor GetClassWeakness(DragonClass drgClass) => SpecializationWeaknesses[ClassToElementReference[drgClass]];

    /// <summary>Whether the class to bring against it is the one that it hits hardest.</summary>
    public static bool IsStrongAgainstItsWeakness(DragonClass drgClass) => DragonClassWeaknesses[DragonClassWeaknesses[drgClass]] == drgClass;

    /// <summary>The template of an effect for a caster.</summary>
    public static EffectModel CreateEffectModel(EffectContent effect, string abilityId, BattleDragonModel caster)
    {
        // Models are added in the order of the content's steps, one for each step.
        var behaviours = new List<IBehaviourModel>(effect.Steps.Count);
        foreach (var (step, behaviour) in effect.Steps)
        {
            // The arm with the condition has to precede the general one for dragons, which would
            // otherwise take multi-ability steps too and leave them without the caster. The last
            // arm casts, so a behaviour of a further kind throws InvalidCastException instead of
            // being skipped.
            behaviours.Add(behaviour switch
            {
                DragonBehaviourData dragon when step.IsMultiAbilityBehaviour => new DragonMultiAbilityBehaviourModel(step, dragon, caster),
                DragonBehaviourData dragon => new DragonBehaviourModel(step, dragon),
                BoardBehaviourData board => new BoardBehaviourModel(step, board),
                _ => new EffectBehaviourModel(step, (EffectBehaviourData)behaviour),
            });
        }

        // The caster goes into the model because some behaviours need it later:
        // CreateDragonBehaviour reads it back for Nurture, Retaliation and Multihit.
        return new EffectModel(effect, behaviours, abilityId, caster);
    }

    /// <summary>The live behaviour for a model; null for types that work without one.</summary>
    public static IBehaviourLogic? CreateBehaviour(IBehaviourModel? model, EffectModel parentEffectModel) => model switch
    {
        DragonBehaviourModel dragon => CreateDragonBehaviour(dragon, parentEffectModel),
        BoardBehaviourModel board => CreateBoardBehaviour(board),
        EffectBehaviourModel effect => CreateEffectBehaviour(effect),
        _ => null,
    };

    /// <summary>
    /// Chooses the logic class by type alone, except for Multihit, which also needs a multi-ability
    /// model. A type without an arm gives null, so callers must be ready for that; a new behaviour
    /// type has no effect through here until it gets an arm.
    /// </summary>
    public static DragonBehaviourLogic? CreateDragonBehaviour(DragonBehaviourModel model, EffectModel parentEffectModel)
    {
        // Computed once for the effect and handed to the modifiers, Nurture and Retaliation; the
        // other arms take only the model.
        var value = parentEffectModel.GetEffectMultiplier();
        // Up and Down types mostly share a class, and the value is passed on with its sign
        // unchanged. AccuracyDown is the exception: a multiplier of 0.2 or -0.2 both arrive as
        // -0.2. The two range arms depend on the numeric order of DragonBehaviourType: whatever
        // lies between their ends is treated as a modifier against one class, so inserting or
        // moving enum members there changes what is built. A Multihit with an ordinary model falls
        // through to null.
        return model.LogicType switch
        {
            DragonBehaviourType.AccuracyDown => new AccuracyModifierDragonBehaviour(model, -Math.Abs(value)),
            DragonBehaviourType.AttackDown or DragonBehaviourType.AttackUp => new AttackModifierDragonBehaviour(model, value),
            DragonBehaviourType.CriticalDown or DragonBehaviourType.CriticalUp => new CriticalModifierDragonBehaviour(model, value),
            DragonBehaviourType.DefenseDown or DragonBehaviourType.DefenseUp => new DefenseModifierDragonBehaviour(model, value),
            DragonBehaviourType.SpiritSpeedDown or DragonBehaviourType.SpiritSpeedUp => new SpiritSpeedModifierDragonBehaviour(model, value),
            DragonBehaviourType.Invisibility => new DodgeModifierDragonBehaviour(model, value),
            >= DragonBehaviourType.AttackDownVsCunning and <= DragonBehaviourType.AttackUpVsTactical =>
                new AttackClassModifierDragonBehaviour(model, value, model.LogicType.GetTargetedClass()),
            >= DragonBehaviourType.DefenseDownVsCunning and <= DragonBehaviourType.DefenseUpVsTactical =>
                new DefenseClassModifierDragonBehaviour(model, value, model.LogicType.GetTargetedClass()),
            DragonBehaviourType.Cleanse => new CleanseDragonBehaviour(model),
            DragonBehaviourType.CounterAttack => new CounterAttackDragonBehaviour(model),
            DragonBehaviourType.Damage => new DamageDragonBehaviour(model),
            DragonBehaviourType.Drain => new DrainDragonBehaviour(model),
            DragonBehaviourType.Endurance => new EnduranceDragonBehaviour(model),
            DragonBehaviourType.Heal => new HealDragonBehaviour(model),
            DragonBehaviourType.IgnoreColors => new IgnoreColorsDragonBehaviour(model),
            DragonBehaviourType.Lockdown => new LockdownDragonBehaviour(model),
            DragonBehaviourType.PreventHealing => new PreventHealingDragonBehaviour(model),
            DragonBehaviourType.Purge => new PurgeDragonBehaviour(model),
            DragonBehaviourType.Revitalize => new RevitalizeDragonBehaviour(model),
            DragonBehaviourType.SpiritDown or DragonBehaviourType.SpiritUp => new SpiritDragonBehaviour(model),
            DragonBehaviourType.Steal => new StealDragonBehaviour(model),
            DragonBehaviourType.Immunity => new ImmunityDragonBehaviour(model),
            DragonBehaviourType.DamageOverTime => new DamageOvertimeDragonBehaviour(model),
            DragonBehaviourType.DrainOverTime => new DrainOvertimeDragonBehaviour(model),
            DragonBehaviourType.HealOverTime => new HealOvertimeDragonBehaviour(model),
            DragonBehaviourType.SpiritDownOverTime or DragonBehaviourType.SpiritUpOverTime => new SpiritOvertimeDragonBehaviour(model),
            DragonBehaviourType.Stun => new StunDragonBehaviour(model),
            DragonBehaviourType.SpiritBlock => new BlockSpiritDragonBehaviour(model),
            DragonBehaviourType.Weakening => new WeakeningDragonBehaviour(model),
            DragonBehaviourType.AllForOne => new AllForOneDragonBehaviour(model),
            DragonBehaviourType.ShieldBuster => new ShieldBusterDragonBehaviour(model),
            DragonBehaviourType.Taunt => new TauntDragonBehaviour(model),
            DragonBehaviourType.Curse => new CurseDragonBehaviour(model),
            DragonBehaviourType.CounterSpirit => new CounterSpiritDragonBehaviour(model),
            DragonBehaviourType.Nurture => new NurtureDragonBehaviour(model, value, parentEffectModel.Caster),
            DragonBehaviourType.Retaliation => new RetaliationDragonBehaviour(model, value, parentEffectModel.Caster),
            DragonBehaviourType.Multihit when model is DragonMultiAbilityBehaviourModel multi =>
                new DifferentTargetDragonMetaBehaviour(multi, parentEffectModel.Caster),
            _ => null,
        };
    }

    /// <summary>
    /// Works as the factory for dragons does, but needs no parent effect, since no board behaviour
    /// takes a multiplier or a caster. Types not listed give null.
    /// </summary>
    public static BoardBehaviourLogic? CreateBoardBehaviour(BoardBehaviourModel model) => model.LogicType switch
    {
        BoardBehaviourType.Duplicate => new DuplicateBoardBehaviour(model),
        BoardBehaviourType.Toggle => new ToggleBoardBehaviour(model),
        BoardBehaviourType.ToggleOff => new ToggleOffBoardBehaviour(model),
        BoardBehaviourType.ToggleOn => new ToggleOnBoardBehaviour(model),
        BoardBehaviourType.MultiplyTileDamage => new MultiplyTileDamageBoardBehaviour(model),
        BoardBehaviourType.Taunt => new TauntBoardBehaviour(model),
        BoardBehaviourType.Diminish => new DiminishBoardBehaviour(model),
        BoardBehaviourType.FireProjectile => new FireProjectileBoardBehaviour(model),
        _ => null,
    };

    /// <summary>
    /// Covers behaviours that act on effects; as with the other factories, a type not listed gives
    /// null. Diminish exists here and among board behaviours, and the enum type of the model
    /// decides which class is built.
    /// </summary>
    public static EffectBehaviourLogic? CreateEffectBehaviour(EffectBehaviourModel model) => model.LogicType switch
    {
        EffectBehaviourType.Diminish => new DiminishEffectBehaviour(model),
        EffectBehaviourType.Destroy => new DestroyEffectBehaviour(model),
        EffectBehaviourType.DiminishOverload => new DiminishOverloadEffectBehaviour(model),
        EffectBehaviourType.UnlockBehaviours => new UnlockBehavioursEffectBehaviour(model),
        _ => null,
    };

    /// <summary>
    /// Builds step and data in code instead of reading them from content. The type is put before
    /// the guid, so Damage with guid "x" becomes "Damage_x": behaviours of one effect can share its
    /// guid and still differ, as long as their types do.
    /// </summary>
    public static DragonBehaviourModel CreateDragonBehaviourModel(
        DragonBehaviourType type, DragonTargetType target, TriggerType trigger, string guid) =>
        new(NewStep($"{type}_{guid}", AbilityContextType.Dragon, trigger), new DragonBehaviourData { Type = type, Target = target });

    /// <summary>
    /// The counterpart for the board. The overloads are told apart by the enum of the first
    /// argument, and the context given to NewStep has to match the kind of data beside it.
    /// </summary>
    public static BoardBehaviourModel CreateBehaviourModel(
        BoardBehaviourType type, BoardTargetType target, TriggerType trigger, string guid) =>
        new(NewStep($"{type}_{guid}", AbilityContextType.Board, trigger), new BoardBehaviourData { Type = type, Target = target });

    /// <summary>
    /// Takes no target, unlike the other two, and leaves the rest of the data at its defaults.
    /// </summary>
    public static EffectBehaviourModel CreateBehaviourModel(EffectBehaviourType type, TriggerType trigger, string guid) =>
        new(NewStep($"{type}_{guid}", AbilityContextType.Effect, trigger), new EffectBehaviourData { Type = type });

    /// <summary>An effect that comes from the rules themselves, not from an ability.</summary>
    public static EffectLogic CreateEffectLogic(
        string guid,
        BattleDragonModel caster,
        EffectParameters effectParams,
        List<DragonBehaviourParameters> dragonBehaviourParams,
        List<EffectBehaviourParameters> effectBehaviourParams)
    {
        // Carries over only these settings; whatever else the info holds keeps its default. The
        // same guid is used below as the suffix of the behaviours' own guids.
        var info = new AbilityEffectInfo
        {
            Guid = guid,
            TargetType = effectParams.PrimaryEffectContext,
            ActivationTrigger = effectParams.Trigger,
            Duration = effectParams.Duration,
            TrackExpire = effectParams.TrackExpire,
        };
        // Behaviours for dragons come first, then those for effects, each in the order of its
        // parameter list. Two parameters of the same kind and type get equal guids, because only
        // type and guid go into them.
        List<IBehaviourModel> behaviours =
        [
            .. dragonBehaviourParams.Select(wanted => CreateDragonBehaviourModel(wanted.Type, wanted.Target, wanted.Trigger, guid)),
            .. effectBehaviourParams.Select(wanted => CreateBehaviourModel(wanted.Type, wanted.Trigger, guid)),
        ];
        // The content is built from the info alone; the behaviours reach the model directly,
        // without passing through CreateEffectModel.
        return EffectLogic.FromModel(new EffectModel(new EffectContent(info), behaviours, "", caster));
    }

    /// <summary>What a steal can take from the effect. A heal that has acted at once is gone.</summary>
    public static List<DragonBehaviourLogic> GetStealableBehaviours(EffectLogic effect)
    {
        // A new list for each call, empty when nothing qualifies, so the caller may change it
        // without touching the effect.
        var stealable = new List<DragonBehaviourLogic>();
        foreach (var behaviour in effect.GetBehaviours(filterLocked: true))
        {
            // Three conditions must hold: it works on dragons, its type is relevant to steals, and
            // it isn't a heal whose effect has a Duration below 1. A heal with Duration 0 is
            // therefore left out and one with Duration 2 is taken; for other types the duration
            // doesn't matter.
            if (behaviour is DragonBehaviourLogic dragonBehaviour
                && dragonBehaviour.Model.LogicType.IsStealRelevant()
                && (dragonBehaviour.Model.LogicType != DragonBehaviourType.Heal || effect.Duration >= 1))
            {
                stealable.Add(dragonBehaviour);
            }
        }

        return stealable;
    }

    /// <summary>
    /// Shared by the three model builders above, so steps made in code set the same three
    /// properties and leave the others at their defaults.
    /// </summary>
    private static AbilityBehaviourData NewStep(string guid, AbilityContextType context, TriggerType trigger) =>
        new() { Guid = guid, BehaviourType = context, ApplicationTrigger = trigger };

    /// <summary>The colours of the board where the player stands on the map: the first two battles have fewer. Null for all.</summary>
    public static List<int>? GetExplorationTiles(ExplorationState state) => state switch
    {
        not { CurrentExplorationMode: ExplorationMode.Normal, CurrentRegionNumber: 1, CurrentChapterIndex: 0 } => null,
        { CurrentNodeIndex: 0 } => [(int)TileColor.Green, (int)TileColor.Red, (int)TileColor.Blue],
        { CurrentNodeIndex: 1 } => [(int)TileColor.Yellow, (int)TileColor.Green, (int)TileColor.Red, (int)TileColor.Blue],
        _ => null,
    };

    /// <summary>Any environment, as the content names it.</summary>
    public static string RandomEnvironmentId() => PickAny<EnvironmentId>().ToString().ToLowerInvariant();

    /// <summary>
    /// With includeAlpha every member of the enum can come up. Without it only Ground and Water
    /// can, at about even odds: a draw of 0.7 gives Ground, and 0.5 or less gives Water. A new
    /// environment is therefore left out of the second case until it is added here.
    /// </summary>
    public static BattleEnvironmentType RandomEnvironmentType(bool includeAlpha) => includeAlpha
        ? PickAny<BattleEnvironmentType>()
        : Chance.Dice.NextDouble() > 0.5 ? BattleEnvironmentType.Ground : BattleEnvironmentType.Water;

    /// <summary>Whether every wave of the battle finds a formation; the out value names those that don't.</summary>
    public static bool ValidateBattle(BattleContent content, BattleData? data, out string invalidComponent)
    {
        // Set before any return, so callers get a string that isn't null even when there is no
        // data or the battle is valid.
        invalidComponent = "";
        if (data is null)
        {
            // Missing data counts as invalid, with no wave to name.
            return false;
        }

        // Filled by SetValidatedData below and read only if the check fails.
        var misfits = new List<string>();
        var wrapper = new BattleDataWrapper(content);
        // The wrapper lives only for this check. It gets a generator of its own, so validating a
        // battle draws nothing from a generator that a running battle uses.
        wrapper.SetValidatedData(data, new Ombrel.Match3Engine.Random(), misfits);
        // The verdict rests on the number of waves the wrapper kept, not on the misfits: 3 waves
        // in the data and 2 in the wrapper is a failure. A missing list counts as 0 waves, so such
        // a battle passes if the wrapper has none either.
        if (wrapper.Waves.Count == (data.Waves?.Count ?? 0))
        {
            return true;
        }

        // Each name is followed by a separator, the last one too: misfits a and b give "a; b; ".
        invalidComponent = string.Concat(misfits.Select(misfit => $"{misfit}; "));
        return false;
    }

    // Only looks depend on these, so they leave the generators of battles alone.
    private static T PickAny<T>()
        where T : struct, Enum => Chance.Dice.GetItems(Enum.GetValues<T>(), 1)[0];

    /// <summary>
    /// Inverts the table of names and extends it to the raising types, so that both members of a
    /// pair are shown under one name.
    /// </summary>
    private static Dictionary<DragonBehaviourType, string> NameBehaviours()
    {
        // Throws if two names share a type, which would surface as a failed initialization of the
        // class at its first use.
        var names = DragonBehavioursFromString.ToDictionary(pair => pair.Value, pair => pair.Key);
        // Walks the source table, not the dictionary being extended, so adding entries inside the
        // loop is allowed.
        foreach (var (name, type) in DragonBehavioursFromString)
        {
            // SpiritDownOverTime becomes "SpiritUpOverTime". A result that names no member is
            // skipped, and a type without "Down" parses to itself. Case counts in the replacement,
            // so Lockdown stays whole. The pairs thus hang on how the enum members are spelled:
            // renaming one side only loses the name of the raising type.
            if (Enum.TryParse<DragonBehaviourType>(type.ToString().Replace("Down", "Up", StringComparison.Ordinal), out var opposite))
            {
                // Assigns by index because the key may be there already, as it is for types that
                // parsed to themselves; Add would throw on those.
                names[opposite] = name;
            }
        }

        return names;
    }

    /// <summary>Whether a dragon may not join the team: it or its kind is there already, it is too young, or it is busy breeding.</summary>
    /// <param name="canBeSameMetaName">Whether two forms of one character may fight side by side.</param>
    public static bool IsDragonLockedFromTeam(
        DragonDatabase dragons, PlayerDragonData dragonData, List<PlayerDragonData?> dragonTeam, bool canBeBaby, bool canBeSameMetaName)
    {
        // OfType drops the empty places, which are null in a team.
        var members = dragonTeam.OfType<PlayerDragonData>().ToList();
        // Any one reason is enough. An equal Id locks out a second dragon of the same kind even if
        // its Uid differs, and canBeSameMetaName doesn't lift that. With canBeBaby false, Tier 0
        // is refused and Tier 1 is accepted. The lookup of characters comes last and runs only
        // when it is asked for and nothing cheaper has decided.
        return members.Exists(member => member.Id == dragonData.Id || member.Uid == dragonData.Uid)
            || (!canBeBaby && dragonData.Tier < 1)
            || !string.IsNullOrEmpty(dragonData.BreedSpot)
            || (!canBeSameMetaName && members.Exists(member => IsSameCharacter(dragons, dragonData, member)));
    }

    /// <summary>Whether the team has a free place and one of the dragons may take it.</summary>
    public static bool IsAnyDragonAvailableForTeam(
        DragonDatabase dragons,
        IReadOnlyList<PlayerDragonData> availableDragons,
        List<PlayerDragonData?> dragonTeam,
        int teamSize,
        bool canBeSameMetaName) =>
        dragonTeam.Count(static member => member is not null) < teamSize
        && availableDragons.Any(dragon => !IsDragonLockedFromTeam(dragons, dragon, dragonTeam, canBeBaby: true, canBeSameMetaName));

    /// <summary>The saved teams with a dragon, or nobody, in each place.</summary>
    /// <param name="findDragon">Finds a dragon of the player by its uid; null when the player no longer has it.</param>
    public static List<List<PlayerDragonData?>> GetBattleTeamsFromPlayerTeamData(
        IReadOnlyList<PlayerTeamData> playerTeams, Func<string, PlayerDragonData?> findDragon)
    {
        var teams = new List<List<PlayerDragonData?>>(NumberOfTeams);
        // Counts to the fixed number of teams, not to the saved ones: with 2 saved teams the later
        // ones come out with all places empty, and saved teams beyond the limit are ignored.
        for (var index = 0; index < NumberOfTeams; index++)
        {
            // Starts with null in each place, so a place that no member claims stays empty and the
            // positions of the others are kept.
            var places = new PlayerDragonData?[PlayerTeamData.TeamSize];
            foreach (var member in index < playerTeams.Count ? playerTeams[index].Dragons : [])
            {
                // A saved position outside the team is skipped instead of throwing; with a
                // TeamSize of 3 only 0, 1 and 2 would be accepted.
                if (member.Position >= 0 && member.Position < places.Length)
                {
                    // If two members claim one place the later one wins, and it empties the place
                    // if its dragon is no longer found.
                    places[member.Position] = findDragon(member.Uid);
                }
            }

            // The list has TeamSize entries, nulls included, so its Count doesn't tell how many
            // dragons are in it. IsAnyDragonAvailableForTeam counts the entries that aren't null
            // for that reason.
            teams.Add([.. places]);
        }

        return teams;
    }

    /// <summary>
    /// Compares through the database entries of both dragons. If either Id is unknown there, the
    /// answer is false and the dragon isn't locked out on this ground.
    /// </summary>
    private static bool IsSameCharacter(DragonDatabase dragons, PlayerDragonData one, PlayerDragonData other) =>
        dragons.GetDragonById(one.Id) is { } kind
        && dragons.GetDragonById(other.Id) is { } otherKind
        && !DragonUtils.IsDifferentDragonMetaName(kind, otherKind);
}
