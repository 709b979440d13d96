/*
 * Turns effect content into models, and models into the live behaviours that act in a battle.
 * Recorded content goes through CreateEffectModel, which makes one model per step; CreateBehaviour
 * later picks a factory by the class of the model, and that factory picks the live class by
 * LogicType. Effects of the rules themselves skip the content steps: their behaviour models are
 * built one by one here and handed to CreateEffectLogic, which wraps them and gives back a live
 * effect. GetStealableBehaviours works at the other end, on an effect that is already live. The
 * factories answer null for a type they have no case for, so callers must allow for it.
 */
using Kelvar.Data;

namespace Kelvar.Battle;

/// <content>Builds effects and behaviours.</content>
public static partial class BattleUtil
{
    /// <summary>The template of an effect for a caster.</summary>
    public static EffectModel CreateEffectModel(EffectContent effect, string abilityId, BattleDragonModel caster)
    {
        // Gets exactly one model per step, in the order of the steps, so the model at index 2
        // belongs to the third step.
        var behaviours = new List<IBehaviourModel>(effect.Steps.Count);
        foreach (var (step, behaviour) in effect.Steps)
        {
            // The guarded case has to stay above the plain dragon case, which would otherwise take
            // its steps too. The flag counts only for dragon data. Whatever is neither dragon nor
            // board data must be effect data, or the cast throws.
            behaviours.Add(behaviour switch
            {
                DragonBehaviourData dragon when step.IsMultiAbilityBehaviour => new DragonMultiAbilityBehaviourModel(step, dragon, caster),
                DragonBehaviourData dragon => new DragonBehaviourModel(step, dragon),
                BoardBehaviourData board => new BoardBehaviourModel(step, board),
                _ => new EffectBehaviourModel(step, (EffectBehaviourData)behaviour),
            });
        }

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
    /// Multi-ability models come through here as well, since they are dragon behaviour models. The
    /// parent effect supplies the multiplier, and its caster goes to the few behaviours that need
    /// one.
    /// </summary>
    public static DragonBehaviourLogic? CreateDragonBehaviour(DragonBehaviourModel model, EffectModel parentEffectModel)
    {
        // Read once, when the behaviour is created, and before the type is known. Modifiers,
        // Nurture and Retaliation receive it; the other types ignore it.
        var value = parentEffectModel.GetEffectMultiplier();
        // AccuracyDown forces its sign: a multiplier of 0.2 or of -0.2 both give -0.2. The other
        // up and down pairs share a class and pass the value on as it is, so their direction must
        // already be in the multiplier. The two range cases compare the numeric order of the enum,
        // so a member inserted between their bounds is caught by them too. Multihit needs the
        // multi-ability model; with a plain one it ends in null.
        return model.LogicType switch
        {
            DragonBehaviourType.AccuracyDown => new AccuracyModifierDragonBehaviour(model, -Math.Abs(value)),
            DragonBehaviourType.AttackDown or DragonBehaviourType.AttackUp => new AttackModifierDragonBehaviour(model, value),
            DragonBehaviourType.CriticalDown or DragonBehaviourType.CriticalUp => new CriticalModifierDragonBehaviour(model, value),
            DragonBehaviourType.DefenseDown or DragonBehaviourType.DefenseUp => new DefenseModifierDragonBehaviour(model, value),
            DragonBehaviourType.SpiritSpeedDown or DragonBehaviourType.SpiritSpeedUp => new SpiritSpeedModifierDragonBehaviour(model, value),
            DragonBehaviourType.Invisibility => new DodgeModifierDragonBehaviour(model, value),
            >= DragonBehaviourType.AttackDownVsCunning and <= DragonBehaviourType.AttackUpVsTactical =>
                new AttackClassModifierDragonBehaviour(model, value, GetTargetedClass(model.LogicType)),
            >= DragonBehaviourType.DefenseDownVsCunning and <= DragonBehaviourType.DefenseUpVsTactical =>
                new DefenseClassModifierDragonBehaviour(model, value, GetTargetedClass(model.LogicType)),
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
    /// Takes no parent effect, unlike the dragon factory, so no multiplier reaches a board
    /// behaviour from here.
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
    /// Chosen by the type alone, as for the board. A new type yields null until it has a case here.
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
    /// The step's id joins type and guid: Stun with "x1" becomes "Stun_x1". Behaviours of different
    /// types can therefore share one guid within an effect, while two of the same type need
    /// different ones. The model is always the plain kind, so Multihit built this way gets no live
    /// behaviour.
    /// </summary>
    public static DragonBehaviourModel CreateDragonBehaviourModel(
        DragonBehaviourType type, DragonTargetType target, TriggerType trigger, string guid) =>
        new(NewStep($"{type}_{guid}", AbilityContextType.Dragon, trigger), new DragonBehaviourData { Type = type, Target = target });

    /// <summary>
    /// The type of the first argument decides between this overload and the one for effects. Taunt
    /// exists for dragons and for the board, so with the same guid both steps are called "Taunt_x1"
    /// and differ only in their context.
    /// </summary>
    public static BoardBehaviourModel CreateBehaviourModel(
        BoardBehaviourType type, BoardTargetType target, TriggerType trigger, string guid) =>
        new(NewStep($"{type}_{guid}", AbilityContextType.Board, trigger), new BoardBehaviourData { Type = type, Target = target });

    /// <summary>
    /// Takes no target, as the data it fills is given only a type.
    /// </summary>
    public static EffectBehaviourModel CreateBehaviourModel(EffectBehaviourType type, TriggerType trigger, string guid) =>
        new(NewStep($"{type}_{guid}", AbilityContextType.Effect, trigger), new EffectBehaviourData { Type = type });

    /// <summary>An effect that comes from the rules themselves, not from an ability.</summary>
    public static EffectLogic CreateEffectLogic(
        string guid, BattleDragonModel caster, EffectParameters effectParameters, params List<IBehaviourModel> behaviours)
    {
        // Describes the effect only. The behaviours are not entered here, but go straight to the
        // model below.
        var info = new AbilityEffectInfo
        {
            Guid = guid,
            TargetType = effectParameters.PrimaryEffectContext,
            ActivationTrigger = effectParameters.Trigger,
            Duration = effectParameters.Duration,
            TrackExpire = effectParameters.TrackExpire,
        };
        // A caller that passes a ready list hands over that very list, not a copy, so it should
        // not go on using it for something else.
        return EffectLogic.FromModel(new EffectModel(new EffectContent(info), behaviours, "", caster));
    }

    /// <summary>What a steal can take from the effect. A heal that has acted at once is gone.</summary>
    public static List<DragonBehaviourLogic> GetStealableBehaviours(EffectLogic effect)
    {
        // Stays empty, never null, when nothing qualifies.
        var stealable = new List<DragonBehaviourLogic>();
        // Locked behaviours are left out by the effect itself, before the checks below.
        foreach (var behaviour in effect.GetBehaviours(filterLocked: true))
        {
            // The duration is that of the whole effect and matters only for Heal: at 0 a Heal is
            // passed over, at 1 it counts. Another type that is relevant for stealing qualifies
            // even at 0. HealOverTime is a type of its own and is not held to this limit.
            if (behaviour is DragonBehaviourLogic dragonBehaviour
                && dragonBehaviour.Model.LogicType.IsStealRelevant()
                && (dragonBehaviour.Model.LogicType != DragonBehaviourType.Heal || effect.Duration >= 1))
            {
                // Adds the effect's own live behaviour, not a copy, so a change made to it through
                // the list is seen by the effect.
                stealable.Add(dragonBehaviour);
            }
        }

        return stealable;
    }

    /// <summary>
    /// The context must fit the data class that the caller pairs with the step. CreateBehaviour
    /// goes by the class of the model and would not notice a mismatch.
    /// </summary>
    private static AbilityBehaviourData NewStep(string guid, AbilityContextType context, TriggerType trigger) =>
        new() { Guid = guid, BehaviourType = context, ApplicationTrigger = trigger };

    /// <summary>
    /// Drops stat and direction, which the caller has settled by choosing the behaviour class:
    /// AttackDownVsSavage and DefenseUpVsSavage both give Savage. The range cases there do not
    /// check names, so a new type within their bounds must be added here as well, or it is built
    /// with Invalid as its target.
    /// </summary>
    private static DragonClass GetTargetedClass(DragonBehaviourType type) => type switch
    {
        DragonBehaviourType.AttackDownVsCunning or DragonBehaviourType.AttackUpVsCunning
            or DragonBehaviourType.DefenseDownVsCunning or DragonBehaviourType.DefenseUpVsCunning => DragonClass.Cunning,
        DragonBehaviourType.AttackDownVsDefender or DragonBehaviourType.AttackUpVsDefender
            or DragonBehaviourType.DefenseDownVsDefender or DragonBehaviourType.DefenseUpVsDefender => DragonClass.Defender,
        DragonBehaviourType.AttackDownVsSavage or DragonBehaviourType.AttackUpVsSavage
            or DragonBehaviourType.DefenseDownVsSavage or DragonBehaviourType.DefenseUpVsSavage => DragonClass.Savage,
        DragonBehaviourType.AttackDownVsTactical or DragonBehaviourType.AttackUpVsTactical
            or DragonBehaviourType.DefenseDownVsTactical or DragonBehaviourType.DefenseUpVsTactical => DragonClass.Tactical,
        DragonBehaviourType.AttackDownVsValorous or DragonBehaviourType.AttackUpVsValorous
            or DragonBehaviourType.DefenseDownVsValorous or DragonBehaviourType.DefenseUpVsValorous => DragonClass.Valorous,
        _ => DragonClass.Invalid,
    };
}

/// <summary>What an effect made by the rules is like.</summary>
public readonly record struct EffectParameters(AbilityContextType PrimaryEffectContext, TriggerType Trigger, int Duration, bool TrackExpire);
