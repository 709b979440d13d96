using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Spirit, and the ability that it pays for.</content>
public sealed partial class BattleDragonModel
{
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

    /// <summary>
    /// Gives spirit, or takes it with a negative amount. What a dragon gains beyond its own rate for the base amount may help its opponents.
    /// </summary>
    public BattleAction? ReceiveSpirit(ManaTrailData trailData, int amount, int baseAmount)
    {
        if (!IsAbilityAvailable() || Exhausted || HasEffectWithBehaviour<BlockSpiritDragonBehaviour>())
        {
            return null;
        }

        var before = Spirit;
        Spirit = Math.Clamp(before + amount, 0, SpiritMax);
        var status = Spirit < SpiritMax == before < SpiritMax ? ReceiveSpiritBattleAction.SpiritStatus.Normal
            : Spirit < SpiritMax ? ReceiveSpiritBattleAction.SpiritStatus.Unmaxed
            : ReceiveSpiritBattleAction.SpiritStatus.Maxed;
        var action = new ReceiveSpiritBattleAction(trailData, Spirit - before, status);
        var surplus = BattleMath.Floor(amount - SpiritGenerationRate * baseAmount);
        if (before >= SpiritMax || surplus < 1)
        {
            return action;
        }

        using var actions = ListPool.GetList<BattleAction>();
        actions.Add(action);
        actions.AddStep(Battle.BattleSystem.TryTriggerCounterSpirit(IsPlayer, surplus));
        return BattleAction.ConsolidateToGroup(actions, canSoftComplete: true);
    }

    /// <summary>The ability has been cast.</summary>
    public void PostAbilityCast()
    {
        if (IsPlayer)
        {
            Battle.EventBus.PlayerColorAbilityActivated.Invoke(ElementColor);
        }

        EventBus.AbilityActivated.Invoke();
        CanUseAbilityThisTurn = false;
    }
}
