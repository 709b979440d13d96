using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data;
using Kelvar.ContentBuilder.Data.Checks;
using Kelvar.Desktop.Commands;

namespace Kelvar.Program.Tests;

public sealed class ContentCheckTests : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("kelvar").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public void The_game_itself_has_no_mistakes() =>
        Assert.Empty(DataCheck.Run(FilesOf(new DataKind()), FilesOf(new TextKind())));

    [Fact]
    public void The_templates_have_no_mistakes_and_may_name_those_that_the_build_makes() =>
        Assert.Empty(new TemplateCheck().FindMistakes(Path.Combine(Repository(), "content")));

    [Fact]
    public void No_language_lacks_a_text_or_a_placeholder()
    {
        Assert.Empty(new TextCheck().FindMistakes(Path.Combine(Repository(), "content")));

        Directory.CreateDirectory(Path.Combine(_folder, "texts"));
        File.WriteAllText(Path.Combine(_folder, "texts/a_en.json"), """{"one": "{0} egg", "two": "nest", "three": "roof"}""");
        File.WriteAllText(Path.Combine(_folder, "texts/a_de.json"), """{"one": "{1} Ei", "three": "Dach"}""");
        var mistakes = new TextCheck().FindMistakes(_folder).ToList();
        Assert.Equal(2, mistakes.Count);
        Assert.All(mistakes, mistake => Assert.Contains("a_de.json(1)", mistake));
    }

    [Fact]
    public void Abilities_promise_only_what_battles_keep()
    {
        Assert.Empty(new AbilityTextCheck().FindMistakes(Path.Combine(Repository(), "content")));

        var file = Path.Combine(_folder, "a_en.json");
        File.WriteAllText(file, """
            {
              "fair_wind_mstr_0": "Raises attack by [ab_percent_num] for [ab_turn_num].",
              "lighthouse_watch_mstr_1": "Strikes back [ab_percent_num] harder for [ab_turn_num].",
              "tide_mantle_mstr_0": "Washes everything harmful off."
            }
            """);
        var mistakes = AbilityTextCheck.FindMistakes(FilesOf(new DataKind()), [new SourceFile(file, "a_en")]).Order().ToList();
        Assert.Collection(
            mistakes,
            number => Assert.Contains("\"lighthouse_watch_mstr_1\" tells a number that no battle reads (amount)", number),
            word => Assert.Contains("\"tide_mantle_mstr_0\" says \"everything\"", word));
    }

    [Theory]
    [InlineData("dragons: {a: {species: Sailwink}}", 1, "Sailwing")]
    [InlineData("dragons:\n  a: {maxLevel: high}", 2, "a whole number")]
    [InlineData("dragons:\n  a: {maxTeir: 3}", 2, "MaxTier")]
    [InlineData("dragon: {}", 1, "dragons")]
    [InlineData("curves: {a: [1}", 1, "")]
    [InlineData("curves: {a: [1]}\ntables: {}\nrewards:\n  b: [1 Gold, 2 Coin]", 4, "Coin")]
    [InlineData("rewards:\n  a: [b]\n  b: [a]", 2, "holds itself")]
    [InlineData("rewards:\n  a: [5 Coin, nothing]", 2, "\"nothing\"")]
    [InlineData("dragons:\n  a: {ability: roar}", 2, "\"roar\"")]
    [InlineData("dragons:\n  a: {hpCoefficient: 0}", 2, "coefficients")]
    [InlineData("battles:\n  a: {waves: [3], enemies: [b], bosses: [b]}", 2, "formation")]
    [InlineData("abilities:\n  a: {effects: [{does: Heal, to: Self, amount: 1, grows: Add7}]}", 2, "c_add7")]
    [InlineData("abilities:\n  a: {effects: [{does: Taunt, to: Self, activationTrigger: Match, durationCurve: b}]}", 2, "never wears down")]
    [InlineData("regions:\n  Normal_2: {number: 1, chapters: [{nodes: []}]}", 2, "Normal_1")]
    public void Mistakes_are_told_with_their_line(string yaml, int line, string reason)
    {
        var file = Path.Combine(_folder, "a.yaml");
        File.WriteAllText(file, yaml);
        var mistakes = DataCheck.Run([new SourceFile(file, "a")]);
        Assert.Contains(mistakes, mistake => mistake.StartsWith($"{file}({line}): ", StringComparison.Ordinal) && mistake.Contains(reason));
    }

    [Fact]
    public void A_material_for_training_that_only_the_map_gives_is_told()
    {
        var files = FilesOf(new DataKind());
        var lines = files.Single(file => file.Name.EndsWith("lines", StringComparison.Ordinal));
        var changed = Path.Combine(_folder, "lines.yaml");
        File.WriteAllText(changed, File.ReadAllText(lines.Path).Replace("ScaleSavageFlawless", "Rune"));

        Assert.Contains("takes ScaleSavageFlawless", Assert.Single(DataCheck.Run([.. files.Except([lines]), new SourceFile(changed, lines.Name)])));
    }

    [Theory]
    [InlineData("obj: {uniqueid: a}", "\"uniqueid\". Did you mean uniqueId")]
    [InlineData("obj: {price: {currency: gold}}", "\"obj\": \"price\": \"currency\"")]
    [InlineData("obj: {titleFallback: \" \"}", "\"titleFallback\" can't be")]
    [InlineData("obj: {uniqueId: \"a_{round}\", price: {currency: hardcash, cost: 3}}", null)]
    public void A_live_event_that_the_game_would_not_read_whole_is_told(string payload, string? reason)
    {
        Directory.CreateDirectory(Path.Combine(_folder, "data"));
        File.WriteAllText(Path.Combine(_folder, "data/a.yaml"), $$$$"""
            eventTypes: {SpecialOfferEventV2: ABAE4F54-1827-481B-B514-CCF8CC8914C0}
            calendar: {sale: {type: SpecialOfferEventV2, from: Monday, days: 1, data: {{{{{payload}}}}}}}
            """);

        var mistakes = new LiveEventCheck().FindMistakes(_folder).ToList();

        Assert.Equal(reason == null ? 0 : 1, mistakes.Count);
        Assert.All(mistakes, mistake => Assert.Contains("sale: ", mistake));
        Assert.All(mistakes, mistake => Assert.Contains(reason!, mistake));
    }

    private static List<SourceFile> FilesOf(ContentKind kind) => ContentBuild.FilesOf(Path.Combine(Repository(), "content"), kind);

    private static string Repository()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Kelvar.slnx")))
        {
            folder = Path.GetDirectoryName(folder)!;
        }

        return folder;
    }
}
