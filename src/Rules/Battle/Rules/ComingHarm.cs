using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>
/// What the next turn of the enemies takes from a dragon of the player, as far as that can be told without the dice. What they throw
/// back depends on his next move, and comes on top.
/// </summary>
/// <param name="Sure">What fires, kegs and strikes that nobody else can catch take at least.</param>
/// <param name="Likely">With the hardest of the strikes that may go to others as well.</param>
/// <param name="Worst">With all of them, and as critical blows where they can be.</param>
public readonly record struct ComingHarm(int Sure, int Likely, int Worst)
{
    internal static ComingHarm Foresee(BattleDragonModel dragon)
    {
        var rules = dragon.Battle.BattleSystem;
        if (dragon.Exhausted || dragon.Battle.InstanceData.IsOver)
        {
            return default;
        }

        // Whoever shields others bears a share of all that strikes them.
        List<(BattleDragonModel Dragon, float Share)> victims =
        [
            (dragon, 1),
            .. from ally in rules.ActivePlayerDragons
               let shelter = ally.GetBehaviour<NurtureDragonBehaviour>()
               where shelter?.OriginalCaster == dragon
               select (ally, shelter.PercentRedirect),
        ];

        var (sure, hardest) = (victims.Sum(static victim => victim.Share * GetLossByFireAndKegs(victim.Dragon)), 0f);
        var worst = sure;
        using var taunting = rules.PlayerDragonsWithTaunt;
        foreach (var enemy in rules.ActiveEnemyDragons)
        {
            if (enemy.ForeseeTurn() is { Moves: 1, IsAtDecoy: false } turn)
            {
                Add(victim => turn.IsAbility ? GetHarmOfAbility(enemy, victim, taunting) : Hit(enemy, victim, taunting));
                foreach (var friend in turn.IsAbility && CallsFriends(enemy) ? rules.ActiveEnemyDragons.Where(friend => friend != enemy) : [])
                {
                    // They don't mind who draws attacks.
                    Add(victim => Hit(friend, victim, taunting: []));
                }
            }

            // He answers one of those whose gems hit him.
            if (enemy.HasEffectWithBehaviour<CounterAttackDragonBehaviour>())
            {
                Add(victim => new Strike(Sure: 0, enemy.GetUsualHit(victim, DamageOrigin.CounterAttack), GetLuck(enemy, victim)));
            }
        }

        var share = (1 - (dragon.GetBehaviour<NurtureDragonBehaviour>()?.PercentRedirect ?? 0)) / BattleDragonModel.UsualRoll;
        return new ComingHarm((int)(sure * share * BattleDragonModel.LeastRoll), Round(sure + hardest), Round(worst));

        // What may go to any of them goes to one.
        void Add(Func<BattleDragonModel, Strike> strike)
        {
            var hardestWithLuck = 0f;
            foreach (var (victim, part) in victims)
            {
                var (caught, perhaps, luck) = strike(victim);
                (sure, worst) = (sure + (part * caught), worst + (part * caught * luck));
                (hardest, hardestWithLuck) = (Math.Max(hardest, part * perhaps), Math.Max(hardestWithLuck, part * perhaps * luck));
            }

            worst += hardestWithLuck;
        }

        int Round(float harm) => (int)MathF.Ceiling(harm * share);
    }

    private static bool CallsFriends(BattleDragonModel enemy) =>
        enemy.Ability.EffectModels.Any(static effect => effect.BehaviourModels.Exists(static behaviour => behaviour is DragonBehaviourModel { LogicType: DragonBehaviourType.AllForOne }));

    private static float GetLuck(BattleDragonModel enemy, BattleDragonModel dragon) => enemy.IsStrongAgainstDragon(dragon) ? BattleSystem.CriticalFactor : 1;

    private static Strike Hit(BattleDragonModel enemy, BattleDragonModel dragon, List<BattleDragonModel> taunting)
    {
        var (sure, perhaps) = Aim(enemy.GetUsualHit(dragon), dragon, taunting);
        return new Strike(sure, perhaps, GetLuck(enemy, dragon));
    }

    /// <summary>What one enemy may strike: the dragons that draw all attacks to themselves, or else anybody.</summary>
    private static (float Sure, float Perhaps) Aim(float damage, BattleDragonModel dragon, List<BattleDragonModel> taunting)
    {
        var targets = taunting.Count > 0 ? taunting : dragon.Battle.BattleSystem.ActivePlayerDragons;
        return !targets.Contains(dragon) ? default : targets.Count == 1 ? (damage, 0) : (0, damage);
    }

    private static Strike GetHarmOfAbility(BattleDragonModel enemy, BattleDragonModel dragon, List<BattleDragonModel> taunting)
    {
        var (sure, perhaps) = (0f, 0f);
        foreach (var effect in enemy.Ability.EffectModels.Where(static effect => effect.Data is { TargetType: AbilityContextType.Dragon, Duration: 0 }))
        {
            var damage = GetDamage(effect, enemy, dragon);
            var (caught, possible) = effect.Data.DragonTarget switch
            {
                DragonTargetType.AllEnemies when taunting.Count == 0 => (damage, 0),
                DragonTargetType.Barrage => AimBarrage(damage, effect.Data.BarrageTargetCount, dragon, taunting),
                DragonTargetType.Self => AimInTurn([.. effect.BehaviourModels.OfType<DragonMultiAbilityBehaviourModel>().SelectMany(static hits => hits.AbilityPools).Select(GetHardest)], dragon, taunting),
                _ => Aim(damage, dragon, taunting),
            };
            (sure, perhaps) = (sure + caught, perhaps + possible);
        }

        return new Strike(sure, perhaps, Luck: 1);

        float GetHardest(IReadOnlyList<BattleAbility> pool) => pool.Max(ability => ability.EffectModels.Sum(effect => GetDamage(effect, enemy, dragon)));
    }

    private static float GetDamage(EffectModel effect, BattleDragonModel enemy, BattleDragonModel dragon)
    {
        var (power, broken) = (0f, 0f);
        foreach (var behaviour in effect.BehaviourModels.OfType<DragonBehaviourModel>())
        {
            if (behaviour.LogicType.DoesDamage() && behaviour.BehaviourData.TriggerTurn != TurnRestriction.Player)
            {
                power += effect.GetPowerOf(behaviour);
                broken += behaviour.LogicType == DragonBehaviourType.ShieldBuster ? effect.GetEffectMultiplier() * dragon.Shield : 0;
            }
        }

        return (power * enemy.GetUsualAbilityDamage(dragon)) + broken;
    }

    /// <summary>Nobody is hit again before everybody has been.</summary>
    private static (float Sure, float Perhaps) AimInTurn(List<float> hits, BattleDragonModel dragon, List<BattleDragonModel> taunting)
    {
        var targets = taunting.Count > 0 ? taunting.Count : dragon.Battle.BattleSystem.ActivePlayerDragons.Count;
        return Aim(hits.OrderDescending().Take((hits.Count + targets - 1) / targets).Sum(), dragon, taunting);
    }

    /// <summary>Where there are several targets, none is hit twice in a row.</summary>
    private static (float Sure, float Perhaps) AimBarrage(float damage, int hits, BattleDragonModel dragon, List<BattleDragonModel> taunting)
    {
        var (sure, perhaps) = Aim(damage, dragon, taunting);
        return (sure * hits, perhaps * ((hits + 1) / 2));
    }

    private static float GetLossByFireAndKegs(BattleDragonModel dragon)
    {
        var loss = dragon.ActiveEffects.Sum(effect =>
            !effect.Model.Expired && effect.GetBehaviour<ILastingHarm>() is { } harm && !IsAboutToBeReplaced(harm, dragon) ? harm.GetUsualDamage(dragon) : 0);
        using var onBoard = dragon.Battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        foreach (var effect in onBoard.Where(static effect => effect.Model is { Expired: false, NbTicksRemaining: 1, Caster.IsPlayer: false }))
        {
            loss += effect.GetBehaviour<DamageDragonBehaviour>()?.GetUsualDamage(dragon) ?? 0;
        }

        return loss;
    }

    /// <summary>Whoever sets the whole team on fire puts out what burns already, and the new fire takes nothing yet.</summary>
    private static bool IsAboutToBeReplaced(ILastingHarm harm, BattleDragonModel dragon)
    {
        using var taunting = dragon.Battle.BattleSystem.PlayerDragonsWithTaunt;
        return taunting.Count == 0 && harm.BaseModel is DragonBehaviourModel { LogicType: var type } && dragon.Battle.BattleSystem.ActiveEnemyDragons.Exists(enemy =>
            enemy.ForeseeTurn() is { Moves: 1, IsAbility: true }
            && enemy.Ability.EffectModels.Any(effect => effect.Data.DragonTarget == DragonTargetType.AllEnemies
                && effect.BehaviourModels.Exists(behaviour => behaviour is DragonBehaviourModel { LogicType: var other } && other == type)));
    }

    /// <param name="Luck">What a critical hit multiplies it by, where it can be one.</param>
    private readonly record struct Strike(float Sure, float Perhaps, float Luck);
}
