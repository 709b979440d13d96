/*
 * Checks whether battles can be played and are even. Check goes through the restrictions of teams,
 * the formations, the adjustments and then the battles, those of quests included. For each battle
 * it compares the strength and size of enemies and bosses, and afterwards tries each wave with
 * FindMisfit, which uses line-ups where there are any and formations otherwise. Adjustments are
 * percentages on top of 100, so strengths are compared as 100 plus the increase. Checks that rest
 * on something already reported are skipped, so that one mistake doesn't bring several messages.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Kelvar.Battle;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Every wave of every battle finds a formation for its enemies.</summary>
public sealed partial class BattleRule : Rule
{
    /// <summary>Most line-ups call them by the numbers 1 to 4, and the bosses by the next.</summary>
    private const int UsualEnemies = 4;

    /// <summary>Those after them may be there for line-ups of other battles.</summary>
    private const int FirstEnemies = 2;

    private const int MostLevel = 100;
    /// <summary>
    /// Used twice: between the enemies and the leader of a battle, and between steps with the same
    /// number.
    /// </summary>
    private const double MostTimesAsFierce = 1.5;

    /// <summary>A dragon is drawn about two columns wide, however many it covers.</summary>
    private const double FarthestFromMiddle = (BattleSystem.GridWidth - 2) / 2.0;

    /// <summary>
    /// Measured between the middles of two dragons in a row: 1.5 apart is too close, 2 is enough.
    /// </summary>
    private const double LeastDistance = 1.75;

    /// <summary>Of one step of fierceness to the nearest other.</summary>
    private const double MostTimesTheNext = 2.6;

    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content)
    {
        var dragons = content.Dragons.GetTable<DragonData>().FindAll(static dragon => dragon.Species.CanBeTrained());
        foreach (var (entry, restriction) in All<TeamRestrictionData>(content.Battles))
        {
            foreach (var slot in (restriction.TeamRestrictionSlots ?? []).Where(slot => !slot.IsKnown(content.Dragons)))
            {
                yield return (entry, $"A place is for the {slot.TeamRestrictionSlotType} \"{slot.Parameter}\", which does not exist. Check its name.");
            }

            // A missing list of places is fine, but an empty one is reported, because TrueForAll
            // holds for an empty list.
            if (restriction.TeamRestrictionSlots?.TrueForAll(static slot => slot.TeamRestrictionSlotType == TeamRestrictionSlotType.Disabled) == true)
            {
                yield return (entry, "No place is left for a dragon. Open one.");
            }

            foreach (var slot in (restriction.TeamRestrictionSlots ?? []).Where(static slot => slot.TeamRestrictionSlotType != TeamRestrictionSlotType.Disabled))
            {
                // A place with an unknown parameter was reported above. Asking again keeps it from
                // getting a second message here.
                if (slot.IsKnown(content.Dragons) && !dragons.Exists(slot.Admits))
                {
                    yield return (entry, $"No dragon can take the place for the {slot.TeamRestrictionSlotType} \"{slot.Parameter}\". Check the parameter.");
                }
            }

            // Places that create no guest give null, which OfType drops.
            foreach (var guest in (restriction.TeamRestrictionSlots ?? []).Select(slot => slot.CreateGuest(content)).OfType<PlayerDragonData>())
            {
                if (guest.AbilityRank < 1)
                {
                    yield return (entry, $"{guest.Id} needs a level and the rank of his ability, as in \"{guest.Id},15,1\".");
                }

                if (guest.Level < 1 || guest.Level > content.Dragons.GetDragonById(guest.Id)!.MaxLevel)
                {
                    yield return (entry, $"{guest.Id} has a level from 1 to {content.Dragons.GetDragonById(guest.Id)!.MaxLevel}, not {guest.Level}.");
                }
            }
        }

        foreach (var (entry, formation) in All<BattleFormationData>(content.Battles))
        {
            if (FindMisplaced(formation.Positions ?? []) is { } reason)
            {
                yield return (entry, reason);
            }
        }

        // At -100 the sum of 100 and the increase is 0, and below that negative, so the
        // comparisons by factor further down would mean nothing.
        foreach (var (entry, _) in All<BossAdjustmentData>(content.BossAdjustments).Where(static adjustment => adjustment.Component is { StaminaIncrease: <= -100 } or { AttackIncrease: <= -100 }))
        {
            yield return (entry, "At -100% or below nothing is left of it.");
        }

        // A battle with one of these is uneven only because of it.
        var odd = FindOutOfStep(content).ToList();
        // A step is odd if it is more than MostTimesTheNext away from both neighbours. Between 20
        // and 30 an increase of 250 is reported, as 350 is more than 2.6 times 130, which is 338.
        // The first and last step of a series lack a neighbour and are not judged.
        foreach (var (entry, reason) in odd)
        {
            yield return (entry, reason);
        }

        // An empty set adds no battle to the loop below, so it has to be found here.
        foreach (var (entry, _) in All<TieredQuestBattleData>(content.TieredQuests).Where(static set => set.Component.BattleDataList is not { Count: > 0 }))
        {
            yield return (entry, "There are no battles in it, so its quests can't be played.");
        }

        var formations = content.Battles.GetBattleFormations();
        // Battles of quests have no entry of their own, so what is wrong with them is reported at
        // their set.
        var ofQuests = from set in All<TieredQuestBattleData>(content.TieredQuests) from battle in set.Component.BattleDataList ?? [] select (set.Entry, battle);
        foreach (var (entry, battle) in All<BattleData>(content.Battles).Concat(ofQuests))
        {
            var waves = battle.Waves ?? [];
            if (waves.Count == 0 || battle.Enemies is not { Count: > 0 } || battle.Bosses is not { Count: > 0 })
            {
                yield return (entry, "A battle needs waves, enemies and a boss, who is its face before it starts.");
                // The steps below take the maximum or the first of these lists, which would throw
                // if they were empty.
                continue;
            }

            if (battle.Enemies.Concat(battle.Bosses).Max(static enemy => enemy.Level) is > MostLevel and var level)
            {
                yield return (entry, $"Nobody is of level {level}. {MostLevel} is the highest. Check the level.");
            }

            // If the battle uses a step that was reported as odd, its unevenness follows from that
            // and is not reported again.
            if (!battle.Enemies.Concat(battle.Bosses).Any(enemy => odd.Exists(step => step.Entry?.Name == enemy.AdjustmentId)) && FindUneven(battle, content) is { } uneven)
            {
                // If one adjustment stands out from others with its number, it gets the blame.
                // Otherwise the battle does.
                yield return FindCulprit(battle, content) ?? (entry, uneven);
            }

            // This applies where the entry is named after a dragon. Then all its enemies and
            // bosses must be that dragon.
            if (content.Dragons.GetDragonById(entry.Name) is { } host && battle.Enemies.Concat(battle.Bosses).FirstOrDefault(enemy => enemy.EnemyGuid != host.Id) is { } stranger)
            {
                yield return (entry, $"It is the battle against {host.Id}, and {stranger.EnemyGuid} waits there. Check its enemies and bosses.");
            }

            if (FindExchanged(battle, content) is { } exchanged)
            {
                yield return (entry, exchanged);
                // The sizes in the waves depend on the same adjustments, so misfits found now
                // might come from the exchange alone.
                continue;
            }

            // A dragon that doesn't exist would count with size 0 and lead to false misfits, so
            // the waves are then left alone.
            var isKnown = battle.Enemies.Concat(battle.Bosses).All(enemy => content.Dragons.GetDragonById(enemy.EnemyGuid) is not null);
            for (var at = 0; isKnown && at < waves.Count; at++)
            {
                // The last wave is the one with the bosses, so a battle of one wave has them at
                // once.
                if (FindMisfit(waves[at], at == waves.Count - 1, battle, formations, content) is { } misfit)
                {
                    yield return (entry, $"Wave {at + 1}: {misfit}");
                }
            }

            if (isKnown && FindAbsent(battle, content) is { } absent)
            {
                yield return (entry, $"One of its first two enemies is {absent.EnemyGuid}, who comes in no wave. Write one in his place who does.");
            }
        }
    }

    /// <summary>Of "wild 11", "wild 12" and "wild 13" the second lies about between the others.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindOutOfStep(GameContent content) =>
        from number in new (string Name, Func<BossAdjustmentData, int> Of)[]
        {
            ("staminaIncrease", static adjustment => adjustment.StaminaIncrease), ("attackIncrease", static adjustment => adjustment.AttackIncrease),
        }
        from step in All<BossAdjustmentData>(content.BossAdjustments)
        let name = StepName().Match(step.Entry.Name!)
        where name.Success
        let place = int.Parse(name.Groups[2].Value, CultureInfo.InvariantCulture)
        let beside = new[] { place - 1, place + 1 }.Select(other => content.BossAdjustments.GetAdjustment($"{name.Groups[1].Value}{other}")).OfType<BossAdjustmentData>().Select(other => 100 + number.Of(other)).ToList()
        let own = 100 + number.Of(step.Component)
        where beside.Count == 2 && (own * MostTimesTheNext < beside.Min() || own > MostTimesTheNext * beside.Max())
        select ((Entity?)step.Entry, $"Its {number.Name} is {own - 100}, and those of the steps before and after it {beside[0] - 100} and {beside[1] - 100}. Check it.");

    /// <summary>Whoever leads a battle strikes about as hard as the others in it.</summary>
    private static string? FindUneven(BattleData battle, GameContent content)
    {
        // This needs an adjustment that exists, so IsAdjusted has to be asked before.
        int AttackOf(BattleEnemy enemy) => 100 + content.BossAdjustments.GetAdjustment(enemy.AdjustmentId)!.AttackIncrease;
        bool IsAdjusted(BattleEnemy enemy) => content.BossAdjustments.GetAdjustment(enemy.AdjustmentId) is not null;
        // The first with a known adjustment stands for its whole list. If either side has none,
        // there is nothing to compare.
        var (wild, leader) = (battle.Enemies!.Find(IsAdjusted), battle.Bosses!.Find(IsAdjusted));
        // With increases of 20 and 90 the strengths are 120 and 190. As 1.5 times 120 is 180, the
        // battle is uneven, while an increase of 80 would just pass.
        return wild is not null && leader is not null && (AttackOf(wild) > MostTimesAsFierce * AttackOf(leader) || AttackOf(leader) > MostTimesAsFierce * AttackOf(wild))
            ? $"Its enemies are \"{wild.AdjustmentId}\" and its leader \"{leader.AdjustmentId}\", and one of them strikes far harder. Take those of about the same number."
            : null;
    }

    /// <summary>The one of two steps of fierceness that is far from the others with its number, such as "wild 9", "leader 9" and "sly 9".</summary>
    private static (Entity? Entry, string Reason)? FindCulprit(BattleData battle, GameContent content)
    {
        var steps = All<BossAdjustmentData>(content.BossAdjustments).Select(static step => (step.Entry, step.Component.AttackIncrease, Name: StepName().Match(step.Entry.Name!))).Where(static step => step.Name.Success).ToList();
        // At least two others with the number are needed, since between two steps alone nobody can
        // tell which is wrong. They are sorted, so the first and last are the bounds: with others
        // at 20 and 30, an increase of 100 is reported, because 200 is more than 1.5 times 130,
        // which is 195.
        var odd =
            from step in steps
            where battle.Enemies!.Concat(battle.Bosses!).Any(enemy => enemy.AdjustmentId == step.Entry.Name)
            let others = steps.FindAll(other => other.Entry != step.Entry && other.Name.Groups[2].Value == step.Name.Groups[2].Value).ConvertAll(static other => other.AttackIncrease).Order().ToList()
            where others.Count > 1
            let own = 100 + step.AttackIncrease
            where own > MostTimesAsFierce * (100 + others[^1]) || own * MostTimesAsFierce < 100 + others[0]
            select ((Entity?)step.Entry, $"Its attackIncrease is {step.AttackIncrease}, and those of others with this number lie between {others[0]} and {others[^1]}. Check it.");
        // The cast to a nullable makes FirstOrDefault give null if there is none. Without it an
        // empty tuple would come back and pass for a culprit.
        return odd.Cast<(Entity?, string)?>().FirstOrDefault();
    }

    /// <summary>Nobody follows a leader who is smaller than he is.</summary>
    private static string? FindExchanged(BattleData battle, GameContent content)
    {
        // This counts the increase alone, without the size of the dragon, unlike the method of the
        // same name below.
        int SizeOf(BattleEnemy enemy) => content.BossAdjustments.GetAdjustment(enemy.AdjustmentId)?.SizeIncrease ?? 0;
        // False sorts before true, so minions come first, and among them the smallest. If even he
        // has a greater increase than the largest boss, the names were probably exchanged. Without
        // minions the smallest of the other enemies is taken.
        var (wild, leader) = (battle.Enemies!.OrderBy(static enemy => enemy.Type != CharacterType.Minion).ThenBy(SizeOf).First(), battle.Bosses!.MaxBy(SizeOf)!);
        return SizeOf(wild) > SizeOf(leader)
            ? $"Its enemies are \"{wild.AdjustmentId}\" and its leader \"{leader.AdjustmentId}\", and so he is smaller than all of them. Are \"wild\" and \"leader\" exchanged?"
            : null;
    }

    /// <summary>Whoever stands at a side may cover columns beyond the board, as long as he is seen above it himself.</summary>
    private static string? FindMisplaced(List<BattlePosition> places)
    {
        // Columns count from 0, so the middle of a board 7 wide would be 3. Places could then have
        // their middle from 0.5 to 5.5.
        if (places.Find(static place => Math.Abs(place.Middle - ((BattleSystem.GridWidth - 1) / 2.0)) > FarthestFromMiddle) is { } outside)
        {
            return $"The place {outside.Size} {outside.Row} {outside.Column} reaches beyond the {BattleSystem.GridWidth} columns of the board. Move it.";
        }

        // Once sorted by row and middle, the two that are closest in a row are neighbours, so
        // comparing neighbours is enough.
        var sorted = places.OrderBy(static place => place.Row).ThenBy(static place => place.Middle).ToList();
        return sorted.Zip(sorted.Skip(1)).Any(static pair => pair.First.Row == pair.Second.Row && pair.Second.Middle - pair.First.Middle < LeastDistance)
            ? "Two dragons of a row stand in each other's place. Move one of them."
            : null;
    }

    private static string? FindMisfit(
        WaveInfo wave, bool isBossWave, BattleData battle, List<BattleFormationData> formations, GameContent content)
    {
        var bosses = isBossWave ? battle.Bosses!.ConvertAll(boss => SizeOf(boss, content)) : [];
        // EnemyCount includes the bosses: a last wave of 3 with one boss has 2 others. More bosses
        // than the count makes this negative, which is reported below.
        var others = wave.EnemyCount - bosses.Count;
        if (others < 0 || wave.EnemyCount < 1)
        {
            return $"{wave.EnemyCount} enemies are too few. Check the waves.";
        }

        // Names without a line-up are dropped. If none is left, the wave is judged by the
        // formations instead.
        var lineUps = LineUpsOf(wave, isBossWave, content).Select(content.Battles.GetBattleConfigurationOverrideByName).OfType<BattleConfigurationOverrideData>().ToList();
        if (lineUps.Count > 0)
        {
            // Any of the line-ups may be used for the wave, so all of them must fit. The first
            // that doesn't is reported.
            return lineUps.Select(lineUp => FindMisfit(lineUp, battle, content)).FirstOrDefault(misfit => misfit != null);
        }

        // The enemies are drawn, so a wave may hold any one size only.
        foreach (var size in battle.Enemies!.Select(enemy => SizeOf(enemy, content)).Distinct())
        {
            // One boss of size 3 and two others of size 1 give 1, 1, 3. At least one formation for
            // this kind of wave must hold them, and this is asked for each size among the enemies.
            var sizes = bosses.Concat(Enumerable.Repeat(size, others)).Order().ToList();
            if (!formations.Exists(formation => formation.IsFor(isBossWave) && Fits(formation, sizes)))
            {
                return $"There is no formation \"{(isBossWave ? "boss" : "reg")}…\" for dragons of the sizes {string.Join(", ", sizes)}.";
            }
        }

        return null;
    }

    /// <summary>Only where every wave names its line-up is it known who comes.</summary>
    private static BattleEnemy? FindAbsent(BattleData battle, GameContent content)
    {
        var lineUps = battle.Waves!.ConvertAll(wave => content.Battles.GetBattleConfigurationOverrideByName(wave.ConfigurationOverrideId ?? ""));
        // Indices count from 1, so 1 is the first enemy. Those beyond the enemies mean bosses and
        // give null here, which matches no enemy.
        var coming = lineUps.SelectMany(static lineUp => lineUp?.EnemyIndices ?? []).Select(index => battle.Enemies!.ElementAtOrDefault(index - 1)?.EnemyGuid).ToHashSet();
        // A null in the list is a wave without a known line-up, and then nobody is called absent.
        // Enemies are compared by their dragon, so one who comes under another index counts as
        // present.
        return lineUps.Contains(null) ? null : battle.Enemies!.Take(FirstEnemies).FirstOrDefault(enemy => !coming.Contains(enemy.EnemyGuid));
    }

    /// <summary>The line-up that the wave names, or those of the sets for waves of its shape.</summary>
    private static IEnumerable<string> LineUpsOf(WaveInfo wave, bool isBossWave, GameContent content) => string.IsNullOrEmpty(wave.ConfigurationOverrideId)
        ? content.Battles.GetTable<BattleConfigurationOverrideSetData>()
            .Where(set => set.IsBoss == isBossWave && set.NbEnemies == wave.EnemyCount)
            .SelectMany(set => set.OverrideIds ?? [])
        : [wave.ConfigurationOverrideId];

    private static string? FindMisfit(BattleConfigurationOverrideData lineUp, BattleData battle, GameContent content)
    {
        // Bosses follow the enemies, so that the indices of a line-up run on into them: with four
        // enemies, 5 is the first boss.
        List<BattleEnemy> pool = [.. battle.Enemies!, .. battle.Bosses!];
        // With four enemies and one boss, an index of 6 asks for two bosses and is reported. With
        // fewer enemies than usual the indices shift, so this count would mislead, and the check
        // of sizes below decides.
        if (battle.Enemies!.Count >= UsualEnemies && lineUp.EnemyIndices?.Max() is { } last && last > pool.Count)
        {
            return $"The line-up {lineUp.Id} needs {last - battle.Enemies.Count} bosses, and the battle has {battle.Bosses!.Count}. Add one, or take another line-up.";
        }

        // An index beyond the pool is filled with the first boss, so the line-up can still be
        // measured.
        var sizes = (lineUp.EnemyIndices ?? []).Select(index => SizeOf(pool.ElementAtOrDefault(index - 1) ?? battle.Bosses![0], content)).Order().ToList();
        // A line-up whose formation doesn't exist gets the same message as one whose places don't
        // fit.
        return content.Battles.GetBattleFormationByName(lineUp.FormationID) is { } formation && Fits(formation, sizes)
            ? null
            : $"The line-up {lineUp.Id} has no places for dragons of the sizes {string.Join(", ", sizes)}."
                + (battle.Enemies!.Count < UsualEnemies ? $" It may count on {UsualEnemies} enemies, and here are {battle.Enemies.Count}." : "");
    }

    private static bool Fits(BattleFormationData formation, List<int> sizes) =>
        BattleFormationData.Fits(formation.Positions ?? [], sizes, static size => size);

    /// <summary>
    /// The size of a dragon depends on his tier, and that on his level, so a change of level can
    /// break a formation. An unknown dragon counts as 0, and an unknown adjustment adds nothing.
    /// </summary>
    private static int SizeOf(BattleEnemy enemy, GameContent content) =>
        (int)(content.Dragons.GetDragonById(enemy.EnemyGuid) is { } kind ? kind.GetSize(content.GetTierForLevel(kind, enemy.Level)) : 0)
        + (content.BossAdjustments.GetAdjustment(enemy.AdjustmentId)?.SizeIncrease ?? 0);

    /// <summary>
    /// The first group keeps the space at its end, so "wild 12" gives "wild " and "12", and the
    /// name of a neighbour is made by just adding 11 or 13. Names without a number at the end
    /// belong to no series.
    /// </summary>
    [GeneratedRegex("^(.* )([0-9]+)$")]
    private static partial Regex StepName();
}
