using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Battle;

/// <summary>
/// The state of one dragon in a battle, and the only way to change it. Each change that can be seen comes back as a step.
/// </summary>
public sealed partial class BattleDragonModel
{
    private readonly float _damageCoef;
    private int _spirit;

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
        SpiritGenerationRate = initData.BossAdjustment is { } adjustment
            ? BattleMath.KeepThreeDecimals(adjustment.SpiritGenerationIncrease / 100f + 1f)
            : 1f;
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

    public int AttackFrequency { get; }

    /// <summary>Health. At 0 or less the dragon is exhausted.</summary>
    public int Stamina { get; private set; }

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

    public void SetBattleDragon(IBattleDragon actor) => DragonInstance = actor;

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
        return Shield < 1 ? null : new ReceiveShieldBattleAction(this, value - before);
    }

    public BattleAction? ReceiveHeal(BattleDragonModel? caster, int value)
    {
        if (Exhausted || HasEffectWithBehaviour<PreventHealingDragonBehaviour>())
        {
            return null;
        }

        Stamina = Math.Min(Stamina + value, StaminaMax);
        Battle.Logs?.LogHeal.Invoke(caster, this, value, Battle.BattleSystem.CurrentWave);
        EventBus.Healed.Invoke(caster, value);
        return new ReceiveHealBattleAction(this, value);
    }

    public BattleAction? Revive(BattleDragonModel? caster, float healthRestoreRatio)
    {
        if (!Exhausted)
        {
            return null;
        }

        Stamina = BattleMath.Floor(Math.Clamp(healthRestoreRatio, 0.01f, 1f) * StaminaMax);
        EventBus.Revived.Invoke(this);
        Battle.Logs?.LogRevive.Invoke(caster, this, Battle.BattleSystem.CurrentWave);
        return new ReviveDragonBattleAction(this, Stamina);
    }

    /// <summary>Empties the spirit and ends every effect but those of the excluded types.</summary>
    public BattleAction Reinitialize(params ReadOnlySpan<DragonBehaviourType> excludedTypes)
    {
        var group = new BattleActionGroup(canSoftComplete: false);
        group.Add(new ReceiveSpiritBattleAction(new ManaTrailData(this), -Spirit, ReceiveSpiritBattleAction.SpiritStatus.Unmaxed));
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
        var action = state.BuffsList is { } buffs ? RemoveEffectsWithout(buffs) : null;
        if (DragonInstance is { } actor)
        {
            actor.OnCountdownChanged(CurrentAttackCountdown);
            actor.EventBus.StateForced.Invoke();
            (Spirit < SpiritMax ? actor.EventBus.SpiritUnmaxed : actor.EventBus.SpiritMaxed).Invoke();
        }

        return action;
    }
}
