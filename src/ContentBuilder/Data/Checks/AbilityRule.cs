/*
 * Looks for abilities whose data contradicts itself, the dragons that have them, or the habits of
 * similar abilities. The public Check first goes through the effects, the behaviours and the
 * pools, and then joins the results of the Find methods, each of which searches the whole content
 * for one kind of mistake. Several of these take abilities by way of the dragons, once per
 * ability, because the role, the range and the tags are stored with the dragon. Results are
 * yielded one by one, so the work is done while the caller enumerates them.
 */
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Abilities do what they say: steps are told apart, multipliers grow by curves that exist, and tiles are not frozen by mistake.</summary>
public sealed class AbilityRule : Rule
{
    /// <summary>
    /// A curve needs at least this many values to serve for growth. Longer ones pass.
    /// </summary>
    private const int Ranks = 10;

    /// <summary>Of abilities with one effect, to miss a tag in another.</summary>
    private const int FewestAlike = 4;

    /// <summary>As the middle one of the blows of all great dragons.</summary>
    private const int MostTimesAsFierce = 4;

    /// <summary>As the texts say it that are called after them.</summary>
    private static readonly Dictionary<string, int> GemsOfTags = new() { ["very fast"] = 3, ["fast"] = 4, ["average"] = 5, ["slow"] = 6, ["very slow"] = 7 };

    /// <summary>
    /// For these FindUntrueRanges can tell from the target how many are struck. If an ability has
    /// any other kind of strike, such as Multihit, its range is not judged. Among plain strikes,
    /// one target other than SingleEnemy or PreviousEffectTarget is enough to call for "multi".
    /// </summary>
    private static readonly DragonBehaviourType[] Plain = [DragonBehaviourType.Damage, DragonBehaviourType.DamageOverTime, DragonBehaviourType.Drain, DragonBehaviourType.DrainOverTime];

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        foreach (var (entry, ability) in All<AbilityData>(content.Abilities))
        {
            var effects = ability.Effects ?? [];
            // Fewer distinct ids than effects means that at least one id is used twice.
            if (effects.DistinctBy(effect => effect.StepId).Count() < effects.Count)
            {
                yield return (entry, "Two effects have the same stepId. Give each its own.");
            }

            // The pattern asks for at least one effect after the first. An ability that has this
            // effect alone passes, since there is nothing else for it to block.
            if (effects is [{ TargetType: AbilityContextType.Dragon, DragonTarget: DragonTargetType.ExcludeSelf }, .. { Count: > 0 }])
            {
                yield return (entry, "Its first effect finds nobody when its dragon stands alone, and then none of the others can be used. Begin with one of those.");
            }

            foreach (var reason in effects.SelectMany(effect => Check(effect, content)))
            {
                yield return (entry, reason);
            }
        }

        foreach (var (entry, step) in All<AbilityBehaviourData>(content.Abilities))
        {
            // The behaviour is looked up in the same entry by the guid of the step. If none is
            // found, the pattern doesn't match and nothing is reported here.
            if (step.ApplicationTrigger is TriggerType.NewTurnTick or TriggerType.CastAndTick
                && entry.GetComponent<DragonBehaviourData>(step.BehaviourGuid) is { Target: not DragonTargetType.EffectTarget })
            {
                yield return (entry, "A behaviour that acts every turn must target EffectTarget, or it reaches everybody once more each time.");
            }
        }

        foreach (var (entry, pool) in All<AbilityPoolData>(content.Abilities).Where(pool => !pool.Component.IsValid(null)))
        {
            yield return (entry, $"The pool must begin with {AbilityPoolData.ABILITY_POOL_PREFIX} and hold only abilities that exist.");
        }

        // FindUntrueSpirits rounds gems up: a MaxSpirit of 45 at 10 a gem takes 5, which is
        // "average", and that is also assumed without a tag. A tag missing from GemsOfTags counts
        // as 0 gems and so fits no dragon that needs any. FindUntagged looks for a single
        // exception: if four abilities share a deed and three of them a tag, the fourth is
        // reported, but if two lack the tag, nobody is.
        foreach (var mistake in FindUntrueSpirits(content).Concat(FindUntrueRoles(content)).Concat(FindUntrueRanges(content)).Concat(FindUntagged(content)).Concat(FindStrangeTags(content)).Concat(FindUncast(content)).Concat(FindFierceAlphas(content)))
        {
            yield return mistake;
        }
    }

    /// <summary>The player reads how many gems charge the dragon, and counts on it.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindUntrueSpirits(GameContent content) => content.Options.BattleConfig is not { } config ? [] :
        from dragon in All<DragonData>(content.Dragons)
        where dragon.Component.Species.CanBeTrained()
        let tag = dragon.Component.GetAbility()?.SpiritTag ?? "average"
        let gems = (int)Math.Ceiling(dragon.Component.MaxSpirit / (double)config.SpiritGemIncrement)
        where GemsOfTags.GetValueOrDefault(tag) != gems
        select ((Entity?)dragon.Entry, $"Its ability says that its spirit is {tag}, but {gems} gems charge it. The tags stand for: {string.Join(", ", GemsOfTags.Select(static each => $"{each.Key} {each.Value}"))}.");

    /// <summary>The icon on the card would call a healer who heals nobody.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindUntrueRoles(GameContent content) =>
        from dragon in All<DragonData>(content.Dragons)
        let deeds = (dragon.Component.GetAbility()?.Effects ?? []).Select(effect => content.Abilities.GetDragonAbilityFromEffectInfo(effect)?.Type).OfType<DragonBehaviourType>().ToList()
        let isUntrue = dragon.Component.SpecialtyId switch
        {
            "specialty_healer" => !deeds.Exists(static deed => deed.IsHeal()),
            "specialty_damager" => !deeds.Exists(static deed => deed == DragonBehaviourType.Multihit || deed.IsPowerMultiplierRelevant()),
            _ => false,
        }
        where deeds.Count > 0 && isUntrue
        select ((Entity?)dragon.Entry, $"Its ability calls it a {dragon.Component.SpecialtyId}, but does nothing of the kind: {string.Join(", ", deeds)}. Check the ability's role. What a new effect does is said in EnumExtensions.");

    /// <summary>"damager multi" strikes several, "damager single" one. What strikes by some rule of its own may do either.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindUntrueRanges(GameContent content) =>
        from dragon in content.Dragons.GetTable<DragonData>().DistinctBy(static dragon => dragon.Ability)
        where dragon.SpecialtyId == "specialty_damager"
        let strikes = (
            from effect in dragon.GetAbility()?.Effects ?? []
            let type = content.Abilities.GetDragonAbilityFromEffectInfo(effect)?.Type
            where type?.IsPowerMultiplierRelevant() == true || type == DragonBehaviourType.Multihit
            select (Type: type!.Value, effect.DragonTarget)).ToList()
        where strikes.Count > 0 && strikes.TrueForAll(static strike => Plain.Contains(strike.Type))
        let range = strikes.Exists(static strike => strike.DragonTarget is not (DragonTargetType.SingleEnemy or DragonTargetType.PreviousEffectTarget)) ? "multi" : "single"
        where dragon.RangeId != $"range_{range}"
        select (content.Abilities.GetEntity(dragon.Ability), $"Its role is \"damager {dragon.RangeId?.Replace("range_", "")}\", and it strikes {string.Join(" and ", strikes.Select(static strike => strike.DragonTarget))}. Write \"damager {range}\".");

    /// <summary>Tags of abilities that don't do what all others with the tag do. What happens on the board can be anything.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindStrangeTags(GameContent content)
    {
        // One row per ability, with the tags of the first dragon that has it. Effects for which no
        // dragon behaviour is found add no deed. The rows are put in a list because the query
        // below searches them again for each tag.
        var abilities = (
            from dragon in content.Dragons.GetTable<DragonData>().DistinctBy(static dragon => dragon.Ability)
            let effects = dragon.GetAbility()?.Effects ?? []
            select (dragon.Ability, Tags: dragon.SubtagsId ?? [], IsOnBoard: effects.Exists(static effect => effect.TargetType == AbilityContextType.Board),
                Deeds: effects.Select(effect => content.Abilities.GetDragonAbilityFromEffectInfo(effect)?.Type).OfType<DragonBehaviourType>().ToHashSet())).ToList();
        // An ability is reported if it has none of the deeds that all others with its tag share.
        // Say three others all do Drain, and two of them also Damage: the common deed is Drain,
        // and a fourth that does Damage alone is reported. The count must be checked before
        // Aggregate, which throws on an empty list. Abilities on the board are not judged
        // themselves, but they still count among the others.
        return
            from ability in abilities
            from tag in ability.Tags
            let others = abilities.FindAll(other => other != ability && other.Tags.Contains(tag))
            where !ability.IsOnBoard && others.Count + 1 >= FewestAlike
            let common = others.Select(static other => other.Deeds.AsEnumerable()).Aggregate(static (one, other) => one.Intersect(other)).ToList()
            where common.Count > 0 && !common.Exists(ability.Deeds.Contains)
            select (content.Abilities.GetEntity(ability.Ability), $"It has the tag \"{tag.Replace("tag_", "")}\", and unlike all others with it does no {common[0]}. Check its tags.");
    }

    /// <summary>What all abilities with an effect say of themselves, but one.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindUntagged(GameContent content) =>
        from ability in content.Dragons.GetTable<DragonData>().DistinctBy(static dragon => dragon.Ability)
        from type in (ability.GetAbility()?.Effects ?? []).Select(effect => content.Abilities.GetDragonAbilityFromEffectInfo(effect)?.Type).OfType<DragonBehaviourType>().Distinct()
        group ability by type into alike
        where alike.Count() >= FewestAlike
        from tag in alike.SelectMany(static ability => ability.SubtagsId ?? []).CountBy(static tag => tag)
        where tag.Value == alike.Count() - 1
        let odd = alike.First(ability => ability.SubtagsId?.Contains(tag.Key) != true)
        select (content.Abilities.GetEntity(odd.Ability), $"All others that do {alike.Key} have the tag \"{tag.Key.Replace("tag_", "")}\". Check its tags.");

    /// <summary>Great dragons strike the whole team at once, so what is little for others would be its end.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindFierceAlphas(GameContent content)
    {
        var cast = content.Dragons.GetTable<DragonData>().Where(static dragon => dragon.Species.IsAlphaSpecies()).Select(static dragon => dragon.Ability).ToHashSet();
        // Each effect with power is a blow of its own, so an ability can occur several times.
        // Effects without power are left out, or they would pull the middle down.
        var blows = All<AbilityData>(content.Abilities).Where(ability => cast.Contains(ability.Entry.Name))
            .SelectMany(static ability => (ability.Component.Effects ?? []).Select(effect => (ability.Entry, Power: effect.PowerMulti))).Where(static blow => blow.Power > 0).OrderBy(static blow => blow.Power).ToList();
        // The middle is the upper one if the number of blows is even. Of 1, 1.2, 1.5 and 7 it is
        // 1.5, so the limit is 6 and 7 is reported. With no blows the condition is never run, and
        // so the index can't fail.
        return blows.Where(blow => blow.Power > MostTimesAsFierce * blows[blows.Count / 2].Power)
            .Select(blow => ((Entity?)blow.Entry, $"Its power is {blow.Power:0.##}, and that of other great dragons about {blows[blows.Count / 2].Power:0.##}. Check the point."));
    }

    /// <summary>
    /// An ability is in use if a dragon names it or a pool contains it. One that is in a pool alone
    /// is therefore not reported.
    /// </summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindUncast(GameContent content)
    {
        var cast = content.Dragons.GetTable<DragonData>().Select(static dragon => dragon.Ability)
            .Concat(content.Abilities.GetTable<AbilityPoolData>().SelectMany(static pool => pool.ContainedDragonAbilityIDs ?? [])).ToHashSet();
        return All<AbilityData>(content.Abilities).Where(ability => !cast.Contains(ability.Entry.Name))
            .Select(static ability => ((Entity?)ability.Entry, "No dragon has this ability. Give it to one of data/dragons."));
    }

    /// <summary>
    /// Gives the bare reasons for one effect, to which the public Check adds the entry. One effect
    /// can have several.
    /// </summary>
    private static IEnumerable<string> Check(AbilityEffectInfo effect, GameContent content)
    {
        foreach (var growth in new[] { effect.PowerLevelUp, effect.EffectLevelUp, effect.DrainLevelUp, effect.RevChancesLevelUp, effect.HealthOnRevLevelUp })
        {
            var curve = AbilityEffectInfo.GetCurveId(growth);
            // A growth of None needs no curve. A curve that doesn't exist counts as one with no
            // values, so it gets the same message as one that is too short.
            if (growth != LevelPowerMultiplier.None && (content.Curves.GetDoubleCurveById(curve)?.Count ?? 0) < Ranks)
            {
                yield return $"An effect grows by {growth}, but the curve \"{curve}\" with {Ranks} values is missing.";
                // One missing curve per effect is reported. Others show up once this one is there.
                break;
            }
        }

        // The number of tiles may come from a curve instead, so a count below 1 is a mistake only
        // without one.
        if (effect.TargetType == AbilityContextType.Board && effect.SpawnNumber < 1 && string.IsNullOrEmpty(effect.SpawnCurve))
        {
            yield return "An effect on the board must say on how many tiles (count).";
        }

        // This holds for all targets, not just the board. A count equal to the number of tiles is
        // still allowed.
        if (effect.SpawnNumber > BattleSystem.GridWidth * BattleSystem.GridHeight)
        {
            yield return $"The board hasn't got {effect.SpawnNumber} tiles. Check the count.";
        }
    }
}
