/*
 * Decides which dragons an ability reaches. A main target is settled first, from a taunting enemy,
 * the player's focus or a draw, and the target type then turns it into the full list. The same
 * routine serves real casts and questions about what a cast would reach, and both draw from the
 * shared Rng, so the order and number of draws matter. The helpers work on pooled copies where
 * they remove candidates, which leaves the lists of the environment unchanged.
 */
using Kelvar.Data;
using Ombrel.Match3Engine.Utilities;

namespace Kelvar.Battle;

/// <content>Whom an ability reaches. Lists that come back are disposed by the caller.</content>
public sealed partial class BattleAbilityHandler
{
    /// <summary>The targets in order; a barrage can hit the same dragon several times.</summary>
    public ListPool.List<BattleDragonModel> ProcessTargets(
        DragonTargetType targetType,
        BattleDragonModel caster,
        BattleEnvironmentParameters parameters,
        BattleDragonModel? previousTarget = null,
        int barrageTargetCount = 0,
        List<BattleDragonModel>? lowPriorityTargets = null)
    {
        var result = ListPool.GetList<BattleDragonModel>();
        // Past this point a hostile type has at least one enemy, which the null-forgiving uses of
        // main below rely on.
        if (targetType.IsHostile() && parameters.Enemies.Count == 0)
        {
            return result;
        }

        using var taunters = GetTaunting(parameters.Enemies);
        var isTaunted = taunters.Count > 0 && targetType.IsHostile();
        // A taunt binds only hostile types. Others still go through the usual choice, although
        // they may not use its result.
        var main = isTaunted ? Rng.RandomElement(taunters) : ChooseMainTarget(caster, parameters, taunters.Count, lowPriorityTargets);
        // Types that a taunt does not narrow to one dragon go on to the switch, with the taunter
        // as main target.
        if (isTaunted && targetType.IsTauntSoleTarget())
        {
            result.Add(main!);
            return result;
        }

        switch (targetType)
        {
            case DragonTargetType.AllAllies:
                result.AddRange(parameters.Allies);
                break;
            case DragonTargetType.AllEnemies:
                result.AddRange(parameters.Enemies);
                break;
            case DragonTargetType.ExcludeSelf:
                result.AddRange(parameters.Allies);
                // When the caster is the only ally, the list ends up empty.
                result.Remove(caster);
                break;
            case DragonTargetType.PreviousEffectTarget:
                // A previous target on the caster's own side is kept despite a taunt; an enemy or
                // a missing one gives way to the taunter. Without a taunt, a missing previous
                // target adds nothing.
                var isHarmless = previousTarget is not null && previousTarget.IsPlayer == caster.IsPlayer;
                AddIfPresent(result, isTaunted && !isHarmless ? main : previousTarget);
                break;
            case DragonTargetType.Ricochet:
                result.Add(main!);
                // The second hit goes to a different enemy; with only one enemy, the main target
                // stays alone.
                AddRandomElementsFromPool(result, parameters.Enemies, 1, parameters.Enemies.IndexOf(main!));
                break;
            case DragonTargetType.Self:
                result.Add(caster);
                break;
            case DragonTargetType.SingleEnemy:
                result.Add(main!);
                break;
            case DragonTargetType.WeakestAlly:
                // The caster can be chosen here, whereas the next case leaves it out and may find
                // nobody.
                AddIfPresent(result, FindWeakestDragonAmongst(parameters.Allies, excluded: null));
                break;
            case DragonTargetType.Nurture:
            case DragonTargetType.Retaliation:
                AddIfPresent(result, FindWeakestDragonAmongst(parameters.Allies, excluded: caster));
                break;
            case DragonTargetType.Barrage:
                AddBarrage(result, main!, parameters.Enemies, barrageTargetCount, isTaunted);
                break;
        }

        return result;
    }

    /// <summary>Whom the first effect of an ability would reach now; dragons of the second list only when no other is left.</summary>
    public ListPool.List<BattleDragonModel> ProcessTargets(BattleAbility ability, List<BattleDragonModel>? previousTargets)
    {
        // Needs an ability with at least one effect; an empty list would throw here.
        var first = ability.EffectModels[0];
        return ProcessTargets(
            first.Data.DragonTarget,
            ability.Caster,
            battle.GetStandardEnvironmentParameters(ability.Caster.IsPlayer),
            null,
            first.Data.BarrageTargetCount,
            previousTargets);
    }

    /// <summary>Whether a cast would find targets. This draws like the cast itself.</summary>
    public bool AbilityHasValidTargets(BattleAbility ability, BattleEnvironmentParameters parameters)
    {
        if (!ability.HasDragonEffects())
        {
            // For an ability without dragon effects, having board effects is enough; no cells are
            // looked for.
            return ability.HasBoardEffects();
        }

        // An ability of several hits has its targets judged by its first pool instead of by its
        // first effect.
        if (MultipleHitDragonMetaBehaviour.FirstPool(ability) is { } firstPool)
        {
            return MultipleHitDragonMetaBehaviour.HasValidTargets(firstPool, battle, ability.Caster.IsPlayer);
        }

        using var targets = ProcessTargets(ability, null);
        return targets.Count > 0;
    }

    /// <summary>The standing dragon with the smallest share of its health left; of equals the first.</summary>
    public static BattleDragonModel? FindWeakestDragonAmongst(List<BattleDragonModel> dragons, BattleDragonModel? excluded)
    {
        BattleDragonModel? weakest = null;
        foreach (var dragon in dragons)
        {
            // The strict comparison keeps the earlier dragon on a tie: ratios 0.5, 0.3 and 0.3
            // give the second. Null comes back when nobody qualifies.
            if (dragon != excluded && !dragon.Exhausted && (weakest is null || dragon.StaminaFillRatio < weakest.StaminaFillRatio))
            {
                weakest = dragon;
            }
        }

        return weakest;
    }

    /// <summary>The dragons that carry a taunt.</summary>
    internal static ListPool.List<BattleDragonModel> GetTaunting(List<BattleDragonModel> dragons)
    {
        var taunting = ListPool.GetList<BattleDragonModel>();
        foreach (var dragon in dragons)
        {
            if (dragon.HasEffectWithBehaviour<TauntDragonBehaviour>())
            {
                taunting.Add(dragon);
            }
        }

        return taunting;
    }

    /// <summary>The focused enemy, otherwise one drawn: also for targets that need none, because the draw is part of every choice.</summary>
    private BattleDragonModel? ChooseMainTarget(
        BattleDragonModel caster, BattleEnvironmentParameters parameters, int taunterCount, List<BattleDragonModel>? lowPriorityTargets)
    {
        // The focus counts only for a player's dragon, with no taunting enemy and no dragons to
        // put last.
        var hasFocus = caster.IsPlayer && taunterCount == 0 && lowPriorityTargets is not { Count: > 0 };
        if (hasFocus && parameters.FocusedDragon is { Exhausted: false } focused)
        {
            return focused;
        }

        if (parameters.Enemies.Count == 0)
        {
            return null;
        }

        using var candidates = parameters.Enemies.ToPooledList();
        // Removes them only while fewer are listed than there are enemies: with 3 enemies and 2
        // listed, one candidate is left, but with 3 listed all stay, so that the draw has someone
        // to pick.
        if (lowPriorityTargets is not null && lowPriorityTargets.Count < parameters.Enemies.Count)
        {
            candidates.RemoveAll(lowPriorityTargets.Contains);
        }

        return Rng.RandomElement(candidates);
    }

    /// <summary>Further hits on drawn enemies, never two in a row on the same one unless there is no other.</summary>
    private void AddBarrage(
        List<BattleDragonModel> result, BattleDragonModel main, List<BattleDragonModel> enemies, int count, bool isTaunted)
    {
        result.Add(main);
        // The main target is hit even when count is 0 or 1, so the list is never empty.
        while (result.Count < count)
        {
            // Without this branch a lone enemy would loop forever, since each draw would repeat
            // the last hit. Under a taunt, each hit goes to the taunter.
            if (isTaunted || enemies.Count == 1)
            {
                result.Add(main);
                continue;
            }

            var next = Rng.RandomElement(enemies);
            // A repeat is thrown away and drawn again, which uses up a further draw. With enemies
            // A and B, main A and count 4, the result is A, B, A, B.
            if (next != result[^1])
            {
                result.Add(next);
            }
        }
    }

    /// <summary>
    /// Draws without putting back, so nobody is added twice, and stops early when the pool runs
    /// out. A negative excludedIndex, as IndexOf gives for a dragon not in the pool, excludes
    /// nobody.
    /// </summary>
    private void AddRandomElementsFromPool(
        List<BattleDragonModel> targets, List<BattleDragonModel> pool, int nbDragonsToAdd, int excludedIndex)
    {
        using var candidates = pool.ToPooledList();
        if (excludedIndex >= 0)
        {
            candidates.RemoveAt(excludedIndex);
        }

        for (var i = 0; i < nbDragonsToAdd && candidates.Count > 0; i++)
        {
            var chosen = Rng.Next(candidates.Count);
            targets.Add(candidates[chosen]);
            candidates.RemoveAt(chosen);
        }
    }

    /// <summary>
    /// Turns a search without a result into no target instead of a null entry in the list.
    /// </summary>
    private static void AddIfPresent(List<BattleDragonModel> targets, BattleDragonModel? dragon)
    {
        if (dragon is not null)
        {
            targets.Add(dragon);
        }
    }
}
