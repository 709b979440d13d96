using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>
/// What the next turn of the enemies takes from a dragon of the player, as far as that can be told without the dice: all that nobody else can
/// catch, and the hardest of the strikes that may go to others as well.
/// </summary>
internal static class ComingHarm
{
    public static float Foresee(BattleDragonModel dragon)
    {
        var rules = dragon.Battle.BattleSystem;
        var (sure, perhaps) = (GetLossByFireAndKegs(dragon), 0f);
        if (!rules.IsDecoyOut())
        {
            using var taunting = rules.PlayerDragonsWithTaunt;
            foreach (var enemy in rules.ActiveEnemyDragons)
            {
                if (enemy.ForeseeTurn() is { Moves: 1 } turn)
                {
                    var (caught, possible) = turn.IsAbility ? GetHarmOfAbility(enemy, dragon, taunting) : Aim(enemy.GetUsualHit(dragon), dragon, taunting);
                    (sure, perhaps) = (sure + caught, Math.Max(perhaps, possible));
                }
            }
        }

        var spared = dragon.GetBehaviour<NurtureDragonBehaviour>()?.PercentRedirect ?? 0;
        return (sure + perhaps) * (1 - spared);
    }

    /// <summary>What one enemy may strike: the dragons that draw all attacks to themselves, or else anybody.</summary>
    private static (float Sure, float Perhaps) Aim(float damage, BattleDragonModel dragon, List<BattleDragonModel> taunting)
    {
        var targets = taunting.Count > 0 ? taunting : dragon.Battle.BattleSystem.ActivePlayerDragons;
        return !targets.Contains(dragon) ? default : targets.Count == 1 ? (damage, 0) : (0, damage);
    }

    private static (float Sure, float Perhaps) GetHarmOfAbility(BattleDragonModel enemy, BattleDragonModel dragon, List<BattleDragonModel> taunting)
    {
        var (sure, perhaps) = (0f, 0f);
        foreach (var effect in enemy.Ability.EffectModels.Where(static effect => effect.Data is { TargetType: AbilityContextType.Dragon, Duration: 0 }))
        {
            var power = effect.BehaviourModels.OfType<DragonBehaviourModel>()
                .Where(static behaviour => behaviour.LogicType.DoesDamage() && behaviour.BehaviourData.TriggerTurn != TurnRestriction.Player).Sum(effect.GetPowerOf);
            var damage = power * enemy.GetUsualAbilityDamage(dragon);
            var (caught, possible) = effect.Data.DragonTarget switch
            {
                DragonTargetType.AllEnemies when taunting.Count == 0 => (damage, 0),
                DragonTargetType.Barrage => AimBarrage(damage, effect.Data.BarrageTargetCount, dragon, taunting),
                _ => Aim(damage, dragon, taunting),
            };
            (sure, perhaps) = (sure + caught, perhaps + possible);
        }

        return (sure, perhaps);
    }

    /// <summary>Where there are several targets, none is hit twice in a row.</summary>
    private static (float Sure, float Perhaps) AimBarrage(float damage, int hits, BattleDragonModel dragon, List<BattleDragonModel> taunting)
    {
        var (sure, perhaps) = Aim(damage, dragon, taunting);
        return (sure * hits, perhaps * ((hits + 1) / 2));
    }

    private static float GetLossByFireAndKegs(BattleDragonModel dragon)
    {
        var loss = dragon.ActiveEffects.Sum(effect => effect.Model.Expired ? 0 : effect.GetBehaviour<ILastingHarm>()?.GetUsualDamage(dragon) ?? 0);
        using var onBoard = dragon.Battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        foreach (var effect in onBoard.Where(static effect => effect.Model is { Expired: false, NbTicksRemaining: 1, Caster.IsPlayer: false }))
        {
            loss += effect.GetBehaviour<DamageDragonBehaviour>()?.GetUsualDamage(dragon) ?? 0;
        }

        return loss;
    }
}
