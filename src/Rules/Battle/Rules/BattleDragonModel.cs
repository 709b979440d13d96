using Kelvar.Data;
using Kelvar.Engine;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>
/// The state of one dragon in a battle, and the only way to change it. Each change that can be seen comes back as a step.
/// </summary>
public sealed class BattleDragonModel
{
    /// <summary>What is drawn for each strike lies between this and 1.</summary>
    internal const float LeastRoll = 0.9f;

    internal const float UsualRoll = 0.95f;

    /// <summary>Losses are told in round numbers, which may be larger by a twentieth. None may look larger than what is left.</summary>
    private const float NearlyAll = 0.95f;

    private const float StrongFactor = 1.5f;
    private const float WeakFactor = 0.5f;
    private const float PlayerDivisor = 3f;
    private const float EnemyDivisor = 1.5f;

    private readonly float _damageCoef;
    private int _spirit;
    private bool _hasFallen;

    public BattleDragonModel(BattleDragonData initData, bool isPlayer, BattleManager battle, int initialDamage, int initialTurnCountdown)
    {
        Battle = battle;
        Data = initData;
        IsPlayer = isPlayer;
        var kind = initData.Data;
        IsAlpha = kind.Species.IsAlphaSpecies();
        SpiritMax = kind.MaxSpirit;
        AttackFrequency = kind.TurnSpeed;
        CurrentAttackCountdown = initialTurnCountdown;
        ElementColor = BattleUtil.ClassToElementReference[kind.ClassType];
        StaminaMax = initData.AdjustedHp;
        Stamina = StaminaMax - initialDamage;
        BaseAttack = initData.AdjustedAttack;
        BaseDefense = initData.AdjustedDefense;
        BaseCritChance = initData.CriticalChance;
        Size = initData.AdjustedSize;
        SpiritGenerationRate = initData.AdjustedSpiritGenerationRate;
        _damageCoef = isPlayer ? battle.Content.PlayerCounterAttack : battle.Content.EnemyCounterAttack;
        Ability = new BattleAbility(this, kind.Ability);
    }

    public BattleDragonModelEventBus EventBus { get; } = new();

    /// <summary>The battle that the dragon fights in.</summary>
    public BattleManager Battle { get; }

    public BattleDragonData Data { get; }

    public string DragonId => Data.DragonId;

    public int AbilityRank => Data.AbilityRank;

    public CharacterType Type => Data.Type;

    public bool IsPlayer { get; }

    public bool IsAlpha { get; }

    /// <summary>The place in the player's line-up.</summary>
    public int TeamPosition { get; init; }

    /// <summary>The actor on the screen; null when nobody watches.</summary>
    public IBattleDragon? DragonInstance { get; private set; }

    /// <summary>Turns left before an enemy attacks.</summary>
    public int CurrentAttackCountdown { get; set; }

    /// <summary>
    /// How many turns an enemy sleeps through before it counts on. The stun of a great dragon, which no ability has cast, runs down just before each
    /// turn but the first.
    /// </summary>
    public int TurnsStunned => GetEffectWithBehaviour<StunDragonBehaviour>()?.Model is { } stun
        ? stun.NbTicksRemaining - (stun.Caster.IsPlayer || stun.Age == 0 ? 0 : 1)
        : 0;

    /// <summary>For how many moves of the player the ability cannot be used.</summary>
    public int TurnsLocked => GetEffectWithBehaviour<LockdownDragonBehaviour>()?.Model.NbTicksRemaining ?? 0;

    /// <summary>For how many moves of the player it cannot gain spirit.</summary>
    public int TurnsUncharged => GetEffectWithBehaviour<BlockSpiritDragonBehaviour>()?.Model.NbTicksRemaining ?? 0;

    public int AttackFrequency { get; }

    /// <summary>Health. At 0 or less the dragon is exhausted.</summary>
    public int Stamina { get; private set; }

    /// <summary>Whether it has lost health in this battle, even if it was healed since.</summary>
    public bool WasHurt { get; private set; }

    public int StaminaMax { get; }

    /// <summary>Damage that is absorbed before stamina.</summary>
    public int Shield { get; private set; }

    public int SpiritMax { get; }

    public float SpiritGenerationRate { get; }

    public int BaseAttack { get; }

    public int BaseDefense { get; }

    /// <summary>In percent.</summary>
    public float BaseCritChance { get; }

    /// <summary>In columns of the board.</summary>
    public float Size { get; }

    public TileColor ElementColor { get; }

    public DragonClass Class => Data.Data.ClassType;

    public BattleAbility Ability { get; }

    /// <summary>False from a cast until the next turn.</summary>
    public bool CanUseAbilityThisTurn { get; set; } = true;

    /// <summary>Set by the screen when it has shown that the ability is ready.</summary>
    public bool AbilityAnimationReady { get; set; }

    /// <summary>Sorted by the id of their content.</summary>
    public List<EffectLogic> ActiveEffects { get; private set; } = [];

    public bool Exhausted => Stamina < 1;

    public float StaminaFillRatio => (float)Stamina / StaminaMax;

    public int Spirit
    {
        get => _spirit;
        private set
        {
            if (value != _spirit)
            {
                _spirit = value;
                if (value == SpiritMax)
                {
                    EventBus.SpiritMaxed.Invoke(this);
                }
            }
        }
    }

    public void SetBattleDragon(IBattleDragon? actor) => DragonInstance = actor;

    public BattleAction ResetAttackCountdown()
    {
        CurrentAttackCountdown = AttackFrequency;
        return new ChangeCountdownBattleAction(this, CurrentAttackCountdown);
    }

    /// <summary>The shield takes the place of the one there was.</summary>
    public BattleAction? SetShield(BattleDragonModel caster, int value)
    {
        var before = Shield;
        Shield = value;
        Battle.Logs?.LogShieldGiven.Invoke(caster, this, value, Battle.BattleSystem.CurrentWave);
        if (Shield < 1 && before < 1)
        {
            return null;
        }

        Battle.BattleSystem.NoteChange();
        return new ReceiveShieldBattleAction(this, value - before);
    }

    public BattleAction? ReceiveHeal(BattleDragonModel? caster, int value)
    {
        if (Exhausted || HasEffectWithBehaviour<PreventHealingDragonBehaviour>())
        {
            return null;
        }

        var gained = Math.Min(value, StaminaMax - Stamina);
        Stamina += gained;
        Battle.BattleSystem.NoteChange();
        Battle.Logs?.LogHeal.Invoke(caster, this, value, Battle.BattleSystem.CurrentWave);
        EventBus.Healed.Invoke(caster, value);
        if (caster is { IsPlayer: false } && caster != this)
        {
            Battle.BattleSystem.TrackedDataStats.RegisterHelp(caster, gained);
        }

        return new ReceiveHealBattleAction(this, value, gained);
    }

    public BattleAction? Revive(BattleDragonModel? caster, float healthRestoreRatio)
    {
        if (!Exhausted)
        {
            return null;
        }

        Stamina = BattleMath.Floor(Math.Clamp(healthRestoreRatio, 0.01f, 1f) * StaminaMax);
        Battle.BattleSystem.NoteChange();
        EventBus.Revived.Invoke(this);
        Battle.Logs?.LogRevive.Invoke(caster, this, Battle.BattleSystem.CurrentWave);
        return new ReviveDragonBattleAction(this, Stamina);
    }

    /// <summary>Empties the spirit and ends every effect but those of the excluded types.</summary>
    public BattleAction Reinitialize(params ReadOnlySpan<DragonBehaviourType> excludedTypes)
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        group.Add(new ReceiveSpiritBattleAction(new ManaTrailData(this), -Spirit));
        Spirit = 0;
        group.Add(RemoveAllActiveEffects(excludedTypes));
        return group;
    }

    /// <summary>Takes the numbers of a state that the server sent, and drops the effects that it does not know.</summary>
    public BattleAction? ForceDragonState(DragonState state)
    {
        Stamina = state.Stamina;
        Shield = state.Shield;
        Spirit = state.Spirit;
        CurrentAttackCountdown = state.TurnCount;
        return state.BuffsList is { } buffs ? RemoveEffectsWithout(buffs) : null;
    }

    /// <summary>A dragon of the team is again as it entered the battle.</summary>
    internal void Restart()
    {
        Stamina = StaminaMax - Data.InitialDamage;
        WasHurt = false;
        Shield = 0;
        Spirit = 0;
        CurrentAttackCountdown = 1;
        CanUseAbilityThisTurn = true;
        ActiveEffects = [];
    }

    /// <summary>Has the actor show the dragon as it is now, without any step that leads there.</summary>
    internal void ShowForcedState()
    {
        if (DragonInstance is { } actor)
        {
            actor.OnCountdownChanged(CurrentAttackCountdown);
            actor.EventBus.StateForced.Invoke();
        }
    }

    // Damage dealt and taken. The order of the draws is a part of the rules.

    public bool IsStrongAgainstDragon(BattleDragonModel other) =>
        BattleUtil.SpecializationStrengths[ElementColor] == other.ElementColor || HasEffectWithBehaviour<IgnoreColorsDragonBehaviour>();

    public bool IsWeakAgainstDragon(BattleDragonModel other) =>
        BattleUtil.SpecializationWeaknesses[ElementColor] == other.ElementColor && !IsStrongAgainstDragon(other);

    public float GetAccuracy() => GetStatWithModifiers<AccuracyModifierDragonBehaviour>();

    /// <summary>In percent.</summary>
    public float GetCriticalChance() => BaseCritChance + GetStatModifier<CriticalModifierDragonBehaviour>() * 100f;

    public float GetDodgeChance() => GetStatWithModifiers<DodgeModifierDragonBehaviour>() - 1f;

    /// <summary>Whether an attack of this accuracy misses. An attack that cannot miss draws nothing.</summary>
    public bool TryDodge(float baseAttackChance)
    {
        var hitChance = baseAttackChance - GetDodgeChance();
        return hitChance < 1f && Battle.Rng.NextDouble() > hitChance;
    }

    /// <summary>1 when nothing modifies attack or defence.</summary>
    public float GetDamageModifier(BattleDragonModel target) =>
        Math.Max(0f, GetAttackModifier(target.Class) - target.GetDefenseModifier(Class) + 1f);

    /// <summary>The damage of an attack that hits, at least 1.</summary>
    public float GetRegularDamageInflictedToDragon(BattleDragonModel target, DamageOrigin origin, out DamageType damageType) =>
        GetRegularDamageInflictedToDragon(target, origin, Battle.Rng.Next(LeastRoll, 1f), out damageType);

    /// <summary>The most that one attack can take, without drawing anything.</summary>
    public int GetHardestHit(BattleDragonModel target)
    {
        var damage = GetRegularDamageInflictedToDragon(target, DamageOrigin.Basic, roll: 1f, out var damageType);
        return BattleMath.Floor(damageType == DamageType.Strong ? damage * BattleSystem.CriticalFactor : damage);
    }

    /// <summary>Whether the next turn of the enemies may well fell a dragon of the player, or leave it with next to nothing.</summary>
    public bool IsThreatened() => !Exhausted && ForeseeHarm().Possible >= NearlyAll * (Stamina + Shield);

    /// <summary>
    /// The health that the next turn of the enemies will probably take, and all of it from a dragon that may fall. Where it showed what each of the team could
    /// lose, nobody knew whom to protect.
    /// </summary>
    public int GetHealthAtStake() => IsThreatened() ? Stamina : Math.Clamp(ForeseeHarm().Likely - Shield, 0, Math.Max(Stamina, 0));

    /// <summary>What the next turn of the enemies may take from a dragon of the player, his shield included.</summary>
    public ComingHarm ForeseeHarm() => ComingHarm.Foresee(this);

    /// <summary>What an ordinary attack takes, without drawing anything.</summary>
    public float GetUsualHit(BattleDragonModel target, DamageOrigin origin = DamageOrigin.Basic) => GetRegularDamageInflictedToDragon(target, origin, roll: UsualRoll, out _);

    private float GetRegularDamageInflictedToDragon(BattleDragonModel target, DamageOrigin origin, float roll, out DamageType damageType)
    {
        damageType = DamageType.Basic;
        if (IsStrongAgainstDragon(target))
        {
            roll *= StrongFactor;
            damageType = DamageType.Strong;
        }
        else if (IsWeakAgainstDragon(target))
        {
            roll *= WeakFactor;
            damageType = DamageType.Weak;
        }

        var factor = roll * GetDamageModifier(target) / (IsPlayer ? PlayerDivisor : EnemyDivisor);
        var coefficient = origin == DamageOrigin.CounterAttack ? _damageCoef : 1f;
        var defense = BattleMath.Floor(target.BaseDefense * 0.25f);
        var damage = BattleMath.KeepThreeDecimals(factor * coefficient) * (BaseAttack - defense);
        return damage <= 0f ? 1f : damage;
    }

    /// <summary>What abilities multiply. Colours don't matter to them.</summary>
    public float GetAbilityDamageInflictedToDragon(BattleDragonModel target) => GetAbilityDamageInflictedToDragon(target, Battle.Rng.Next(LeastRoll, 1f));

    /// <summary>About as much health as the fires and their like on the dragon will still take, without drawing anything.</summary>
    public int GetComingLoss()
    {
        var loss = 0;
        foreach (var effect in ActiveEffects)
        {
            if (!effect.Model.Expired && effect.GetBehaviour<ILastingHarm>() is { BaseModel.Trigger: TriggerType.NewTurnTick or TriggerType.CastAndTick } harm)
            {
                loss += harm.GetUsualDamage(this) * effect.Model.NbTicksRemaining;
            }
        }

        return Math.Clamp(loss - Shield, 0, Math.Max(Stamina, 0));
    }

    /// <summary>What abilities multiply as a rule.</summary>
    internal float GetUsualAbilityDamage(BattleDragonModel target) => GetAbilityDamageInflictedToDragon(target, roll: UsualRoll);

    private float GetAbilityDamageInflictedToDragon(BattleDragonModel target, float roll)
    {
        var resisted = 1000f / (target.BaseDefense + 1000) * BaseAttack;
        return roll * (GetDamageModifier(target) * resisted);
    }

    /// <summary>Takes damage: first what redirections leave, then the shield, then stamina.</summary>
    public BattleAction? ReceiveDamage(BattleDamageParameters parameters)
    {
        using var actions = ListPool.GetList<BattleAction>();
        var value = parameters.Value - Redirect(parameters, actions);
        var wasExhausted = Exhausted;
        var removedShield = Math.Clamp(value, 0, Math.Max(Shield, 0));
        var removedHealth = value - removedShield;
        var type = Shield >= 1 && removedHealth < 1 ? DamageType.Shield : parameters.DamageType;
        Shield -= removedShield;
        if (removedHealth > 0)
        {
            var before = Stamina;
            Stamina = Math.Max(0, Stamina - removedHealth);
            WasHurt = true;
            if (parameters.Attacker is { IsPlayer: false } enemy && IsPlayer)
            {
                Battle.BattleSystem.TrackedDataStats.RegisterLoss(enemy, before - Stamina);
            }
        }

        if (!wasExhausted)
        {
            Battle.BattleSystem.NoteChange();
            actions.Add(new ReceiveDamageBattleAction(this, new DamageEvent(
                removedHealth,
                removedShield,
                value,
                Exhausted,
                parameters.Attacker,
                ElementColor,
                type,
                parameters.Origin,
                parameters.TriggerSpecialDamageMessage,
                parameters.IsLasting,
                parameters.IsPassedOn)));
            Battle.EventBus.DamageDealt.Invoke(this, value);
            if (Exhausted)
            {
                Fall(actions);
            }
        }

        EventBus.Damaged.Invoke(this, parameters.Attacker, value);
        return wasExhausted ? null : BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    /// <summary>Breaks a part of the shield without touching stamina.</summary>
    public BattleAction? ReceiveShieldDamage(int valueToRemove, BattleDragonModel attacker, out int removedShield)
    {
        removedShield = 0;
        if (valueToRemove < 1)
        {
            return null;
        }

        removedShield = Math.Min(Shield, valueToRemove);
        Shield -= removedShield;
        Battle.BattleSystem.NoteChange();
        return new ReceiveDamageBattleAction(this, new DamageEvent(
            RemovedHealth: 0,
            valueToRemove,
            removedShield,
            Lethal: false,
            attacker,
            ElementColor,
            DamageType.Shield,
            DamageOrigin.Ability,
            TriggerSpecialDamageMessage: false));
    }

    private float GetAttackModifier(DragonClass targetType) =>
        GetStatWithModifiers<AttackModifierDragonBehaviour>() + GetClassModifier<AttackClassModifierDragonBehaviour>(targetType);

    private float GetDefenseModifier(DragonClass opponentType) =>
        GetStatWithModifiers<DefenseModifierDragonBehaviour>() + GetClassModifier<DefenseClassModifierDragonBehaviour>(opponentType);

    /// <summary>Gives what others take in the dragon's place.</summary>
    private int Redirect(BattleDamageParameters parameters, List<BattleAction> actions)
    {
        if (GetBehaviour<DamageRedirectionDragonBehaviour>() is not { } redirection || parameters.HasPassed(redirection))
        {
            return 0;
        }

        actions.AddIfNotNull(redirection.RedirectDamage(parameters, out var prevented));
        return prevented;
    }

    private void Fall(List<BattleAction> actions)
    {
        Battle.Logs?.LogExhaust.Invoke(this, Battle.BattleSystem.CurrentWave);
        EventBus.Exhausted.Invoke(this);
        Battle.BattleSystem.TakeStepsOfEvents(actions);
        using var effects = ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            actions.AddIfNotNull(effect.DeleteEffect());
        }

        // One that is woken and falls again has nothing left.
        if (!IsPlayer && !_hasFallen)
        {
            _hasFallen = true;
            actions.AddIfNotNull(Battle.BattleSystem.IncrementResourceGainedCount());
        }
    }

    // The effects on a dragon: what it takes, what replaces what, and how to find them.

    /// <summary>The first behaviour of the class, or of one derived from it, among the effects that last.</summary>
    public T? GetBehaviour<T>()
        where T : class, IBehaviourLogic
    {
        foreach (var effect in ActiveEffects)
        {
            if (effect.GetBehaviour<T>() is { } behaviour)
            {
                return behaviour;
            }
        }

        return null;
    }

    public EffectLogic? GetEffectWithBehaviour<T>()
        where T : class, IBehaviourLogic => GetBehaviour<T>()?.ParentEffect;

    public bool HasEffectWithBehaviour<T>()
        where T : class, IBehaviourLogic => GetBehaviour<T>() is not null;

    /// <summary>
    /// Takes an effect if it has use for at least one of its behaviours, and lets it act. Newer behaviours replace those of their kind.
    /// </summary>
    public BattleAction? GainEffect(EffectLogic newEffect, out bool addEffect)
    {
        addEffect = false;
        using var actions = ListPool.GetList<BattleAction>();
        foreach (var behaviour in newEffect.GetBehaviours(filterLocked: false))
        {
            actions.AddIfNotNull(TryGainBehaviour(behaviour, newEffect, out var isAccepted));
            addEffect |= isAccepted;
        }

        if (addEffect)
        {
            Battle.BattleSystem.NoteChange();
            newEffect.DragonRecipient = this;
            newEffect.EffectDoneFactory.Register(RemoveEffect);
            ActiveEffects.Add(newEffect);
            actions.AddIfNotNull(newEffect.Cast());
            if (!newEffect.CastTriggerFlag)
            {
                actions.AddIfNotNull(newEffect.DirectTrigger(TriggerType.AbilityCast, skipAgeCheck: true));
                newEffect.CastTriggerFlag = true;
            }

            SortActiveEffects();
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }

    /// <summary>Takes the first behaviour of exactly this class away.</summary>
    public BattleAction? RemoveBehavior(Type type, bool skipEnd, EffectLoss? loss)
    {
        foreach (var effect in ActiveEffects)
        {
            if (effect.GetBehaviour(type) is not null)
            {
                return effect.RemoveBehaviour(type, skipEnd, loss);
            }
        }

        return null;
    }

    public BattleAction? RemoveEffect(EffectLogic effect) => ActiveEffects.Remove(effect) ? EffectRemoved(effect) : null;

    private float GetStatModifier<T>()
        where T : StatModifierDragonBehaviour => GetBehaviour<T>()?.Value ?? 0f;

    private float GetStatWithModifiers<T>()
        where T : StatModifierDragonBehaviour => GetBehaviour<T>() is { } modifier ? Math.Max(0f, modifier.Value + 1f) : 1f;

    private float GetClassModifier<T>(DragonClass opponent)
        where T : StatClassModifierDragonBehaviour =>
        opponent != DragonClass.Invalid && GetBehaviour<T>() is { } modifier && modifier.TargetClass == opponent ? modifier.Value : 0f;

    private BattleAction? TryGainBehaviour(IBehaviourLogic newBehaviour, EffectLogic parentEffect, out bool isAccepted)
    {
        isAccepted = false;
        if (newBehaviour is not DragonBehaviourLogic { Model.LogicType: var type } gained || (Exhausted && !type.IsExhaustionIrrelevant()))
        {
            return null;
        }

        if (type.IsImmuneRelevant() && parentEffect.Model.Caster != this && HasEffectWithBehaviour<ImmunityDragonBehaviour>())
        {
            return new LoseEffectBattleAction(this, type, EffectLoss.Refused);
        }

        isAccepted = true;
        switch (gained)
        {
            case StatModifierDragonBehaviour modifier:
                isAccepted = TryCreateNewStatModifierEffect(modifier, parentEffect.Model.GetEffectMultiplier(), out var removeAction);
                return removeAction;
            case EnduranceDragonBehaviour:
                var removal = Replace(gained);
                return SetShield(parentEffect.Model.Caster, 0) is { } loss
                    ? new BattleActionGroup(removal is null ? [loss] : [removal, loss], canSoftComplete: false)
                    : removal;
            default:
                return IsHeldOnce(gained) ? Replace(gained) : null;
        }
    }

    private BattleAction? Replace(DragonBehaviourLogic next)
    {
        var kind = next.GetType();
        var effect = ActiveEffects.Find(effect => effect.GetBehaviour(kind) is not null);
        return effect?.RemoveBehaviour(kind, skipEnd: true, FindLoss((DragonBehaviourLogic)effect.GetBehaviour(kind)!, next));
    }

    /// <summary>Who has the same for longer loses nothing.</summary>
    private static EffectLoss? FindLoss(DragonBehaviourLogic replaced, DragonBehaviourLogic next) =>
        replaced.Model.LogicType == next.Model.LogicType ? null : EffectLoss.Replaced;

    /// <summary>Whether a dragon can carry only one behaviour of the kind.</summary>
    private static bool IsHeldOnce(IBehaviourLogic behaviour) => behaviour
        is MarkDragonBehaviour
        or DamageRedirectionDragonBehaviour
        or CurseDragonBehaviour
        or DamageOvertimeDragonBehaviour
        or DrainOvertimeDragonBehaviour
        or HealOvertimeDragonBehaviour
        or SpiritOvertimeDragonBehaviour;

    /// <summary>A modifier takes the place of one of the same sign. One of the other sign goes, and takes the new one with it.</summary>
    private bool TryCreateNewStatModifierEffect(StatModifierDragonBehaviour modifier, float effectPower, out BattleAction? removeAction)
    {
        var kind = modifier.GetType();
        foreach (var effect in ActiveEffects)
        {
            if (effect.GetBehaviour(kind) is StatModifierDragonBehaviour existing)
            {
                var power = modifier is AccuracyModifierDragonBehaviour ? -Math.Abs(effectPower) : effectPower;
                var isReplaced = existing.Value * power > 0f;
                removeAction = effect.RemoveBehaviour(kind, skipEnd: true, isReplaced ? FindLoss(existing, modifier) : EffectLoss.Cancelled);
                return isReplaced;
            }
        }

        removeAction = null;
        return true;
    }

    private BattleAction? EffectRemoved(EffectLogic effect)
    {
        effect.EffectDoneFactory.Unregister(RemoveEffect);
        return effect.GetRemoveActions();
    }

    private BattleAction RemoveAllActiveEffects(ReadOnlySpan<DragonBehaviourType> excludedTypes)
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        var kept = new List<EffectLogic>();
        foreach (var effect in ActiveEffects)
        {
            if (HasAnyBehaviour(effect, excludedTypes))
            {
                kept.Add(effect);
            }
            else
            {
                group.Add(EffectRemoved(effect));
            }
        }

        ActiveEffects = kept;
        return group;
    }

    private BattleAction? RemoveEffectsWithout(List<int> knownTypes)
    {
        using var actions = ListPool.GetList<BattleAction>();
        using var effects = ActiveEffects.ToPooledList();
        foreach (var effect in effects)
        {
            var isUnknown = effect.GetBehaviours(filterLocked: false).Any(behaviour =>
                behaviour is DragonBehaviourLogic dragon && !knownTypes.Contains((int)dragon.Model.LogicType));
            actions.AddIfNotNull(isUnknown ? RemoveEffect(effect) : null);
        }

        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: false);
    }

    private static bool HasAnyBehaviour(EffectLogic effect, ReadOnlySpan<DragonBehaviourType> types)
    {
        foreach (var behaviour in effect.GetBehaviours(filterLocked: false))
        {
            if (behaviour is DragonBehaviourLogic dragon && types.Contains(dragon.Model.LogicType))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Stable, so that equal ids stay in the order of their arrival on every machine.</summary>
    private void SortActiveEffects()
    {
        for (var settled = 1; settled < ActiveEffects.Count; settled++)
        {
            for (var i = settled; i > 0 && string.CompareOrdinal(IdOf(i - 1), IdOf(i)) > 0; i--)
            {
                (ActiveEffects[i - 1], ActiveEffects[i]) = (ActiveEffects[i], ActiveEffects[i - 1]);
            }
        }

        string? IdOf(int index) => ActiveEffects[index].Model.Data.Guid;
    }

    // Spirit, and the ability that it pays for.

    /// <summary>Whether a shot that flies up the column would reach it, if nobody stood before it.</summary>
    public bool IsOver(int column) => Data.Column - 1f < column && Data.Column + Size > column;

    public bool IsAbilityAvailable() => (IsPlayer || Data.HasAbility) && (Ability.HasDragonEffects() || Ability.HasBoardEffects());

    /// <summary>Whether the rules allow a cast.</summary>
    public bool CanCastAbilityAfterAnimation() =>
        CanUseAbilityThisTurn
        && !Exhausted
        && Spirit >= SpiritMax
        && !HasEffectWithBehaviour<LockdownDragonBehaviour>()
        && IsAbilityAvailable();

    /// <summary>Also waits until the player has been shown that the ability is ready, where there is an actor to show it.</summary>
    public bool CanCastAbility() =>
        CanCastAbilityAfterAnimation() && (!IsPlayer || AbilityAnimationReady || DragonInstance is null);

    public bool SpendFullSpirit() => SpendSpirit(SpiritMax);

    public bool SpendSpirit(int amount)
    {
        if (!IsAbilityAvailable() || Spirit < amount)
        {
            return false;
        }

        Spirit -= amount;
        return true;
    }

    /// <summary>Spirit gained for each point of base spirit.</summary>
    public float GetCurrentSpiritSpeed() => Math.Max(0f, GetStatModifier<SpiritSpeedModifierDragonBehaviour>() + SpiritGenerationRate);

    public int CalculateSpiritGenerated(int baseAmount) => BattleMath.Floor(GetCurrentSpiritSpeed() * baseAmount);

    /// <summary>What an enemy gains by letting a turn pass.</summary>
    /// <param name="moves">How many more moves of the player come before it.</param>
    internal int GetSpiritOfTurn(int moves = 0) => IsAbilityAvailable() && !IsTiredAfter(moves) && !HasEffectWithBehaviour<BlockSpiritDragonBehaviour>()
        ? CalculateSpiritGenerated(Battle.Content.BattleConfig.SpiritTurnIncrement)
        : 0;

    private bool IsTiredAfter(int moves) => !IsPlayer && Battle.BattleSystem.AreDefendersTiredAfter(moves);

    /// <summary>What an enemy does next, and when.</summary>
    public EnemyTurn ForeseeTurn() => EnemyTurn.Foresee(this);

    /// <summary>Whether an enemy acts sooner than foreseen when hits charge it. It lets a turn pass once it is full.</summary>
    public bool IsHastenedByHits => Spirit < SpiritMax && ForeseeTurn().Moves > TurnsStunned + 2 && GetSpiritOfTurn() > 0;

    /// <summary>
    /// Gives spirit, or takes it with a negative amount. What a dragon gains beyond its own rate for the base amount may help its opponents.
    /// </summary>
    public BattleAction? ReceiveSpirit(ManaTrailData trailData, int amount, int baseAmount)
    {
        if (!IsAbilityAvailable() || Exhausted || (IsTiredAfter(moves: 0) && amount > 0) || HasEffectWithBehaviour<BlockSpiritDragonBehaviour>())
        {
            return null;
        }

        var before = Spirit;
        Spirit = Math.Clamp(before + amount, 0, SpiritMax);
        Battle.BattleSystem.NoteChange();
        var action = new ReceiveSpiritBattleAction(trailData, Spirit - before);
        var surplus = BattleMath.Floor(amount - SpiritGenerationRate * baseAmount);
        if (before >= SpiritMax || surplus < 1)
        {
            return action;
        }

        using var actions = ListPool.GetList<BattleAction>();
        actions.Add(action);
        actions.AddIfNotNull(Battle.BattleSystem.TryTriggerCounterSpirit(IsPlayer, surplus));
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }

    /// <summary>The ability has been cast.</summary>
    public void PostAbilityCast()
    {
        CanUseAbilityThisTurn = false;
    }
}
