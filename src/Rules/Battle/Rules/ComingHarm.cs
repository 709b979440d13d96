/*
 * Estimates how much one player dragon takes when the enemies act after the player's next move, as
 * a floor, a middling figure and a rarely exceeded one. Foresee gives HarmOdds the share this
 * dragon bears of blows to each teammate, then adds lasting harm, the attacks or abilities that
 * are due, and answering blows. AddHit and AddAbility turn a strike into cases per target, with
 * GetDamage supplying the amounts for abilities. The three figures are read only at the end,
 * because each added strike reshapes the distribution.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <summary>
/// What the next turn of the enemies takes from a dragon of the player, as far as that can be told without the dice. What they throw
/// back depends on his next move, and comes on top.
/// </summary>
/// <param name="Sure">It takes at least that.</param>
/// <param name="Likely">It takes that much more often than not.</param>
/// <param name="Possible">It takes more than that in fewer than one of eight cases.</param>
public readonly record struct ComingHarm(int Sure, int Likely, int Possible)
{
    internal static ComingHarm Foresee(BattleDragonModel dragon)
    {
        var rules = dragon.Battle.BattleSystem;
        if (dragon.Exhausted || dragon.Battle.InstanceData.IsOver)
        {
            return default;
        }

        var team = rules.ActivePlayerDragons;
        // Dividing by UsualRoll scales every loss that HarmOdds counts; the sure part is later
        // multiplied by LeastRoll to reach the lowest roll. Every target passed on must be a key
        // here, because HarmOdds looks up its share.
        var burden = team.ToDictionary(static victim => victim, victim => GetBurden(dragon, victim) / BattleDragonModel.UsualRoll);
        var odds = new HarmOdds(burden);
        odds.AddToAll(GetLossByFireAndKegs);
        using var taunting = rules.PlayerDragonsWithTaunt;
        // This may be the very list that the using releases, so it must not be kept beyond this
        // method.
        var targets = taunting.Count > 0 ? taunting : team;
        foreach (var enemy in rules.ActiveEnemyDragons)
        {
            // An enemy caught by a decoy adds neither its own strike nor those of friends it would
            // call.
            if (enemy.ForeseeTurn() is { Moves: 1, IsAtDecoy: false } turn)
            {
                if (turn.IsAbility)
                {
                    AddAbility(odds, enemy, targets, isTaunted: taunting.Count > 0);
                }
                else
                {
                    AddHit(odds, enemy, targets);
                }

                // They don't mind who draws attacks.
                foreach (var friend in turn.IsAbility && CallsFriends(enemy) ? rules.ActiveEnemyDragons.Where(friend => friend != enemy) : [])
                {
                    // This comes on top of the friend's own turn, however long its countdown still
                    // is.
                    AddHit(odds, friend, team);
                }
            }

            // He answers one of those whose gems hit him.
            if (enemy.HasEffectWithBehaviour<CounterAttackDragonBehaviour>())
            {
                // Counted whatever the enemy's countdown, but never towards the sure loss, even
                // with a single target.
                AddHit(odds, enemy, team, DamageOrigin.CounterAttack);
            }
        }

        return new ComingHarm((int)(odds.Sure * BattleDragonModel.LeastRoll), odds.Likely, odds.Possible);
    }

    /// <summary>The share that a dragon bears of what strikes another one, or itself. Whoever shields others bears a part of theirs.</summary>
    private static float GetBurden(BattleDragonModel dragon, BattleDragonModel victim)
    {
        // PercentRedirect works as a fraction. A dragon that shelters a friend at 0.3 and is
        // itself sheltered at 0.5 bears 0.5 of blows to itself and 0.3 * 0.5 = 0.15 of those to
        // the friend.
        var part = victim == dragon ? 1 : victim.GetBehaviour<NurtureDragonBehaviour>() is { } shelter && shelter.OriginalCaster == dragon ? shelter.PercentRedirect : 0;
        return part * (1 - (dragon.GetBehaviour<NurtureDragonBehaviour>()?.PercentRedirect ?? 0));
    }

    private static bool CallsFriends(BattleDragonModel enemy) =>
        enemy.Ability.EffectModels.Any(static effect => effect.BehaviourModels.Exists(static behaviour => behaviour is DragonBehaviourModel { LogicType: DragonBehaviourType.AllForOne }));

    /// <summary>
    /// With three targets and a critical chance of a quarter, each target gets a plain case of 0.75
    /// / 3 = 0.25 and a critical one of 0.25 / 3.
    /// </summary>
    private static void AddHit(HarmOdds odds, BattleDragonModel enemy, List<BattleDragonModel> targets, DamageOrigin origin = DamageOrigin.Basic) =>
        odds.AddHit(targets, target => enemy.GetUsualHit(target, origin), target => enemy.IsStrongAgainstDragon(target) ? enemy.GetCriticalChance() / 100 : 0, mayStayAway: origin == DamageOrigin.CounterAttack);

    private static void AddAbility(HarmOdds odds, BattleDragonModel enemy, List<BattleDragonModel> targets, bool isTaunted)
    {
        var aimed = new List<EffectModel>();
        foreach (var effect in enemy.Ability.EffectModels.Where(static effect => effect.Data is { TargetType: AbilityContextType.Dragon, Duration: 0 }))
        {
            switch (effect.Data.DragonTarget)
            {
                // Under a taunt this guard fails and the effect lands in the default case,
                // striking one taunting dragon along with the aimed effects. Ricochet does the
                // same.
                case DragonTargetType.AllEnemies when !isTaunted:
                    odds.AddToAll(target => GetDamage(effect, enemy, target));
                    break;
                case DragonTargetType.Barrage when isTaunted:
                    // All shots land on one taunting dragon: four of 10 count as a single strike
                    // of 40.
                    odds.AddHit(targets, target => effect.Data.BarrageTargetCount * GetDamage(effect, enemy, target));
                    break;
                case DragonTargetType.Barrage:
                    odds.AddHits(targets, Enumerable.Repeat<Func<BattleDragonModel, float>>(target => GetDamage(effect, enemy, target), effect.Data.BarrageTargetCount), sparesAllBefore: false);
                    break;
                case DragonTargetType.Ricochet when !isTaunted:
                    // Two different dragons at most, so each of three is hit with a chance of 1/3
                    // + 2/3 * 1/2 = 2/3.
                    odds.AddHits(targets, Enumerable.Repeat<Func<BattleDragonModel, float>>(target => GetDamage(effect, enemy, target), Math.Min(targets.Count, 2)), sparesAllBefore: true);
                    break;
                case DragonTargetType.Self:
                    var pools = effect.BehaviourModels.OfType<DragonMultiAbilityBehaviourModel>().SelectMany(static hits => hits.AbilityPools);
                    // Each pool is one hit, reckoned by its hardest ability for that target;
                    // without pools nothing is added.
                    odds.AddHits(targets, pools.Select<IReadOnlyList<BattleAbility>, Func<BattleDragonModel, float>>(pool => target => GetHardest(pool, target)), sparesAllBefore: true);
                    break;
                default:
                    aimed.Add(effect);
                    break;
            }
        }

        // They follow each other to the same dragon.
        odds.AddHit(targets, target => aimed.Sum(effect => GetDamage(effect, enemy, target)));

        // Max throws on an empty pool, so each needs at least one ability.
        float GetHardest(IReadOnlyList<BattleAbility> pool, BattleDragonModel target) => pool.Max(ability => ability.EffectModels.Sum(effect => GetDamage(effect, enemy, target)));
    }

    private static float GetDamage(EffectModel effect, BattleDragonModel enemy, BattleDragonModel dragon)
    {
        var (power, broken) = (0f, 0f);
        foreach (var behaviour in effect.BehaviourModels.OfType<DragonBehaviourModel>())
        {
            if (behaviour.LogicType.DoesDamage() && behaviour.BehaviourData.TriggerTurn != TurnRestriction.Player)
            {
                power += effect.GetPowerOf(behaviour);
                // Broken shield stays outside the power product: power 2 at usual damage 40, plus
                // multiplier 0.5 on a shield of 30, gives 80 + 15 = 95.
                broken += behaviour.LogicType == DragonBehaviourType.ShieldBuster ? effect.GetEffectMultiplier() * dragon.Shield : 0;
            }
        }

        return (power * enemy.GetUsualAbilityDamage(dragon)) + broken;
    }

    private static float GetLossByFireAndKegs(BattleDragonModel dragon)
    {
        var loss = dragon.ActiveEffects.Sum(effect =>
            !effect.Model.Expired && effect.GetBehaviour<ILastingHarm>() is { } harm && !IsAboutToBeReplaced(harm, dragon) ? harm.GetUsualDamage(dragon) : 0);
        using var onBoard = dragon.Battle.AbilityHandler.GetAllActiveEffects(AbilityContextType.Board);
        // Only enemy effects on their last tick go off in time to count.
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
        // A taunt rules this out, just as AddAbility then no longer lets such an effect strike
        // everybody.
        return taunting.Count == 0 && harm.BaseModel is DragonBehaviourModel { LogicType: var type } && dragon.Battle.BattleSystem.ActiveEnemyDragons.Exists(enemy =>
            enemy.ForeseeTurn() is { Moves: 1, IsAbility: true }
            && enemy.Ability.EffectModels.Any(effect => effect.Data.DragonTarget == DragonTargetType.AllEnemies
                && effect.BehaviourModels.Exists(behaviour => behaviour is DragonBehaviourModel { LogicType: var other } && other == type)));
    }
}
