/*
 * Holds the texts of abilities against the effects they describe. FindMistakes first compares the
 * gaps for numbers within each language, then goes through the effects of each ability, finds
 * their texts by key and joins what the single checks say of them. To learn whether a number
 * matters, it changes that number in the effect, plays duels with it and compares their ends with
 * those of unchanged duels. Effects and dragons are changed in place, so each change is taken back
 * in a finally block, and nothing else may read the content meanwhile.
 */
using System.Text.RegularExpressions;
using Kelvar.Battle;
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data;
using Kelvar.ContentBuilder.Data.Checks;
using Kelvar.Data;

namespace Kelvar.Desktop.Commands;

/// <summary>
/// What the texts of abilities promise is true in battle. Each number in them matters: when it is changed, some battle goes another way.
/// And none says "everything" or "nothing" where the rules make exceptions.
/// </summary>
internal sealed partial class AbilityTextCheck : IContentCheck
{
    private const int Level = 30;
    /// <summary>
    /// Seeds 0 to 199 are tried, and the first battle that ends differently settles the matter.
    /// Only a number that seems idle costs all of them.
    /// </summary>
    private const int MostBattles = 200;
    /// <summary>
    /// The numbers in the texts are read at this rank, and the opponents cast at it too.
    /// </summary>
    private const int Rank = 1;

    /// <summary>Of numbers beside one word, to call another one wrong there.</summary>
    private const int FewestAlike = 5;

    /// <summary>The numbers that a text can tell of an effect.</summary>
    private static readonly EffectNumber[] Numbers =
    [
        new("power", static effect => effect.PowerMulti, static (effect, value) => effect.PowerMulti = value),
        new("amount", static effect => effect.EffectMulti, static (effect, value) => effect.EffectMulti = value),
        new("drain", static effect => effect.DrainMulti, static (effect, value) => effect.DrainMulti = value),
        new("chance", static effect => effect.ChanceRev, static (effect, value) => effect.ChanceRev = value),
        new("health", static effect => effect.HealthOnRev, static (effect, value) => effect.HealthOnRev = value),
        new("turns", static effect => effect.Duration, static (effect, value) => effect.Duration = (int)value),
        new("hits", static effect => effect.BarrageTargetCount, static (effect, value) => effect.BarrageTargetCount = (int)value),
    ];

    /// <summary>What the English texts call those that an effect reaches.</summary>
    private static readonly (string Words, DragonTargetType Target)[] Targets =
    [
        ("all allies", DragonTargetType.AllAllies), ("other allies", DragonTargetType.ExcludeSelf), ("weakest ally", DragonTargetType.WeakestAlly),
        ("its own", DragonTargetType.Self), ("all enemies", DragonTargetType.AllEnemies),
    ];

    /// <summary>What they call the number that a behaviour raises or lowers, by how its name begins.</summary>
    private static readonly (string Words, string Behaviour)[] Values = [("attack", "Attack"), ("defence", "Defense"), ("critical", "Critical"), ("miss", "Accuracy"), ("heal", "Heal"), ("charge", "Spirit"), ("shield", "Endurance")];

    public string What => "texts of abilities";

    /// <summary>Data that is wrong itself makes no battles.</summary>
    public IEnumerable<string> FindMistakes(CheckedFolder folder) =>
        folder.DataMistakes.Count > 0 ? folder.DataMistakes : FindMistakes(folder.Draft.Content, folder.FilesOf<TextKind>()).Distinct();

    /// <summary>
    /// Runs only as far as the caller reads, battles included. A text that is missing in a language
    /// is not reported here.
    /// </summary>
    internal static IEnumerable<string> FindMistakes(GameContent content, IEnumerable<SourceFile> texts)
    {
        var files = texts.Select(static file => (File: file, Texts: TextCheck.Read(file))).ToList();
        // Languages are compared one by one, since the words beside a gap mean something only
        // among texts of the same language.
        foreach (var mistake in files.GroupBy(static file => TextCheck.LanguageOf(file.File)).SelectMany(static language => FindExchanged([.. language])))
        {
            yield return mistake;
        }

        foreach (var ability in content.Abilities.GetTable<AbilityData>())
        {
            // One duel serves all effects and numbers of the ability, so that its unchanged
            // battles are played only once.
            var unchanged = new Duel(content, ability.Guid!);
            foreach (var (at, effect) in (ability.Effects ?? []).Index())
            {
                // Effects without a behaviour are passed over, but they still count in the index,
                // so the keys of later effects don't shift.
                if (content.Abilities.GetDragonAbilityFromEffectInfo(effect) is not { Type: var type })
                {
                    continue;
                }

                // The index counts from 0: the third effect has a key that ends with "_2". The
                // whole key is in lower case, and so must be the keys in the files.
                var key = $"{ability.Guid}{LocalizationUtils.AbilityInfoSuffix}_{at}".ToLowerInvariant();
                var told = files.Where(file => file.Texts.ContainsKey(key)).Select(file => (file.File, Text: file.Texts[key])).ToList();
                // FindUntrue looks for English phrases, so it gets only the texts of the original
                // language. FindIdleNumbers gets all languages at once. Its changed duel is made
                // anew for each number, because a duel remembers how its battles ended.
                var mistakes = told.SelectMany(text => Check(text.Text, type).Concat(FindUnfilled(text.Text, effect, type)).Concat(TextCheck.LanguageOf(text.File) == TextCheck.Original ? FindUntrue(text.Text, effect, type) : []).Select(mistake => (text.File, mistake)))
                    .Concat(FindIdleNumbers(told, effect, type, number => Matters(unchanged, new Duel(content, ability.Guid!), effect, number)));
                foreach (var (file, mistake) in mistakes)
                {
                    yield return $"{file.Path}({Lines.Find(file.Text, $"\"{key}\":")}): The text \"{key}\" {mistake}";
                }
            }
        }
    }

    private static IEnumerable<string> Check(string text, DragonBehaviourType type)
    {
        // "Removes everything" is a mistake only if the behaviour leaves something alone; for
        // behaviours without exceptions the word may stay.
        if (HasExceptions(type) && Absolute().Match(text) is { Success: true } word)
        {
            yield return $"says \"{word.Value}\", but {type} makes exceptions. Name what it does.";
        }

        // Only the first such number is told: of "25% for 2 moves" the message names "25%".
        if (OwnNumber().Match(text) is { Success: true } own)
        {
            yield return $"says \"{own.Value}\" itself, which stays when the ability changes. Write [ab_percent_num] or [ab_turn_num].";
        }
    }

    /// <summary>Gaps for which the game has no number.</summary>
    private static IEnumerable<string> FindUnfilled(string text, AbilityEffectInfo effect, DragonBehaviourType type) =>
        from gap in Number().Matches(text).Zip(NumbersIn(text, effect, type))
        where gap.Second.Length == 0
        select $"asks for {gap.First.Value}, which {type} doesn't have. Leave it out, or add {type} to the sets of EnumExtensions whose numbers it reads.";

    /// <summary>Numbers that stand where all other texts of the language have another: after "by" comes how much, and after "for" how long.</summary>
    private static IEnumerable<string> FindExchanged(List<(SourceFile File, Dictionary<string, string> Texts)> files)
    {
        // A gap gives up to two entries, one for the word on either side. "for [ab_turn_num]
        // moves" counts once under "for" and once under "moves". The side belongs to the word, so
        // "by" before a gap and "by" after it are counted apart.
        var numbers = (
            from file in files
            from text in file.Texts
            from Match number in NumberWithWords().Matches(text.Value)
            from word in new[] { (Word: number.Groups["before"].Value, IsBefore: true), (Word: number.Groups["after"].Value, IsBefore: false) }
            where word.Word.Length > 0
            select (file.File, text.Key, Number: number.Groups["number"].Value, Word: word)).ToList();
        // Exactly one text must differ from at least five that agree. If "by" stands before six
        // gaps and five are [ab_percent_num], the sixth is reported. With two that differ, or only
        // four that agree, nothing is said.
        var exchanged =
            from alike in numbers.GroupBy(static number => number.Word)
            let usual = alike.CountBy(static number => number.Number).MaxBy(static number => number.Value)
            where usual.Value >= FewestAlike && usual.Value == alike.Count() - 1
            select (Odd: alike.First(number => number.Number != usual.Key), Usual: usual.Key);
        // A text that is odd on both sides of its gap is reported once.
        return
            from text in exchanged.DistinctBy(static text => text.Odd.Key)
            let odd = text.Odd
            select $"{odd.File.Path}({Lines.Find(odd.File.Text, $"\"{odd.Key}\":")}): The text \"{odd.Key}\" has {odd.Number} {(odd.Word.IsBefore ? "after" : "before")} \"{odd.Word.Word}\", where all others have {text.Usual}. Are two exchanged?";
    }

    /// <summary>What was copied with the text of another ability.</summary>
    private static IEnumerable<string> FindUntrue(string text, AbilityEffectInfo effect, DragonBehaviourType type)
    {
        // What a dragon does to itself may be for others.
        var reached = Array.FindAll(Targets, target => text.Contains(target.Words));
        // A text that names nobody from the list passes, and so does one where any of the names
        // found fits the target. The phrases are compared with their case.
        if (reached.Length > 0 && !Array.Exists(reached, target => target.Target == effect.DragonTarget) && !text.Contains("itself"))
        {
            yield return $"speaks of \"{reached[0].Words}\", but its effect goes to {effect.DragonTarget}. Change one of them.";
        }

        // When no beginning fits the behaviour, Find gives an empty pair whose Words is null, and
        // the pattern ends the check there. Here case is ignored, so "Attack" at the start of a
        // sentence counts.
        if (Array.Find(Values, value => $"{type}".StartsWith(value.Behaviour, StringComparison.Ordinal)).Words is { } changed && !text.Contains(changed, StringComparison.OrdinalIgnoreCase))
        {
            yield return $"doesn't speak of \"{changed}\", but its effect is {type}. Change one of them.";
        }
    }

    /// <summary>Battles take long, so they tell once for all languages whether a number matters.</summary>
    private static IEnumerable<(SourceFile File, string Mistake)> FindIdleNumbers(
        List<(SourceFile File, string Text)> texts, AbilityEffectInfo effect, DragonBehaviourType type, Func<EffectNumber, bool> matters) =>
        from number in Numbers
        let tellers = texts.FindAll(text => TellsIt(text.Text, effect, type, number))
        where tellers.Count > 0 && !matters(number)
        from text in tellers
        select (text.File, $"tells a number that no battle reads ({number.Name}). Leave it out.");

    /// <summary>Whether there is something helpful or harmful that the behaviour leaves alone.</summary>
    private static bool HasExceptions(DragonBehaviourType type) => Enum.GetValues<DragonBehaviourType>().Any(other => type switch
    {
        DragonBehaviourType.Cleanse => other.IsNegative() && !other.IsCleanseRelevant(),
        DragonBehaviourType.Immunity => other.IsNegative() && !other.IsImmuneRelevant(),
        DragonBehaviourType.Purge => other.IsPositive() && !other.IsPurgeRelevant(),
        DragonBehaviourType.Steal => other.IsPositive() && !other.IsStealRelevant(),
        _ => false,
    });

    /// <summary>
    /// A text tells a number if its filled gaps read differently once the number is changed. A
    /// change that rounding hides therefore counts as not told, and no battles are played for it.
    /// </summary>
    private static bool TellsIt(string text, AbilityEffectInfo effect, DragonBehaviourType type, EffectNumber number)
    {
        var told = NumbersIn(text, effect, type);
        return !told.SequenceEqual(number.WhileChanged(effect, () => NumbersIn(text, effect, type)));
    }

    /// <summary>
    /// Gives one entry for each gap, from left to right, and FindUnfilled pairs them by that order.
    /// An empty entry means that there is no number. The list must be complete on return: a lazy
    /// one would be read after WhileChanged has put the old value back.
    /// </summary>
    private static List<string> NumbersIn(string text, AbilityEffectInfo effect, DragonBehaviourType type)
    {
        var numbers = new EffectNumbers(effect, type, Rank, styleFormat: null);
        return [.. Number().Matches(text).Select(match => numbers.Next(match.Value))];
    }

    /// <summary>Whether any battle in which both sides cast the ability goes another way with another number.</summary>
    private static bool Matters(Duel unchanged, Duel changed, AbilityEffectInfo effect, EffectNumber number) =>
        Enumerable.Range(0, MostBattles).Any(seed => unchanged.Play(seed) != number.WhileChanged(effect, () => changed.Play(seed)));

    [GeneratedRegex(@"\b(everything|anything|nothing|alles|nichts)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Absolute();

    /// <summary>
    /// Finds "25%", "25 %", "1 move" and "3 Zügen". The word ends keep out "2 movement".
    /// </summary>
    [GeneratedRegex(@"\d+\s?(%|moves?\b|Zug\b|Zügen?\b)")]
    private static partial Regex OwnNumber();

    /// <summary>With the words beside it, as in "um [ab_percent_num] ihres".</summary>
    [GeneratedRegex(@"(?:(?<before>\p{L}+) )?(?<number>\[\w*_num\])(?: (?<after>\p{L}+))?")]
    private static partial Regex NumberWithWords();

    /// <summary>
    /// FindUnfilled and NumbersIn must find the same gaps, or gaps and numbers would no longer pair
    /// up.
    /// </summary>
    [GeneratedRegex(@"\[\w*_num\]")]
    private static partial Regex Number();

    /// <summary>
    /// Get and Set must reach the same field, or the old value would not come back.
    /// </summary>
    private sealed record EffectNumber(string Name, Func<AbilityEffectInfo, double> Get, Action<AbilityEffectInfo, double> Set)
    {
        /// <summary>
        /// Hands over what is read while the number is another. The reading must be over when it
        /// returns.
        /// </summary>
        public T WhileChanged<T>(AbilityEffectInfo effect, Func<T> read)
        {
            var value = Get(effect);
            // Half of 0 would be no change, so 0 becomes 1. Whole numbers are cut by their setter:
            // 3 turns become 1, and 1 turn becomes 0.
            Set(effect, value == 0 ? 1 : value / 2);
            try
            {
                return read();
            }
            finally
            {
                // Also after a battle that throws, or later checks would work with the changed
                // number.
                Set(effect, value);
            }
        }
    }

    /// <summary>
    /// Two equal teams of which most dragons have the ability. The others have something else in every battle, since some effects need company.
    /// </summary>
    private sealed class Duel(GameContent content, string abilityId)
    {
        /// <summary>
        /// The first two places of the team get other abilities; the rest get the one that is
        /// tested.
        /// </summary>
        private const int Companions = 2;

        private readonly BattleContent _content = new(content);
        private readonly List<AbilityData> _others = content.Abilities.GetTable<AbilityData>();

        /// <summary>
        /// Holds for one state of the effect only. The unchanged duel must be played while the
        /// effect has its own value, which Matters does by asking it first.
        /// </summary>
        private readonly Dictionary<int, ulong> _played = [];

        /// <summary>How a battle ends. The same one is played once.</summary>
        public ulong Play(int seed)
        {
            if (!_played.TryGetValue(seed, out var end))
            {
                _played[seed] = end = PlayOnce(seed);
            }

            return end;
        }

        private ulong PlayOnce(int seed)
        {
            var team = SimulationTeam.Create(content, Level);
            // These are the kinds of dragons, not single dragons. Both teams name the same ids, so
            // a change here reaches both sides.
            var kinds = team.ConvertAll(dragon => _content.GetDragon(dragon!.Id));
            // Kept before the first change, to be put back after the battle.
            var abilities = kinds.ConvertAll(static kind => kind.Ability);
            foreach (var (place, kind) in kinds.Index())
            {
                // The pairs move on with the seed. Among 10 abilities, seed 3 takes those at 6 and
                // 7, and seed 5 begins again at 0 and 1.
                kind.Ability = place < Companions ? _others[((seed * Companions) + place) % _others.Count].Guid : abilityId;
            }

            var opponents = team.ConvertAll(static dragon => new BattlePvpEnemy { DragonId = dragon!.Id, Level = Level, AbilityLevel = Rank });
            var battle = new BattleData { Id = "duel", Waves = [new WaveInfo()], PvpEnemies = opponents };
            try
            {
                // The hash of the final state stands for the whole battle: two battles with the
                // same hash count as the same.
                return new BattleSimulator(_content, team, battle, BattleType.PvP).Play(seed).StateHash;
            }
            finally
            {
                foreach (var (kind, ability) in kinds.Zip(abilities))
                {
                    kind.Ability = ability;
                }
            }
        }
    }
}
