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
    private const int MostBattles = 200;
    private const int Rank = 1;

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

    public string What => "texts of abilities";

    public IEnumerable<string> FindMistakes(string contentFolder) =>
        FindMistakes(ContentBuild.FilesOf(contentFolder, new DataKind()), ContentBuild.FilesOf(contentFolder, new TextKind()));

    /// <summary>Data that is wrong itself makes no battles.</summary>
    internal static IEnumerable<string> FindMistakes(IReadOnlyList<SourceFile> data, IEnumerable<SourceFile> texts)
    {
        var mistakes = DataCheck.Run(data, out var content);
        return mistakes.Count > 0 || content is null ? mistakes : FindMistakes(content, texts).Distinct();
    }

    private static IEnumerable<string> FindMistakes(GameContent content, IEnumerable<SourceFile> texts)
    {
        var files = texts.Select(static file => (file.Path, Texts: TextCheck.Read(file))).ToList();
        foreach (var ability in content.Abilities.GetTable<AbilityData>())
        {
            foreach (var (at, effect) in (ability.Effects ?? []).Index())
            {
                if (content.Abilities.GetDragonAbilityFromEffectInfo(effect) is not { Type: var type })
                {
                    continue;
                }

                var key = $"{ability.Guid}{LocalizationUtils.AbilityInfoSuffix}_{at}".ToLowerInvariant();
                foreach (var (path, words) in files.Where(file => file.Texts.ContainsKey(key)))
                {
                    foreach (var mistake in Check(content, ability, effect, type, words[key]))
                    {
                        yield return $"{path}(1): The text \"{key}\" {mistake}";
                    }
                }
            }
        }
    }

    private static IEnumerable<string> Check(
        GameContent content, AbilityData ability, AbilityEffectInfo effect, DragonBehaviourType type, string text)
    {
        if (HasExceptions(type) && Absolute().Match(text) is { Success: true } word)
        {
            yield return $"says \"{word.Value}\", but {type} makes exceptions. Name what it does.";
        }

        foreach (var number in Numbers)
        {
            if (TellsIt(text, effect, type, number) && !Matters(content, ability, effect, number))
            {
                yield return $"tells a number that no battle reads ({number.Name}). Leave it out.";
            }
        }
    }

    /// <summary>Whether there is something helpful or harmful that the behaviour leaves alone.</summary>
    private static bool HasExceptions(DragonBehaviourType type) => Enum.GetValues<DragonBehaviourType>().Any(other => type switch
    {
        DragonBehaviourType.Cleanse => other.IsNegative() && !other.IsCleanseRelevant(),
        DragonBehaviourType.Immunity => other.IsNegative() && !other.IsImmuneRelevant(),
        DragonBehaviourType.Purge => other.IsPositive() && !other.IsPurgeRelevant(),
        DragonBehaviourType.Steal => other.IsPositive() && !other.IsStealRelevant(),
        _ => false,
    });

    private static bool TellsIt(string text, AbilityEffectInfo effect, DragonBehaviourType type, EffectNumber number)
    {
        var told = NumbersIn(text, effect, type);
        return !told.SequenceEqual(number.WhileChanged(effect, () => NumbersIn(text, effect, type)));
    }

    private static List<string> NumbersIn(string text, AbilityEffectInfo effect, DragonBehaviourType type)
    {
        var numbers = new EffectNumbers(effect, type, Rank, styleFormat: null);
        return [.. Number().Matches(text).Select(match => numbers.Next(match.Value))];
    }

    /// <summary>Whether any battle in which both sides cast the ability goes another way with another number.</summary>
    private static bool Matters(GameContent content, AbilityData ability, AbilityEffectInfo effect, EffectNumber number)
    {
        var (original, changed) = (new Duel(content, ability.Guid!), new Duel(content, ability.Guid!));
        return Enumerable.Range(0, MostBattles).Any(seed => original.Play(seed) != number.WhileChanged(effect, () => changed.Play(seed)));
    }

    [GeneratedRegex(@"\b(everything|anything|nothing|alles|nichts)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Absolute();

    [GeneratedRegex(@"\[\w*_num\]")]
    private static partial Regex Number();

    private sealed record EffectNumber(string Name, Func<AbilityEffectInfo, double> Get, Action<AbilityEffectInfo, double> Set)
    {
        public T WhileChanged<T>(AbilityEffectInfo effect, Func<T> read)
        {
            var value = Get(effect);
            Set(effect, value == 0 ? 1 : value / 2);
            try
            {
                return read();
            }
            finally
            {
                Set(effect, value);
            }
        }
    }

    /// <summary>
    /// Two equal teams of which most dragons have the ability. The others have something else in every battle, since some effects need company.
    /// </summary>
    private sealed class Duel(GameContent content, string abilityId)
    {
        private const int Companions = 2;

        private readonly BattleContent _content = new(content);
        private readonly List<AbilityData> _others = content.Abilities.GetTable<AbilityData>();

        public ulong Play(int seed)
        {
            var team = SimulationTeam.Create(content, Level);
            var kinds = team.ConvertAll(dragon => _content.GetDragon(dragon!.Id));
            var abilities = kinds.ConvertAll(static kind => kind.Ability);
            foreach (var (place, kind) in kinds.Index())
            {
                kind.Ability = place < Companions ? _others[((seed * Companions) + place) % _others.Count].Guid : abilityId;
            }

            var opponents = team.ConvertAll(static dragon => new BattlePvpEnemy { DragonId = dragon!.Id, Level = Level, AbilityLevel = Rank });
            var battle = new BattleData { Id = "duel", Waves = [new WaveInfo()], PvpEnemies = opponents };
            try
            {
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
