/*
 * Tests dragons one by one for values that can't be used, and then against each other for values
 * that stand out. The private Check looks at a single dragon, its coefficients, id and curves,
 * while the Find methods compare dragons within a group, such as trainable ones, great ones or the
 * steps of a raid. Most of them sort or group the dragons, take a neighbour or the middle value as
 * the measure, and name the entry that is far from it. The public Check joins all their results,
 * and a reason that concerns no single entry comes with null in its place.
 */
using System.Reflection;
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data.Checks;

/// <summary>Dragons can be reckoned with: no division by nothing, and curves for every tier they can reach.</summary>
public sealed class DragonRule : Rule
{
    /// <summary>As much as the middle one of all dragons.</summary>
    private const int MostTimes = 5;

    /// <summary>
    /// Fewer than this say nothing about what is usual. FindOutOfStep also needs at least three, as
    /// the first and the last dragon are compared with the two next to them on one side.
    /// </summary>
    private const int FewestInRow = 4;

    /// <summary>Of a great dragon to both of those beside him.</summary>
    private const int MostTimesBeside = 3;

    /// <summary>
    /// The name goes into the reasons and is also the key by which IsMultiplied finds a number
    /// again, so each name here must be among the bases in FindOutsiders too.
    /// </summary>
    private static readonly (string Name, Func<DragonData, int> Of)[] Strengths =
    [
        (nameof(DragonData.BaseValueHp), static dragon => dragon.BaseValueHp), (nameof(DragonData.BaseValueAtk), static dragon => dragon.BaseValueAtk),
        (nameof(DragonData.BaseValueDef), static dragon => dragon.BaseValueDef),
    ];

    /// <summary>
    /// Reasons from the single dragons come first, then those from comparing them.
    /// </summary>
    public override IEnumerable<(Entity? Entry, string Reason)> Check(GameContent content) => (
        from dragon in All<DragonData>(content.Dragons)
        from reason in Check(dragon.Component)
        select ((Entity?)dragon.Entry, reason)).Concat(FindTwins(content)).Concat(FindOutsiders(content)).Concat(FindOddAlphas(content)).Concat(FindTurnedBack(content)).Concat(FindOddPresets(content)).Concat(FindEndless(content));

    /// <summary>The book shows one dragon of each rarity, and breeding tells the odds of a rarity on each of its kinds.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindTwins(GameContent content) =>
        from dragon in All<DragonData>(content.Dragons)
        where dragon.Component.Species.CanBeTrained()
        group dragon by (dragon.Component.Species, dragon.Component.Rarity) into kinds
        where kinds.Skip(1).Any()
        select ((Entity?)kinds.Last().Entry, $"{kinds.First().Component.Id} and {kinds.Last().Component.Id} are both {kinds.Key.Species} and {kinds.Key.Rarity}, and of a species there is one of each rarity. Check both.");

    /// <summary>A single odd number lets the others look odd too, so those who know less are heard last.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindOddAlphas(GameContent content)
    {
        // A dragon found by both ways is told once, with the reason from FindGiants, as DistinctBy
        // keeps the first. FindDwarfs is asked only if neither found anything.
        var odd = FindGiants(content).Concat(FindOutOfStep(content)).DistinctBy(static mistake => mistake.Entry).ToList();
        return odd.Count > 0 ? odd : FindDwarfs(content);
    }

    /// <summary>The great dragons of the map stand in its order, and each is about as strong as those before and after him.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindOutOfStep(GameContent content)
    {
        // Not sorted, as the order of the entries is what is tested here. Those with a look id,
        // the dragons of raids, are left out.
        var row = All<DragonData>(content.Dragons).Where(static dragon => dragon.Component.Species.IsAlphaSpecies() && WorldAlphaUtil.GetLookId(dragon.Component.Id) is null).ToList();
        // The two beside are sorted, so beside[0] is the smaller. With 200 and 300 beside it, 1000
        // is told, being above 900, and so is 50, as 150 is below 200. A number must be far from
        // both, so one odd neighbour alone doesn't put a dragon under suspicion. A row that is too
        // short gives an empty range.
        return
            from number in Strengths
            from at in Enumerable.Range(0, row.Count >= FewestInRow ? row.Count : 0)
            let own = number.Of(row[at].Component)
            let beside = new[] { at == 0 ? 2 : at - 1, at == row.Count - 1 ? at - 2 : at + 1 }.Select(other => number.Of(row[other].Component)).Order().ToList()
            where own > MostTimesBeside * beside[1] || own * MostTimesBeside < beside[0]
            select ((Entity?)row[at].Entry, $"Its {number.Name} is {own}, and those of the great dragons beside it {beside[0]} and {beside[1]}. Check it.");
    }

    /// <summary>What all dragons of a kind share has no others beside it to be compared with.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindOddPresets(GameContent content) =>
        from kin in content.Dragons.GetTable<DragonData>().Where(static dragon => dragon.Species.CanBeTrained() || dragon.Species.IsAlphaSpecies())
            .GroupBy(static dragon => (dragon.Species.IsAlphaSpecies(), WorldAlphaUtil.GetLookId(dragon.Id) is null)).Where(static kin => kin.Count() >= FewestInRow)
        from field in Fields.Of(typeof(DragonData))
        let usual = field.GetCustomAttribute<UsualAttribute>()
        where usual is { IsShared: true }
        let own = kin.Select(dragon => (int)field.GetValue(dragon)!).Order().ElementAt(kin.Count() / 2)
        where own > 0 && usual.IsFarFrom(own)
        select ((Entity?)null, $"For most dragons like {kin.First().Id} {field.Name} is {own}, and it was about {usual.Amount} so far. Check what they share. If it is meant, say so in the class {nameof(DragonData)}.");

    /// <summary>Great dragons get stronger by degrees, from the first to the one of the strongest raid.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindGiants(GameContent content) =>
        from number in Strengths
        let alphas = All<DragonData>(content.Dragons).Where(static dragon => dragon.Component.Species.IsAlphaSpecies()).OrderBy(dragon => number.Of(dragon.Component)).ToList()
        let sorted = alphas.ConvertAll(dragon => (double)number.Of(dragon.Component))
        let leap = NumberCheck.FindLeap([.. sorted.Zip(sorted.Skip(1))])
        where leap is not null
        let odd = sorted.IndexOf(leap.Value.After) <= alphas.Count / 2 ? leap.Value.Before : leap.Value.After
        select ((Entity?)alphas[sorted.IndexOf(odd)].Entry, $"Its {number.Name} of {odd} is far from that of all other great dragons. Check it.");

    /// <summary>Whoever strikes harder lasts longer too, or at least not half as long. Raids go by rules of their own.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindDwarfs(GameContent content)
    {
        // Sorted by attack, so that in each pair below the second strikes at least as hard as the
        // first.
        var alphas = All<DragonData>(content.Dragons).Where(static dragon => dragon.Component.Species.IsAlphaSpecies() && WorldAlphaUtil.GetLookId(dragon.Component.Id) is null).OrderBy(static dragon => dragon.Component.BaseValueAtk).ToList();
        // Next to one with 900, a dragon with 400 is told, as 800 is below 900, and one with 450
        // is not. Fewer than two dragons make no pair.
        return alphas.Zip(alphas.Skip(1)).Where(static pair => pair.Second.Component.BaseValueHp * 2 < pair.First.Component.BaseValueHp)
            .Select(static pair => ((Entity?)pair.Second.Entry, $"Its BaseValueHp is {pair.Second.Component.BaseValueHp}, and that of {pair.First.Component.Id}, who strikes less hard, {pair.First.Component.BaseValueHp}. Check both."));
    }

    /// <summary>A raid gets harder with each star of its great dragon, and whoever is rarer teaches more when he is released.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindTurnedBack(GameContent content)
    {
        var dragons = All<DragonData>(content.Dragons).ToList();
        // Sorted before grouping, because groups keep the order of their members: the steps of
        // each raid then go up by stars, which FindTurn below relies on. Each raid gives one row
        // for health and one for attack.
        var raids =
            from dragon in dragons
            where WorldAlphaUtil.GetLookId(dragon.Component.Id) is not null
            orderby dragon.Component.Stars
            group dragon by WorldAlphaUtil.GetLookId(dragon.Component.Id) into raid
            from number in new (string Name, Func<DragonData, int> Of)[] { (nameof(DragonData.BaseValueHp), static dragon => dragon.BaseValueHp), (nameof(DragonData.BaseValueAtk), static dragon => dragon.BaseValueAtk) }
            select (number.Name, Steps: raid.Select(dragon => (dragon.Entry, Number: number.Of(dragon.Component))).ToList());
        // A battle has no stars of its own here, so they are taken from the dragon whose id is the
        // name of the battle. Battles without such a dragon sort first. The level of the first
        // enemy stands for the whole battle.
        var battles =
            from battle in All<BattleData>(content.Battles)
            where WorldAlphaUtil.GetLookId(battle.Entry.Name) is not null && battle.Component.Enemies is { Count: > 0 }
            orderby content.Dragons.GetDragonById(battle.Entry.Name)?.Stars
            group (battle.Entry, Number: battle.Component.Enemies![0].Level) by WorldAlphaUtil.GetLookId(battle.Entry.Name) into raid
            select (Name: "level", Steps: raid.ToList());
        // Sheep make a row of their own, apart from the other dragons. The first found of each
        // rarity stands for it, and all are compared by what they give at level 1.
        var lessons =
            from dragon in dragons
            where !dragon.Component.Species.IsAlphaSpecies()
            group dragon by dragon.Component.Species == DragonSpecies.Sheep into kin
            select (Name: "experience for a release", Steps: kin.DistinctBy(static dragon => dragon.Component.Rarity).OrderBy(static dragon => dragon.Component.Rarity).Select(static dragon => (dragon.Entry, Number: dragon.Component.GetReleaseXp(1))).ToList());
        // FindTurn knows only the numbers, so the entry is looked up by its value. The search
        // starts at the second step, so that there is a step before it to name in the reason.
        return
            from row in raids.Concat(battles).Concat(lessons)
            let turn = NumberCheck.FindTurn(row.Steps.ConvertAll(static step => (double)step.Number))
            where turn is not null
            let after = row.Steps.FindIndex(1, step => step.Number == turn.Value.After)
            select ((Entity?)row.Steps[after].Entry, $"Its {row.Name} is {turn.Value.After}, and that of {row.Steps[after - 1].Entry.Name}, who has a star less, {turn.Value.Before}. Check both.");
    }

    private static IEnumerable<(Entity? Entry, string Reason)> FindOutsiders(GameContent content)
    {
        // The middle value, the rarities and the counts below all refer to this same list, so
        // great dragons and others who can't be trained neither shift what is usual nor are told.
        var dragons = All<DragonData>(content.Dragons).Where(static dragon => dragon.Component.Species.CanBeTrained()).ToList();
        var bases = new (string Name, Func<DragonData, int> Of)[]
        {
            (nameof(DragonData.BaseValueHp), static dragon => dragon.BaseValueHp), (nameof(DragonData.BaseValueAtk), static dragon => dragon.BaseValueAtk),
            (nameof(DragonData.BaseValueDef), static dragon => dragon.BaseValueDef), (nameof(DragonData.MaxSpirit), static dragon => dragon.MaxSpirit),
            (nameof(DragonData.TurnSpeed), static dragon => dragon.TurnSpeed), (nameof(DragonData.RequiredTrust), static dragon => dragon.RequiredTrust),
        };
        // The middle value is the measure, as a few wild numbers hardly move it; of an even count
        // it is the upper of the two in the middle. If it is 100, a value below 20 or above 500 is
        // told, while 20 and 500 themselves pass. The list must be complete before the next step,
        // since IsMultiplied searches all of it.
        var found = (
            from number in bases
            let usual = dragons.Select(dragon => number.Of(dragon.Component)).Order().ElementAtOrDefault(dragons.Count / 2)
            from dragon in dragons
            let own = number.Of(dragon.Component)
            where own * MostTimes < usual || own > usual * MostTimes
            select (dragon, number.Name, Reason: $"Its {number.Name} is {own}, and that of others about {usual}. Check it here, or in the presets.")).ToList();
        // If every dragon of a rarity is off in the same number, and there are at least two, one
        // reason without an entry speaks for all. Otherwise one dragon of each class is told.
        // Where all strengths are off, the same text comes up for each of them, and
        // DataCheck.FindMistakes drops the repeats.
        return found.ToLookup(static mistake => (mistake.Name, mistake.dragon.Component.Rarity)).SelectMany(alike => alike.Count() > 1 && alike.Count() == dragons.Count(dragon => dragon.Component.Rarity == alike.Key.Rarity)
            ? [(null, $"All who are \"{alike.Key.Rarity}\" differ from the others in one number: {alike.First().Reason}")]
            : alike.DistinctBy(static mistake => mistake.dragon.Component.ClassType).Select(mistake => ((Entity?)mistake.dragon.Entry, IsMultiplied(mistake.dragon.Entry)
                ? "All its values are far from those of other dragons. Check its strength, by which they are multiplied."
                : mistake.Reason)));

        // True only if health, attack and defence of this dragon are all among the mistakes found;
        // two of the three are not enough to blame the common factor.
        bool IsMultiplied(Entity dragon) => Strengths.All(number => found.Exists(mistake => mistake.dragon.Entry == dragon && mistake.Name == number.Name));
    }

    /// <summary>A kind ends where the training for the next star would be due.</summary>
    private static IEnumerable<(Entity? Entry, string Reason)> FindEndless(GameContent content) =>
        from dragon in content.Dragons.GetTable<DragonData>()
        where dragon.Species.CanBeTrained()
        group dragon by dragon.Rarity into alike
        let dragon = alike.First()
        let trainings = content.Curves.GetIntCurve(content.Options.GeneralConfig?.TrainingLevelGuid)?.Curve
        where trainings?.Count > dragon.Stars && trainings[dragon.Stars] != dragon.MaxLevel
        select ((Entity?)null, $"\"{alike.Key}\": MaxLevel is {dragon.MaxLevel}, and the training for the next star is due at level {trainings[dragon.Stars]}. Check both.");

    /// <summary>
    /// One dragon can give several reasons, as the tests go on after a mistake.
    /// </summary>
    private static IEnumerable<string> Check(DragonData dragon)
    {
        var isAlpha = dragon.Species.IsAlphaSpecies();
        if (!isAlpha && (dragon.HpCoefficient <= 0 || dragon.AttackCoefficient <= 0 || dragon.DefenseCoefficient <= 0))
        {
            yield return "The three coefficients divide the growth and must be above 0.";
        }

        // Asked of great dragons as well, unlike the coefficients above and all that follows
        // below.
        if (dragon.MaxSpirit <= 0 || dragon.TurnSpeed <= 0 || dragon.Stars <= 0 || dragon.RequiredTrust <= 0)
        {
            yield return "maxSpirit, turnSpeed, stars and requiredTrust must be above 0.";
        }

        // Great dragons stop here: their ids, tiers and curves are not tested.
        if (isAlpha)
        {
            yield break;
        }

        // The "is var" always matches and only gives the expected letters a name for the reason. A
        // Savage dragon, for example, must have "vo" as its habitat.
        if (dragon.Species.CanBeTrained() && DragonColour.Of(dragon.ClassType).Habitat is var habitat && DragonUtils.GetHabitat(dragon.Id!) != habitat)
        {
            yield return $"It is {dragon.ClassType}, so its id must have \"{habitat}\" before the name. Or it stands in the file of another colour.";
        }

        if (dragon.Species.CanBeTrained() && !dragon.Id!.StartsWith(dragon.Species.GetCode(), StringComparison.Ordinal))
        {
            yield return $"It is a {dragon.Species}, so its id must begin with \"{dragon.Species.GetCode()}\".";
        }

        if (dragon.MaxTier < 1 || dragon.MaxLevel < 1)
        {
            yield return "maxTier and maxLevel must be above 0.";
        }

        if (dragon.GetCriticalChanceCurve() is null)
        {
            yield return "The curve of the critical chance is missing.";
        }

        // A curve may be longer than needed but not shorter: with 3 tiers, 2 values are told and 3
        // or more pass.
        foreach (var (name, count) in CurvesByTier(dragon).Where(curve => curve.Count < dragon.MaxTier))
        {
            yield return $"The curve \"{name}\" has {count} values, but the dragon has {dragon.MaxTier} tiers.";
        }
    }

    /// <summary>
    /// A missing curve counts as 0 values, and so is too short for any dragon with a tier. Only the
    /// curve of the size may be absent, which is why it counts as int.MaxValue then; if it is
    /// there, it must be long enough like the others.
    /// </summary>
    private static IEnumerable<(string? Name, int Count)> CurvesByTier(DragonData dragon) =>
    [
        (dragon.HealthCurve, dragon.GetHealthCurve()?.Count ?? 0),
        (dragon.AttackCurve, dragon.GetAttackCurve()?.Count ?? 0),
        (dragon.DefenseCurve, dragon.GetDefenseCurve()?.Count ?? 0),
        (dragon.CriticalChanceCurve, dragon.GetCriticalChanceCurve()?.Count ?? 0),
        (dragon.SizeCurve, dragon.GetSizeCurve()?.Count ?? int.MaxValue),
    ];
}
