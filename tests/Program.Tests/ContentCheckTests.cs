/*
 * Tries the content checks and the content build on three kinds of input: the game's real content
 * folder, which must give no mistakes; small wrong files that a test writes into its own temporary
 * folder; and one large set of wrong content that a fixture holds. A check answers with messages
 * that name a file, a line in brackets and a reason, and the tests compare pieces of these
 * messages, so a new wording in a check has to be followed here. The data tests go through the
 * helper Check, which makes one list of mistakes out of two ways of failing. The real content also
 * serves as a base for some of the wrong input, so an edit of the content can fail a test without
 * any change of code.
 */
using Kelvar.ContentBuilder;
using Kelvar.ContentBuilder.Data;
using Kelvar.ContentBuilder.Data.Checks;
using Kelvar.Desktop.Commands;
using Kelvar.Engine;

namespace Kelvar.Program.Tests;

/// <summary>
/// As a class fixture, MistakenContent is made once by xUnit and handed to each test case, while
/// this class itself is made anew for each case. That keeps the long theory below affordable, as
/// its hundreds of rows look into one finished list. The tests must only read the fixture, because
/// a change to it would reach the cases that run later.
/// </summary>
public sealed class ContentCheckTests(MistakenContent mistaken) : IClassFixture<MistakenContent>, IDisposable
{
    /// <summary>
    /// Found once, when the class is first used, by walking up from the test binaries. If the walk
    /// fails, the static initializer throws, and then each test of the class fails with a type
    /// initialization error, even those that need no real content.
    /// </summary>
    public static readonly string ContentFolder = Path.Combine(Repository(), "content");

    /// <summary>
    /// Belongs to a single test case, as xUnit makes a new instance for each one, and it starts
    /// empty under a random name. So two cases can both write an a.yaml without meeting, and
    /// messages that hold this path can only be compared after cutting it off or putting it into
    /// the expected text.
    /// </summary>
    private readonly string _folder = Directory.CreateTempSubdirectory("kelvar").FullName;

    /// <summary>
    /// xUnit calls this after each case, whether it passed or not. It must be recursive, since
    /// tests make subfolders such as texts and art. Nothing may still be working in the folder at
    /// this point, which is why builds are held by a using and the background task of the cache
    /// test is awaited before its method ends.
    /// </summary>
    public void Dispose() => Directory.Delete(_folder, recursive: true);

    /// <summary>
    /// The input is the content as it stands in the repository. Assert.Empty prints what it finds
    /// in the collection, so a failure here shows the messages of the check, with the places to
    /// correct.
    /// </summary>
    [Fact]
    public void The_game_itself_has_no_mistakes() =>
        Assert.Empty(new DatabaseCheck().FindMistakes(new(ContentFolder)));

    [Fact]
    public void The_templates_have_no_mistakes_and_may_name_those_that_the_build_makes() =>
        Assert.Empty(new TemplateCheck().FindMistakes(new(ContentFolder)));

    [Fact]
    public void The_palettes_have_every_colour_that_the_game_can_ask_for() =>
        Assert.Empty(new PaletteCheck().FindMistakes(new(ContentFolder)));

    /// <summary>
    /// Works in two halves. The real content must give no mistakes, but a check that finds nothing
    /// at all would pass that too, so two small pairs of files follow, whose six mistakes must be
    /// told and no others. The tests of abilities and of wording are built in the same way.
    /// </summary>
    [Fact]
    public void No_language_lacks_a_text_or_a_placeholder()
    {
        Assert.Empty(new TextCheck().FindMistakes(new(ContentFolder)));

        // The check is given the folder above and finds the files in its subfolder texts.
        // File.WriteAllText makes no folders, so this one has to exist first.
        Directory.CreateDirectory(Path.Combine(_folder, "texts"));
        // The English side of the first pair. The text "three" is right in both languages and
        // stands for what must not be told. The text "five" opens a <size> that it never closes,
        // which is a mistake of the English file alone and is expected at a_en.json(1).
        File.WriteAllText(Path.Combine(_folder, "texts/a_en.json"), """{"one": "{0} egg", "two": "nest", "three": "roof", "four": "Nobody is home", "five": "<size=40>Oh!"}""");
        File.WriteAllText(Path.Combine(_folder, "texts/a_de.json"), """
            {"one": "{1} Ei", "three": "Dach", "four": "Nobody is home",
            "five": "Oh!", "fiv": "Oh!"}
            """);
        // The key "two" stands in a_en.json already, which must be told although each file is
        // right by itself. Its translation in b_de.json doesn't make up for the gap in a_de.json:
        // "two" is still expected as missing there, so a language file is held against the English
        // file of the same beginning.
        File.WriteAllText(Path.Combine(_folder, "texts/b_en.json"), """{"two": "egg"}""");
        File.WriteAllText(Path.Combine(_folder, "texts/b_de.json"), """{"two": "Ei"}""");
        var mistakes = new TextCheck().FindMistakes(new(_folder)).ToList();
        // Sorting by ordinal value makes the test independent of the order in which the check
        // finds things. The paths all begin with the random folder, so the slice cuts its length
        // and the 7 characters of "/texts/", and what is left begins with "a_de.json(1): ".
        // Assert.Collection also demands exactly as many messages as there are inspectors, so a
        // seventh mistake fails the test.
        Assert.Collection(
            mistakes.Order(StringComparer.Ordinal).Select(mistake => mistake[(_folder.Length + "/texts/".Length)..]),
            mistake => Assert.StartsWith("a_de.json(1): The text \"four\" is still English", mistake),
            mistake => Assert.StartsWith("a_de.json(1): The text \"one\" has other placeholders", mistake),
            mistake => Assert.StartsWith("a_de.json(1): The text \"two\" is missing", mistake),
            mistake => Assert.StartsWith("a_de.json(2): The text \"fiv\" has no English original", mistake),
            mistake => Assert.StartsWith("a_en.json(1): The <size> in \"five\" has no end", mistake),
            mistake => Assert.StartsWith("b_en.json(1): The text \"two\" stands in a_en.json too", mistake));
    }

    /// <summary>
    /// The second half takes the abilities from the real content and only the texts from a file of
    /// its own. An ability such as fair_wind or tide_mantle that gets another effect in the content
    /// can therefore change what is expected here.
    /// </summary>
    [Fact]
    public void Abilities_promise_only_what_battles_keep()
    {
        Assert.Empty(new AbilityTextCheck().FindMistakes(new(ContentFolder)));

        var file = Path.Combine(_folder, "a_en.json");
        File.WriteAllText(file, """
            {
              "fair_wind_mstr_0": "Raises attack by [ab_percent_num] for [ab_turn_num].",
              "lighthouse_watch_mstr_1": "Strikes back [ab_percent_num] harder for [ab_turn_num].",
              "tide_mantle_mstr_0": "Washes everything harmful off.",
              "firm_stand_mstr_0": "Draws attacks to itself for 3 moves.",
              "whistle_up_mstr_0": "Gives all allies charge.",
              "loose_knots_mstr_0": "Lowers the attack of all enemies.",
              "clean_sheets_mstr_1": "Washes [ab_percent_num] of it off."
            }
            """);
        var mistakes = AbilityTextCheck.FindMistakes(new CheckedFolder(ContentFolder).Draft.Content, [new SourceFile(file, "a_en")]).Order().ToList();
        // The inspectors follow the order of the texts in the file, with none for
        // "fair_wind_mstr_0". A text that is added above must get its inspector at the same place
        // in the row, or the ones after it look at the wrong message.
        Assert.Collection(
            mistakes,
            number => Assert.Contains("\"lighthouse_watch_mstr_1\" tells a number that no battle reads (amount)", number),
            word => Assert.Contains("\"tide_mantle_mstr_0\" says \"everything\"", word),
            own => Assert.Contains("a_en.json(5): The text \"firm_stand_mstr_0\" says \"3 moves\"", own),
            target => Assert.Contains("\"whistle_up_mstr_0\" speaks of \"all allies\"", target),
            value => Assert.Contains("\"loose_knots_mstr_0\" doesn't speak of \"defence\"", value),
            gap => Assert.Contains("\"clean_sheets_mstr_1\" asks for [ab_percent_num], which Cleanse doesn't have", gap));
    }

    /// <summary>
    /// Here a text is held against its neighbours and not against an ability. Five texts put the
    /// percentage after "um" and the turns before "lang", and the sixth has the two exchanged. Both
    /// placeholders are known ones, so just their places give the mistake away.
    /// </summary>
    [Fact]
    public void A_number_of_an_ability_that_stands_in_another_ones_place_is_told()
    {
        var file = Path.Combine(_folder, "a_de.json");
        File.WriteAllText(file, $$"""
            {
              {{string.Concat(Enumerable.Range(0, 5).Select(static at => $"\"{at}\": \"Heilt um [ab_percent_num], [ab_turn_num] lang.\", "))}}
              "odd": "Stärkt um [ab_turn_num], [ab_percent_num] lang."
            }
            """);
        // Assert.Single says two things at once: the exchanged text is told, and none of the five
        // usual ones is. Were the comparison turned round, with the five measured by the one, this
        // would fail with five messages.
        var mistake = Assert.Single(AbilityTextCheck.FindMistakes(new CheckedFolder(ContentFolder).Draft.Content, [new SourceFile(file, "a_de")]));
        Assert.StartsWith($"{file}(3): The text \"odd\"", mistake);
    }

    /// <summary>
    /// The keys of the wrong texts are named after their mistakes, and the two texts called "fine"
    /// collect what looks similar but is right. When a rule becomes stricter, the "fine" texts show
    /// whether it now hits too much.
    /// </summary>
    [Fact]
    public void Texts_keep_to_the_rules_of_the_house()
    {
        Assert.Empty(new WordingCheck().FindMistakes(new(ContentFolder)));

        Directory.CreateDirectory(Path.Combine(_folder, "texts"));
        File.WriteAllText(Path.Combine(_folder, "texts/a_en.json"), """
            {
            "fine": "{0}% of ×5, 3–9, 12,000, 3d 4h, DawnMoth #5751, {0}-day", "times": "x{0} eggs", "range": "3-9", "hours": "72h",
            "long": "12000 coins", "doubled": "in the the nest", "gap": "in  the nest",
            "word": "Claim it", "german": "Ein Nest"
            }
            """);
        File.WriteAllText(Path.Combine(_folder, "texts/a_de.json"), """{"share": "5%", "formal": "Bitte leeren Sie das Nest", "fine": "{0}\u00A0%, 2-mal „gut“", "quoted": "“Gut“"}""");
        var mistakes = new WordingCheck().FindMistakes(new(_folder)).ToList();
        // Splitting at the quotation marks gives the first quoted piece at index 1 and the second
        // at index 3. A message that begins with a_en.json(4): "Claim" has the faulty words first
        // and the key next, so index 3 is the key. This relies on messages that quote these two
        // things in this order. The list holds each of the 11 keys once, so a text that is told
        // twice fails the test as well.
        Assert.Equal(["doubled", "formal", "gap", "german", "hours", "long", "quoted", "range", "share", "times", "word"], mistakes.Select(mistake => mistake.Split('"')[3]).Order(StringComparer.Ordinal));
        Assert.Contains(mistakes, mistake => mistake.Contains("a_en.json(4): \"Claim\""));
    }

    [Theory]
    [InlineData("dragons: {a: {species: Sailwink}}", 1, "Sailwing")]
    [InlineData("dragons:\n  a: {maxLevel: high}", 2, "a whole number")]
    [InlineData("dragons:\n  a: {maxTeir: 3}", 2, "MaxTier")]
    [InlineData("dragon: {}", 1, "dragons")]
    [InlineData("curves: {a: [1}", 1, "")]
    [InlineData("curves: {a: [1]}\ntables: {}\nrewards:\n  b: [1 Gold, 2 Coin]", 4, "Coin")]
    [InlineData("rewards:\n  a: [b]\n  b: [a]", 2, "holds itself")]
    [InlineData("rewards:\n  a_1: [a_2]\n  a_2: [a_1]\n  a_3: 5 Coin", 2, "holds itself")]
    [InlineData("rewards:\n  a: [5 Coin, nothing]", 2, "\"nothing\"")]
    [InlineData("dragons:\n  a: {ability: roar}", 2, "\"roar\"")]
    [InlineData("dragons:\n  a: {hpCoefficient: 0}", 2, "coefficients")]
    [InlineData("battles:\n  a: {waves: [3], enemies: [b], bosses: [b]}", 2, "the dragon \"b\"")]
    [InlineData("abilities:\n  a: {effects: [{does: Heal, to: Self, amount: 1, grows: Add7}]}", 2, "c_add7")]
    [InlineData("abilities:\n  a: {effects: [{does: Nurture, to: ExcludeSelf, turns: 3, amount: 1}, {does: Endurance, to: Self, amount: 1}]}", 2, "stands alone")]
    [InlineData("abilities:\n  a: {effects: [{does: Taunt, to: Self, activationTrigger: Match, durationCurve: b}]}", 2, "never wears down")]
    [InlineData("buildings:\n  Fishery: [{}, {cost: 5, time: 0}]", 2, "cost and the time")]
    [InlineData("buildings:\n  Fishery: [{playerMinLevel: 5}, {playerMinLevel: 2, cost: 5, time: 5}]", 2, "higher level")]
    [InlineData("buildings:\n  Fishery: [{playerStorage: 0}]", 2, "PlayerStorage must be above 0")]
    [InlineData("tutorials:\n  a:\n    - {id: b, in: Battle, board: [......., ......., .....b., ...a.b., .......]}", 3, "No gem can be moved")]
    [InlineData("tutorials:\n  a:\n    - {id: b, in: Battle, board: [......., ......., .....b., ...aac., .......]}", 3, "share a frame")]
    [InlineData("crossBreeding:\n  SailwingRamhorn: [Sailwing, Ramhorn]\n  RamhornTileback: [Ramhorn, Sailwing]", 3, "has the parents of SailwingRamhorn")]
    [InlineData("tutorials:\n  a:\n    - {id: b, in: Home, says: [Tuli], at: -3800}", 3, "The bubble lies outside")]
    [InlineData("tutorials:\n  a:\n    - {id: b, in: Home, until: [Delay, 250]}", 3, "Nobody waits")]
    [InlineData("tutorials:\n  a:\n    - {id: b, in: Home, hole: [3, 4, 5, 0]}", 3, "hole of 5 by 0")]
    [InlineData("breeding:\n  1: {rarities: &r [1, 1, 1, 1, 1], cross: 1, crossRarities: *r, minutes: 15, fish: 1}\n  2: {rarities: *r, cross: 1, crossRarities: *r, minutes: 2, fish: 2}\n  3: {rarities: *r, cross: 1, crossRarities: *r, minutes: 60, fish: 3}", 3, "2 minutes after 15")]
    [InlineData("tutorials:\n  a:\n    - {id: b, in: Home, hole: [3, 4, 4200, 150]}", 3, "larger than the screen")]
    [InlineData("directChests:\n  a: {purchaseLimit: 0}", 2, "there would be no limit")]
    [InlineData("regions:\n  Normal_2: {number: 1, chapters: [{nodes: []}]}", 2, "Normal_1")]
    public void Mistakes_are_told_with_their_line(string yaml, int line, string reason)
    {
        var file = Path.Combine(_folder, "a.yaml");
        File.WriteAllText(file, yaml);
        // Some rows already fail while the file is read, such as the one with a bracket that is
        // never closed, and others only when the entries are compared. Check brings both to the
        // same list, so the rows needn't say which it is.
        var mistakes = Check([new SourceFile(file, "a")]);
        // Asks for one fitting message and allows others beside it. A fragment of a few lines
        // lacks much that a real entry has, so further mistakes are no surprise. Path and line
        // must stand at the very beginning, in the form a.yaml(2): with the full path before it.
        Assert.Contains(mistakes, mistake => mistake.StartsWith($"{file}({line}): ", StringComparison.Ordinal) && mistake.Contains(reason));
    }

    /// <summary>
    /// Every one of these once came past the check, or would be as easy to make, and a player would see it. It is told with its entry, file or
    /// line, which is named by what stands there, as its number changes with the content.
    /// </summary>
    [Theory]
    [InlineData("nobody_a", "ability \"roar\"")]
    [InlineData("nobody_a", "\"dragon_name_nobody_a\" is missing")]
    [InlineData("dragons/nobody_a.xml", "looks like the stand-in")]
    [InlineData("nobody_b", "coefficients")]
    [InlineData("nobody_c", "maxSpirit")]
    [InlineData("nobody_c", "curve \"no curve\"")]
    [InlineData("untold", "\"untold_title\" is missing")]
    [InlineData("no dragon", "reward \"drake\"")]
    [InlineData("no trust", "dragon \"drake\"")]
    [InlineData("no sheep", "\"sheep_9\"")]
    [InlineData("turned round", "MinAmount is 9, and MaxAmount only 3")]
    [InlineData("of nothing", "amount must be above 0")]
    [InlineData("ring", "holds itself")]
    [InlineData("tin chest", "chest \"chest_tin\"")]
    [InlineData("faceless", "icon \"ArenaReroll\"")]
    [InlineData("weightless", "weight must be above 0")]
    [InlineData("curveless", "curve \"no rule\"")]
    [InlineData("empty", "list is empty")]
    [InlineData("no enemy", "dragon \"drake\"")]
    [InlineData("no boss", "needs waves, enemies and a boss")]
    [InlineData("no boost", "adjustment \"furious\"")]
    [InlineData("no room", "no formation")]
    [InlineData("no rule", "team restriction \"nobody at all\"")]
    [InlineData("no guest", "Guest \"drake,5,1\"")]
    [InlineData("no species", "Species \"drakes\"")]
    [InlineData("no colour", "Color \"pink\"")]
    [InlineData("no quest", "quest battle \"no battles\"")]
    [InlineData("no quest", "EnergyCost must be above 0")]
    [InlineData("Normal_98", "text \"region_normal_98\"")]
    [InlineData("Normal_98", "text \"chapter_normal_98_1\"")]
    [InlineData("Normal_98", "EnergyCost must be above 0")]
    [InlineData("mistakes.yaml", "shows 5 Rune at the node R98C1N2")]
    [InlineData("Normal_98", "must be a battle against an alpha")]
    [InlineData("tex_transition_nowhere", "loadingImageName")]
    [InlineData("chap9801", "has 5 stones, but the chapter has 2 nodes")]
    [InlineData("chap9802", "can't be entered")]
    [InlineData("chap9803", "must begin with \"map_region_forest_\"")]
    [InlineData("untold", "text \"dial_untold_1\"")]
    [InlineData("no nest", "UseTime must be above 0")]
    [InlineData("no nest", "reward \"no egg\"")]
    [InlineData("no nest", "No level of the hatchery opens this nest")]
    [InlineData("Lesson", "First is about the dragon \"drake\"")]
    [InlineData("Lesson", "Second is about frotu_nightfrost, whom no reward")]
    [InlineData("tutorials.yaml", "waits for \"TapNode2\"")]
    [InlineData("no bot", "dragon \"drake\"")]
    [InlineData("no section", "\"shop_no_section\" is missing")]
    [InlineData("no section", "not \"0 HardCash\"")]
    [InlineData("no section", "reward \"pack of air\"")]
    [InlineData("no section", "offer picture \"coins_99\"")]
    [InlineData("no section", "no_card takes a picture of the shop")]
    [InlineData("no section", "text \"shop_untold\"")]
    [InlineData("no section", "PurchaseLimit must be above 0")]
    [InlineData("2 offers", "\"doubled\"")]
    [InlineData("no draws", "no_dragons can give \"runes or a dragon_1\"")]
    [InlineData("no draws", "shows frotu_nightfrost, whom it never gives")]
    [InlineData("no draws", "\"torn.png\"")]
    [InlineData("no draws", "colour \"gold\"")]
    [InlineData("no trigger", "node \"R9C9N9\"")]
    [InlineData("no trigger", "triggered offer \"nothing more\"")]
    [InlineData("no trigger", "takes a banner")]
    [InlineData("no level", "MinLevel is 9, and MaxLevel only 3")]
    [InlineData("no level", "DefaultCost must be above 0")]
    [InlineData("no meter", "TimerInDays must be above 0")]
    [InlineData("no meter", "PointRequired must be above 0")]
    [InlineData("untold sale", "no goods|Rewards")]
    [InlineData("untold sale", "text \"shop_untold_sale\"")]
    [InlineData("untold sale", "\"torn_banner.png\"")]
    [InlineData("gift for nothing", "the game passes over it")]
    [InlineData("blind alley", "leads to \"nowhere\"")]
    [InlineData("blind alley", "\"imagepvrtc\" is given too")]
    [InlineData("torn news", "etc/torn.png")]
    [InlineData("torn news", "page \"cdn/pages/torn_{language}.html\"")]
    [InlineData("empty mail", "text \"mail_untold\"")]
    [InlineData("empty mail", "reward \"no gift\"")]
    [InlineData("letters.yaml", "dragon \"drake\"")]
    [InlineData("letters.yaml", "Write English")]
    [InlineData("arena_1b", "2 offers")]
    [InlineData("yellow nest", "1000 coins")]
    [InlineData("4-saffron-steppe.yaml", "region gives 26 Fish")]
    [InlineData("trust draw", "frotu_nightfrost, whom \"ember draw\" never gives")]
    [InlineData("StandingMedalBonus", "160")]
    [InlineData("burst.json", "nothing flies")]
    [InlineData("rune sale", "gives less for the price")]
    [InlineData("letter of the week", "gives 1000 Rune")]
    [InlineData("RareLootDrops", "drop 500 Rune")]
    [InlineData("MedalsPlayerWin is 10000", "a whole season")]
    [InlineData("options", "hold \"guild chest 3\"")]
    [InlineData("<track opacity=\"0:0 0.06:0", "opacity of 0")]
    [InlineData("id=\"lock\"", "width or height of 0")]
    [InlineData("sounds.json", "\"ui/popup\"")]
    [InlineData("letters.yaml", "\"to nobody\" needs a title and a text in")]
    [InlineData("letters.yaml", "served picture \"MessageCenter/etc/torn.png\"")]
    [InlineData("letters.yaml", "reward \"torn chest\"")]
    [InlineData("letters.yaml", "torn_{language}.html")]
    [InlineData("links.yaml", "letter \"never written\"")]
    [InlineData("guilds.yaml", "guild icon \"99\"")]
    [InlineData("raids.yaml", "dragon \"spcl_no_1\"")]
    [InlineData("arena.yaml", "Least is 50, and Most only 35")]
    [InlineData("moderation.yaml", "refuse")]
    [InlineData("players/a.yaml", "dragon \"drake\"")]
    [InlineData("players/a.yaml", "letter \"unwritten\"")]
    [InlineData("players/a.yaml", "guild \"Nobodies\"")]
    [InlineData("players/b.yaml", "no node 1 in chapter 1 of region 99")]
    [InlineData("players/c.yaml", "no section \"dragon\"")]
    [InlineData("nobody_a", "its id must have \"fo\"")]
    [InlineData("nobody_a", "The book doesn't show it")]
    [InlineData("saifo_fernspar.xml", "palette=\"green\"")]
    [InlineData("powerless", "without an \"amount\"")]
    [InlineData("in percent", "Write 0.3 for 30%, not 30")]
    [InlineData("contrary", "Change the sign")]
    [InlineData("too short", "without \"turns\"")]
    [InlineData("too kind", "It helps, but goes to AllEnemies")]
    [InlineData("Vuzezovid_4", "egg_R11")]
    [InlineData("R98C1N2", "Its enemies are of level 80")]
    [InlineData("R98C1N2", "Its powerRating is 9000")]
    [InlineData("R97C1N1_Before_Dial", "nobody hears this")]
    [InlineData("R98C1N1_Before_Dial", "3 lines at most")]
    [InlineData("no coins", "shows Coin, but its reward")]
    [InlineData("no coins", "are Hard")]
    [InlineData("no scales", "shows BlueScale, but its reward")]
    [InlineData("no section", "paid in whole pieces, not 4.99")]
    [InlineData("no section", "499 RealCash are dollars")]
    [InlineData("no section", "\"hasCooldown: yes\"")]
    [InlineData("missions.yaml", "amount of Easy must be above 0")]
    [InlineData("missions.yaml", "game mode 2670")]
    [InlineData("gift for nothing", "rewardCount is 9")]
    [InlineData("untold sale", "is in cents")]
    [InlineData("burst.json(3)", "\"effects/stra\"")]
    [InlineData("sounds.json", "\"ui/tikc\"")]
    [InlineData("QuestsButton.xml(2)", "text \"never_written\"")]
    [InlineData("\"global_collect_in_var\" is missing", "which BuildingStatsPanel shows")]
    [InlineData("guilds.yaml", "global_guild_country_5780")]
    [InlineData("arena.yaml(4)", "seasonDay")]
    [InlineData("arena.yaml", "silenceSecond")]
    [InlineData("players/a.yaml(2)", "dragon \"drake\"")]
    [InlineData("players/a.yaml(5)", "no section \"mails\"")]
    [InlineData("players/d.yaml(2)", "has no level 77")]
    [InlineData("players/e.yaml(1)", "has a level from 1 to")]
    [InlineData("pages/credits_en.html", "no such page in \"de\"")]
    [InlineData("world/extra.yml", "Nobody reads this file")]
    [InlineData("fair_wind", "30 turns outlast any battle")]
    [InlineData("fair_wind", "weaker with every rank")]
    [InlineData("too short", "No dragon has this ability")]
    [InlineData("valorous.yaml", "calls it a specialty_damager")]
    [InlineData("Meadery 7", "Its Cost is 900, and that of the level before 4500")]
    [InlineData("epic nest", "12 eggs and 288 seconds")]
    [InlineData("path of glory", "After the TrophyCount 200 comes 1800")]
    [InlineData("health by tier", "After 450 comes 70")]
    [InlineData("train savage 2", "savage_standartScale")]
    [InlineData("train savage 4", "trained with ScaleCunningPolished")]
    [InlineData("R1C1N1_Before_Dial", "Nobody says the text \"dial_r1c1n1_before_dial_3\"")]
    [InlineData("runes", "costs more than runes_few, and gives less")]
    [InlineData("quest_coins", "gives 90 Coin, and the easier one before it 600")]
    [InlineData("reg_2", "beyond the 7 columns")]
    [InlineData("boss_2", "in each other's place")]
    [InlineData("lasting 9", "nothing is left")]
    [InlineData("DragonDefeat", "asks for up to 150, 40, 100")]
    [InlineData("options", "InitialValue is 30, and BaseMaxValue only 3")]
    [InlineData("skyfo_limeboat.xml", "sign=\"leaf\"")]
    [InlineData("type.json", "no family \"txt\"")]
    [InlineData("type.json", "34 units high or more: \"hint\"")]
    [InlineData("sounds.json", "no group \"interfaces\"")]
    [InlineData("sounds.json", "at most 3")]
    [InlineData("nobody_a", "its id must begin with \"sai\"")]
    [InlineData("chat.yaml", "in the language en")]
    [InlineData("chat.yaml", "Write \"Raubzug\"")]
    [InlineData("sky folk", "nobody gets the reward for 33")]
    [InlineData("alpha_embers", "hasn't got 80 tiles")]
    [InlineData("mixed medium", "Nobody is of level 200")]
    [InlineData("guilds.yaml(", "from 1 to 25 members, not 240")]
    [InlineData("neighbours.yaml", "VipShare is a share")]
    [InlineData("raids.yaml", "After the Damage 5500 comes 900")]
    [InlineData("global_collect_btn", "empty in one language")]
    [InlineData("region_normal_2", "called \"Thistle Downs\"")]
    [InlineData("shop_coins_small", "</b>")]
    [InlineData("shop_coins_small", "would see the")]
    [InlineData("shop_coins_small", "begin with {0}")]
    [InlineData("QuestsButton.xml(2)", "\"Free today\" would be the same")]
    [InlineData("palettes.json", "no colour \"Fill\"")]
    [InlineData("palettes.json", "no palette \"Shop_Vip\"")]
    [InlineData("hearts", "before the season \"winter\" is over")]
    [InlineData("path of glory", "league Gold2 stands there twice")]
    [InlineData("saisw_duskpennant.xml", "shape=\"sailwing\"")]
    [InlineData("saiwi_goldstay", "shows it twice")]
    [InlineData("two rare ones", "a team has 5")]
    [InlineData("quest_fish", "Two of its tiers are Easy")]
    [InlineData("quest_fish medium", "takes 70 energy")]
    [InlineData("village stores", "have the title \"shop_coins_small\"")]
    [InlineData("village stores", "fish_small sells Fish, and its picture shows Coin")]
    [InlineData("riders_kit", "follows itself")]
    [InlineData("letters.yaml(", "Days must be above 0, not -30")]
    [InlineData("how the post works", "still English")]
    [InlineData("almanac", "level 400, which nobody reaches")]
    [InlineData("fish from the pier", "Write \"collect\"")]
    [InlineData("shop_en.json", "TODO")]
    [InlineData("shop_en.json", "no sign <sprite=987>")]
    [InlineData("BuildingStatsPanel.xml", "\"levl\"")]
    [InlineData("green nest", "that is blue can hatch")]
    [InlineData("sky folk", "have the title \"dragon_species_sai\"")]
    [InlineData("riders_saddle", "never comes up")]
    [InlineData("fish from the pier", "one of gift, reward, page and opens")]
    [InlineData("arena_2a", "costs 90 Medal, and what it holds about 900")]
    [InlineData("village stores", "Cooldown is 500 days")]
    [InlineData("sky folk", "two rewards for 1 dragons")]
    [InlineData("epic nest", "The nest is Epic, and")]
    [InlineData("path of glory", "in Silver1 earns 110 medals")]
    [InlineData("bot_mill_hands", "in the team twice")]
    [InlineData("standing draws", "draw_red costs 600")]
    [InlineData("daily draw", "who is as rare")]
    [InlineData("options", "FillRate must be 60 or more")]
    [InlineData("options", "The day 4 of the week")]
    [InlineData("options", "announces BlueScale, and its battles RedScale")]
    [InlineData("options", "ContinueCost is 9000")]
    [InlineData("train valorous 3", "same step of other classes 12")]
    [InlineData("loose_knots", "Its amount is 3, and that of others")]
    [InlineData("data/dragons", "Its BaseValueHp is 2")]
    [InlineData("foawi_sandypaddle", "are both Foamfin and Legendary")]
    [InlineData("chest_blue", "something red too")]
    [InlineData("R1C2N3", "gives 9000 Coin, and other nodes")]
    [InlineData("Rwd_ChapterR2C2", "gives 17 Coin, and the one before 150")]
    [InlineData("loot fish by tier", "After 30 comes 4800")]
    [InlineData("quest_coins", "takes 1 energy, and the easier one before it 7")]
    [InlineData("notice of the hoard", "isn't there on all of its days")]
    [InlineData("notice of the bundle", "counts down to its own end")]
    [InlineData("notice of news", "nothing behind it for a player of level 8")]
    [InlineData("notice of draws", "whom \"draw_daily\" never gives")]
    [InlineData("merchant's hoard", "costs 45 HardCash")]
    [InlineData("one fish too many", "go into no store")]
    [InlineData("letters.yaml", "Nobody sends the letter \"to nobody\"")]
    [InlineData("popup_current_rune_balance", "would see the <sprit=1>")]
    [InlineData("global_upgrade_btn", "letters, and the English one 7")]
    [InlineData("dragon_bio_vanvo_rustcrest_1", "The „")]
    [InlineData("ZazAvadadBottomBar.xml", "Two tabs are called \"home_tab_guild\"")]
    [InlineData("hearts.json", "live for 0 seconds")]
    [InlineData("chat_message.xml", "At a scale of 100")]
    [InlineData("paid twice", "gives Coin twice")]
    [InlineData("a mountain", "the largest pack of the shop")]
    [InlineData("no guest", "saitu_merrymast has a level from 1 to")]
    [InlineData("no trigger", "player level \"999\"")]
    [InlineData("Normal_98", "has no enemies but saitu_merrymast")]
    [InlineData("village.yaml", "The Time of the Fishery goes from 1080")]
    [InlineData("Breedery", "BreedTimes is at most 1")]
    [InlineData("harbour_box", "no main prize")]
    [InlineData("arena_coins", "everything there is sold for medals")]
    [InlineData("draft box", "begins anew before its 50 days")]
    [InlineData("sounds.json", "No sound of this group")]
    [InlineData("no fight", "There are no battles in it")]
    [InlineData("spcl_fr_1", "far from that of all other great dragons")]
    [InlineData("egg_R7", "shows Egg")]
    [InlineData("village_en.json", "There is no <style=figur>")]
    [InlineData("no place", "No place is left")]
    [InlineData("no such star", "No dragon can take the place")]
    [InlineData("chest_gold: {minLevel", "There is a \"gold chest\"")]
    [InlineData("title: shop_moonlight_gift", "There is a \"moonlight.png\"")]
    [InlineData("t: messages_catch_title", "There is a \"messages_catch_text\"")]
    [InlineData("letters.yaml(", "\"500\" Egg is far above")]
    [InlineData("box_runes: {rewardId", "\"300\" is far above")]
    [InlineData("tables.yaml", "belvo_clangor is 7000")]
    [InlineData("battles.yaml", "harder battles \"lantern 4\" of level 3")]
    [InlineData("{level: 47, waves", "\"drowsy\" and its leader \"lasting leader 12\"")]
    [InlineData("mission chest medium", "harder to get than \"mission chest easy\"")]
    [InlineData("belfrowl", "no reward for 5 of its 5")]
    [InlineData("chestId=\"chest_silver\"", "There is a \"shop_chest_silver\"")]
    [InlineData("ember trail", "about twisw_gloamtail, whom")]
    [InlineData("trust draw", "it gives 5, 1, 40 trust")]
    [InlineData("village.yaml", "4000 is far above all others")]
    [InlineData("5-murmur-fen.yaml", "shows \"tundra\" while it loads")]
    [InlineData("eggs of region 5: [", "Nothing names \"eggs of region 5\"")]
    [InlineData("harvest", "dressed as in the season \"lanterns\"")]
    [InlineData("\"fair_wind_mstr_0\"", "speaks of \"Verteidigung\", and the English one of \"attack\"")]
    [InlineData("loose_knots_title", "like \"fair_wind_title\"")]
    [InlineData("abilities_en.json", "Is \"[ab_percent_num]\" meant")]
    [InlineData("story_en.json", "called \"dial_r1c1n5_after_dial_1_worried\" in story_de.json")]
    [InlineData("shop_de.json", "a point between thousands")]
    [InlineData("next-century: {", "so it never comes")]
    [InlineData("\"Red\": \"", "nobody calls so")]
    [InlineData("popup.xml", "It goes on for 24 seconds")]
    [InlineData("burst.json", "It goes up to 90000")]
    [InlineData("spcl_st_2_raid4: {species", "of spcl_st_2_raid3, who has a star less, 140000")]
    [InlineData("sheep_3", "of sheep_2, who has a star less, 400")]
    [InlineData("lasting 10: {", "Its attackIncrease is -64")]
    [InlineData("village stores", "Cooldown is 50 days")]
    [InlineData("chest_silver", "costs more than \"royal chest\", and gives less Coin")]
    [InlineData("socialConfig: {", "RenameGamerIdCost is 1, and was about 100")]
    [InlineData("hourlyQuestDuration: ", "HourlyQuestDuration is 240, and was about 4")]
    [InlineData("{id: Welcome, in: Battle", "\"Welcome\" begins a battle with any gems")]
    [InlineData("{id: TapTrain1,", "\"TapTrain1\" leads into the care of nobody")]
    [InlineData("blossoms", "\"lanterns\" in February")]
    [InlineData("rune sale", "A cost of 1.99 usdcash has no cents. Write 199")]
    [InlineData("[19 Xp, sheep sheep_3", "gives 19 Xp, and the nodes beside it")]
    [InlineData("1-thistle-downs.yaml", "shows 2 trust mosfo_waymark at the node")]
    [InlineData("tables.yaml", "The weight of ramwi_butterhoof is 30, and that of foawi_sandypaddle")]
    [InlineData("second_breakfast", "6 is more than all of it")]
    [InlineData("ink_leech", "A power of 6 fells anybody")]
    [InlineData("DragonColorAbility", "Hard asks for 25 or 3")]
    [InlineData("eggs of region 4", "gives 200 Xp, and those of the steps")]
    [InlineData("chest_yellow", "It costs 600, and other Medium chests")]
    [InlineData("scales_purple", "gives 700 Xp, and those of other quests that are Hard 70")]
    [InlineData("spcl_ti_1_raid4: {level", "Its level is 3, and that of spcl_ti_1_raid3")]
    [InlineData("polished_scales", "gives 40 ScaleValorousPolished, and 4")]
    [InlineData("CurseEffectIcon.xml", "shows the icon of another")]
    [InlineData("GuildEnergy: {initialValue", "GuildEnergy fills up in 100 hours")]
    [InlineData("PvPEnergy: {initialValue", "PvPEnergy fills up in 0.5 hours")]
    [InlineData("standing draws", "\"bleu draw\", which does not exist")]
    [InlineData("elite draw", "\"dwan draw|Rewards\", which does not exist")]
    [InlineData("maxSpirit: 600", "MaxSpirit is 600, and it was about 60")]
    [InlineData("bundle_small", "its Coin alone about")]
    [InlineData("riders_kit", "its Rune alone about")]
    [InlineData("travel_pack", "its Coin alone about")]
    [InlineData("alpha_thunder", "Its power is 3.5, and that of other great dragons about 0.3")]
    [InlineData("spcl_mi_1", "and those of the great dragons beside it")]
    [InlineData("spcl_fr_1_raid6", "spcl_fr_1_raid5 waits there")]
    [InlineData("R2C2N6", "gives 1 Rune, and other nodes")]
    [InlineData("R5C1N3", "\"wild\" and \"leader\" exchanged")]
    [InlineData("blue easy", "blue but belfo_mosschime")]
    [InlineData("TapNode3", "node 2, which is won by then")]
    [InlineData("crystal chest", "gives 80 Coin, and both the next cheaper")]
    [InlineData("lantern night early", "belongs to \"lantern night\"")]
    [InlineData("bundle", "bundle_1_grand for nothing")]
    [InlineData("letters.yaml", "\"a tall parcel\" and \"our roof\" both say")]
    [InlineData("dial_r1c2n5_before_dial_1_happy", "says the same as \"dial_r1c1n3_before_dial_1_stern\"")]
    [InlineData("_victory=\"#lost\"", "_victory is #lost")]
    [InlineData("id=\"giveUp\"", "The button giveUp does OnContinueButtonClicked")]
    [InlineData("on=\"line\"", "Check which way it fades")]
    [InlineData("scales_red", "asks for green dragons")]
    [InlineData("options", "Members get \"dussw_bannerwing\"")]
    [InlineData("mission chest hard vip", "earns the trust of mosfo_waymark")]
    [InlineData("news of the arena", "leads to Arena, and that opens at level 6")]
    [InlineData("clean_sheets", "have the tag \"clean\"")]
    [InlineData("letters.yaml", "\"a sign\" comes at level 4")]
    [InlineData("PipPortrait.xml", "there is \"people/pip/happy\"")]
    [InlineData("no section", "no_end costs nothing")]
    [InlineData("{id: ViewArena,", "there is one at [0, -700]")]
    [InlineData("options.yaml", "lines in QuestConfig.TieredQuestDayInfoList")]
    [InlineData("id=\"collect\"", "The button collect lies on the slider progress")]
    [InlineData("type=\"BuildingStatsPanel\"", "No button does OnCollectPressed")]
    [InlineData("<trigger name=\"show\"", "Nothing happens when the game sets \"show\"")]
    [InlineData("R1C3N5", "is twifo_fenlight, who comes in no wave")]
    [InlineData("R6C1N1", "The line-up twins and a guard needs 2 bosses, and the battle has 1")]
    [InlineData("messages.yaml", "\"postcard_snow_text\" stands where all others have a name that ends with \"_title\"")]
    [InlineData("{id: TapExitNurture1,", "The bubble of TapExitNurture1 lies on what is to be tapped")]
    [InlineData("tutorial_en.json", "Nobody says \"dial_basic_yellowgems_1\"")]
    [InlineData("another gift", "uniqueId \"gift\" is that of \"gift for nothing\"")]
    [InlineData("story_en.json", "speaks of \"Cinderjib\", and in \"de\" of somebody who is called \"Gribbleby\"")]
    [InlineData("story_en.json", "Only \"dial_r1c1n1_before_dial_1_worried\" has the word \"dargons\". Is \"dragons\" meant?")]
    [InlineData("story_de.json", "\"dial_r1c1n1_before_dial_1_worried\" ends with \"e\", and the English one with \".\"")]
    [InlineData("story_en.json", "knows a \"Hettiefold\"")]
    [InlineData("tutorials.yaml", "The hole of TapTrain1 is 42 by 150")]
    [InlineData("popup.xml", "\"panel\" has a scale of 1.5 when popup_in ends")]
    [InlineData("Fishery 2", "BuildingStorage is 40, and that of the level before 200")]
    [InlineData("BuildingStatsPanel.xml", "Nothing can be read in a width of 48")]
    [InlineData("battle_de.json", "is still English, and other texts have a translation for \"Rewards\"")]
    [InlineData("shop_en.json", "has the word \"Yuor\". Is \"your\" meant?")]
    [InlineData("shop_de.json", "has the word \"Drachhen\". Is \"drachen\" meant?")]
    [InlineData("story_en.json", "has the word \"kwttle\". Is \"kettle\" meant?")]
    [InlineData("letters.yaml", "has the word \"adivce\". Is \"advice\" meant?")]
    [InlineData("dragons_en.json", "\"by it's\" in \"dragon_bio_saifo_fernspar_2\"")]
    [InlineData("popups_de.json", "\"global_shop_remaining_offers_s\" has other placeholders or signs than the English one: {0} instead of none")]
    [InlineData("4-saffron-steppe.yaml", "The nodes R4C1N6 and R4C2N6 both give tillamwi_porchlight")]
    [InlineData("quest_xp", "Nobody can play these quests")]
    [InlineData("currencyConversion: {", "One Coin is worth 0.1 runes there")]
    [InlineData("quest_coins", "is about Coin, and gives Fish for its challenge")]
    [InlineData("standing.yaml", "its cooldown is 240 hours")]
    [InlineData("standing.yaml", "The draw draw_epic takes runes before \"1 Token\"")]
    [InlineData("standing.yaml", "The draw draw_blue shows skytu_bobbin twice")]
    [InlineData("tide_meter", "TimerInDays is 30")]
    [InlineData("presets.yaml", "MaxLevel is 80, and the training for the next star is due at level 50")]
    [InlineData("presets.yaml", "Its RequiredTrust is 16")]
    [InlineData("spcl_em_1.xml", "Write palette=\"purple\", or check its classType")]
    [InlineData("new player", "no Tactical dragon")]
    [InlineData("seasons.yaml", "There is nothing in templates/nursery/halloween")]
    [InlineData("battles.yaml", "sly 4: Its attackIncrease is 7500")]
    [InlineData("shop.yaml", "fish_large sells Coin, and its picture shows Fish")]
    [InlineData("materials.json", "A _Flash goes from 0 to 1, not to 5")]
    [InlineData("sounds.json", "at most 3: \"battle/victory\"")]
    [InlineData("flight.json", "turns by -440 degrees")]
    [InlineData("ZazAvadadBottomBar.xml", "The button shop shows \"icons/home\"")]
    [InlineData("raids.yaml", "KeysOfAKill is 500")]
    [InlineData("BasicSettingsBlock.xml", "Two of the parts here say \"loc:settings_music\"")]
    [InlineData("BuyIapView.xml", "the text lies beside the screen")]
    [InlineData("core_en.json", "\"global_time_h\" is called \"{0}m\" like")]
    [InlineData("core_de.json", "\"global_time_d\" has {0} more or less often")]
    [InlineData("train valorous 5", "dragon_copie is 10")]
    [InlineData("tutorials.yaml", "\"TapNest\" waits for the screen Hatchery")]
    [InlineData("tutorials.yaml", "\"TapHatch\" leaves the player free")]
    [InlineData("abilityLevel_4", "Its value is 3, and that of abilityLevel_3 20")]
    [InlineData("seasons.yaml", "blossoms: It goes on for 260 days")]
    [InlineData("<change id=\"ground\"", "\"map/volcanic/ground_a\" is a picture of another land")]
    [InlineData("chest: chest_red", "There is a \"chest_green\"")]
    [InlineData("path of glory", "to Copper2 only with 510")]
    [InlineData("arena eggs", "called after Egg, and gives Fish")]
    [InlineData("arena_4a", "both exclusive, and sell the same")]
    [InlineData("golden eggs", "speaks of Egg, and brings Coin")]
    [InlineData("market day", "\"Markttag\" in the language \"en\"")]
    [InlineData("almanac", "there is \"MessageCenter/etc/almanac.png\"")]
    [InlineData("shop_coins_large", "Exchange the two")]
    [InlineData("draw_dawn_desc", "speaks of \"Glutdocht\", and the English one of what is called \"Morgenrot\"")]
    [InlineData("story_en.json", "doesn't speak of \"Lamp Forest\"")]
    [InlineData("story_en.json", "Is \"are all\" meant?")]
    [InlineData("story_en.json", "a space after the sign")]
    [InlineData("{id: TapBreedery,", "The hole of TapBreedery is that of TapBuild")]
    [InlineData("trust draw", "\"ember_trust_legendary\" earns the trust of lamvo_emberwick")]
    [InlineData("trust draw", "promises tiltu_slateshell, and \"tide draw\" rather brings skytu_bobbin")]
    [InlineData("fire_lance", "Write \"damager single\"")]
    [InlineData("master_plan", "does no Endurance")]
    [InlineData("tiltu_slateshell.xml", "the shade of wing, and brighter")]
    [InlineData("sparkles.json", "holds the same as glitter.json")]
    [InlineData("kitlamwi_festoon", "Check its strength")]
    [InlineData("royal draw", "The weight of saivo_cinderjib is 760")]
    [InlineData("royal draw", "but not foasw_inkripple")]
    [InlineData("standing.yaml", "draw_green and draw_purple are green and purple")]
    [InlineData("storm.svg", "No event, offer or letter shows storm.png")]
    [InlineData("hearts", "changes its dress after 1 days")]
    [InlineData("R1C2N2_Before_Dial", "There is \"dial_r1c2n2_before_dial_1_worried\"")]
    [InlineData("lantern_night", "earns the trust of lamvo_emberwick, and all others that of twisw_gloamtail")]
    [InlineData("Missions 3", "Two tasks of the lodge are presented by Oskar")]
    [InlineData("sky folk", "all are Vanewing but lamvo_emberwick")]
    [InlineData("night-1-dreaming-steppe.yaml(", "energyCost is 80, and a new player holds")]
    [InlineData("letters.yaml(", "\"the fire bucket\" comes with a gift and has")]
    [InlineData("social_en.json(", "\"messages_buns_text\" comes with a gift and has")]
    [InlineData("social_de.json(", "\"mail_raid_keys_text\" comes with a gift and has")]
    public void A_typical_mistake_is_told(string where, string what) =>
        Assert.Contains(mistaken.Found, mistake => mistake.Contains(what) && (mistake.Contains(where) || mistaken.LineOf(mistake).Contains(where)));

    /// <summary>
    /// The wrong content asks somewhere for a "bleu draw" and a "dwan draw", as two rows above
    /// show, so the entries "blue draw" and "dawn draw" lose a place that should name them. The
    /// misspelling is told where it stands, and a second message that calls the right entry unused
    /// would lead the reader astray. The row about "eggs of region 5" keeps hold of the words
    /// "Nothing names", without which this test would pass for the wrong reason.
    /// </summary>
    [Fact]
    public void What_one_place_misspells_is_not_told_as_unused() =>
        Assert.DoesNotContain(mistaken.Found, mistake => mistake.Contains("Nothing names \"dawn draw\"") || mistake.Contains("Nothing names \"blue draw\""));

    /// <summary>
    /// Puts one or two mistakes into each kind of content, from drawings and animations to sounds
    /// and data, and builds the folder once. A build that stopped at its first mistake would miss
    /// nearly all of these reasons. The subfolder and the ending decide how a file is treated,
    /// which is why the paths matter as much as the texts.
    /// </summary>
    [Fact]
    public void The_build_tells_all_its_mistakes_at_once()
    {
        (string File, string Text, string Reason)[] files =
        [
            ("art/a.png", "", "Only SVG files"),
            ("art/b.svg", "<svg", "art/b.svg(1)"),
            ("art/i.svg", "<svg>\n<path d=\"M0 0L5 5\" stroke=\"fff\"/></svg>", "i.svg(2): error CONTENT: stroke needs a colour"),
            ("art/j.svg", "<svg>\n<path d=\"M0 0L5 5\" fill=\"url(#light)\"/></svg>", "nothing with the id \"light\""),
            ("art/k.svg", "<svg>\n<path d=\"M0 0K5 5\"/></svg>", "No outline has a \"K\""),
            ("art/l.svg", "<svg>\n<image href=\"file:///b.png\"/></svg>", "l.svg(2): error CONTENT: It shows a picture from elsewhere"),
            ("art/m.svg", "<svg>\n<text>Open</text></svg>", "Turn them into outlines"),
            ("art/n.svg", "<svg><path d=\"M0 0L5 5\"/></svg>", "all black"),
            ("animations/c.xml", "<animation><state name=\"a\" duration=\"long\"/></animation>", "animations/c.xml(1)"),
            ("effects/d.json", "{\n\"live\": 3}", "effects/d.json(2)"),
            ("sound/e.mp3", "ID3", "no Ogg Vorbis recording"),
            ("data/f.yaml", "dragons:\n  a: {species: Sailwink}\n  b: {rarity: Rar}", "f.yaml(2)"),
            ("data/g.yaml", "dragon: {}", "g.yaml(1)"),
            ("data/h.yml", "dragons: {}", "end with .yaml"),
        ];
        foreach (var (file, text, _) in files)
        {
            // The files are spread over several subfolders, and more than one goes into the same.
            // CreateDirectory does nothing for a folder that is already there, so no test for it
            // is needed.
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(_folder, file))!);
            File.WriteAllText(Path.Combine(_folder, file), text);
        }

        using var build = new TemporaryBuild(_folder);
        // Each file is looked for by its own reason, in any order and among any other messages.
        // The file f.yaml is left out because its mistakes are asked for further down, when the
        // two other wrong data files are gone.
        Assert.All(files.Where(file => file.File != "data/f.yaml"), file => Assert.Contains(build.Mistakes, mistake => mistake.Contains(file.Reason)));

        // Both files are wrong as a whole, g.yaml by an unknown section and h.yml by its ending.
        // The comparison below allows exactly two messages, so these files must be out of the way
        // before the data is read again.
        File.Delete(Path.Combine(_folder, "data/g.yaml"));
        File.Delete(Path.Combine(_folder, "data/h.yml"));
        Assert.Equal(["(2)", "(3)"], Check(ContentBuild.FilesOf(_folder, new DataKind())).Select(mistake => mistake.Substring(mistake.IndexOf('('), 3)));
    }

    /// <summary>
    /// Lets two users of one cache folder work against each other: a background task clears it
    /// without pause while the test asks it for the same file again and again. The answer must be
    /// right whether the kept copy is there, gone or just being removed. As it depends on timing, a
    /// single pass proves little, hence the many rounds.
    /// </summary>
    [Fact]
    public async Task A_build_may_forget_what_another_keeps()
    {
        const int Times = 1000;
        // The folder "kept" is not made here. Whichever side comes first meets it missing, so both
        // Get and RemoveUnused have to cope with that.
        var (kept, file) = (Path.Combine(_folder, "kept"), new SourceFile(Path.Combine(_folder, "a.txt"), "a"));
        File.WriteAllText(file.Path, "a");
        using var done = new CancellationTokenSource();
        var other = Task.Run(() =>
        {
            while (!done.IsCancellationRequested)
            {
                // A new cache object in each round stands for another build that has asked for
                // nothing yet. One that had called Get before could regard the file as used and
                // leave it alone, and then there would be nothing to compete for.
                new ConversionCache(kept).RemoveUnused();
            }
        });

        for (var time = 0; time < Times; time++)
        {
            // The function at the end makes the result anew when no kept copy can be had, and it
            // gives one entry called "a". The same comes from the kept copy, so the assertion
            // holds for both ways, and it fails if the cache returns nothing or throws because a
            // file has vanished under it.
            Assert.Equal("a", Assert.Single(new ConversionCache(kept).Get(file, "as it is", () => [("a", file.Bytes)])).Name);
        }

        // The order matters. Cancelling lets the loop end after its current round, and awaiting
        // then makes sure that nobody touches the folder when Dispose deletes it. The await also
        // brings an exception of the background task to light, so a RemoveUnused that fails on a
        // clash fails the test.
        done.Cancel();
        await other;
    }

    /// <summary>
    /// Three square drawings differ in their page and in how much of it is painted. The chest fills
    /// its 400 by 400. The lock paints 40 by 40, a hundredth of its page, but shares the page size
    /// with the chest, on which it can lie. The coin paints the same 40 by 40 on a page of 900,
    /// about a five-hundredth, and no other drawing has that page. So the coin alone is told.
    /// </summary>
    [Fact]
    public void A_drawing_that_is_lost_on_its_page_is_told_unless_it_lies_on_another_one()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "art"));
        foreach (var (name, side, drawn) in new[] { ("chest", 400, 400), ("lock", 400, 40), ("coin", 900, 40) })
        {
            File.WriteAllText(Path.Combine(_folder, $"art/{name}.svg"), $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 {side} {side}\" width=\"{side}\" height=\"{side}\"><rect width=\"{drawn}\" height=\"{drawn}\" fill=\"red\"/></svg>");
        }

        using var build = new TemporaryBuild(_folder);
        // The filter leaves aside what the build says about anything but drawings, as this folder
        // holds nearly nothing of a whole game. Among the messages about drawings there must be
        // just one, which also shows that chest and lock pass.
        Assert.Contains("coin.svg(1): error CONTENT: The drawing is", Assert.Single(build.Mistakes, static mistake => mistake.Contains(".svg")));
    }

    /// <summary>
    /// Four ways of writing a colour must be accepted: a name with capitals, hsl, and a reference
    /// to a gradient with and without quotation marks. The id has a colon in it, which a reader
    /// that expects plain words would stumble over. The fifth, "gleam", is no colour and shows that
    /// unknown words are still refused.
    /// </summary>
    [Fact]
    public void Colours_and_ids_of_any_drawing_program_are_understood()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "art"));
        string[] colours = ["LightGrey", "hsl(9,50%,50%)", "url(#paint0_linear_1:23)", "url('#paint0_linear_1:23')", "gleam"];
        // Index() pairs each colour with its position, which becomes the file name, from 0.svg to
        // 4.svg. The colours themselves have signs such as # and quotation marks that don't belong
        // in a file name.
        foreach (var (place, colour) in colours.Index())
        {
            // The gradient stands in each of the files, even where the rectangle doesn't use it,
            // so the two references find their id. Otherwise they would be told as pointing to
            // nothing, and the test couldn't show that the way of writing them is understood.
            File.WriteAllText(Path.Combine(_folder, $"art/{place}.svg"), $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 9 9\"><linearGradient id=\"paint0_linear_1:23\"><stop stop-color=\"#F00\"/></linearGradient><rect width=\"9\" height=\"9\" fill=\"{colour}\"/></svg>");
        }

        using var build = new TemporaryBuild(_folder);
        Assert.Contains("\"gleam\"", Assert.Single(build.Mistakes, static mistake => mistake.Contains(".svg")));
    }

    /// <summary>
    /// The rectangle covers 0 to 60 in each file, and the number moves the page. From 0 the page
    /// shows it; from 64 the page covers 64 to 128 and is empty. That holds for the bell and for
    /// board_middle, but the latter has board_left beside it, with the same beginning of the name,
    /// and counts as the clear middle of a frame. So the bell alone is told.
    /// </summary>
    [Fact]
    public void A_drawing_beside_its_page_is_told_unless_it_is_the_clear_part_of_a_frame()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "art"));
        foreach (var (name, at) in new[] { ("bell", 64), ("coin", 0), ("board_left", 0), ("board_middle", 64) })
        {
            File.WriteAllText(Path.Combine(_folder, $"art/{name}.svg"), $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"{at} 0 64 64\" width=\"64\" height=\"64\"><rect width=\"60\" height=\"60\" fill=\"red\"/></svg>");
        }

        using var build = new TemporaryBuild(_folder);
        Assert.Contains("bell.svg(1): error CONTENT: Nothing of the drawing can be seen", Assert.Single(build.Mistakes, static mistake => mistake.Contains(".svg")));
    }

    [Theory]
    [InlineData("golden chest: 5 Coin\n  a: {all: [gold_egg]}\n  b: {all: [gold_egg]}\n  gold_eg: 5 Egg", "gold_eg", "gold_egg", 5)]
    [InlineData("royal chest: 5 Coin\n  a: {all: [royl_egg]}\n  royal_egg: 5 Egg", "royal_egg", "royl_egg", 3)]
    [InlineData("royal chest: 5 Coin\n  a: {all: [royal_egg]}\n  royl_egg: 5 Egg", "royl_egg", "royal_egg", 4)]
    public void A_misspelt_name_is_told_once_and_where_it_stands(string rewards, string name, string asked, int line)
    {
        var file = Path.Combine(_folder, "a.yaml");
        File.WriteAllText(file, $"rewards:\n  {rewards}");
        // A single result is the point of the test: a missing name and an unused entry are two
        // sides of one slip and must not be told apart. The data is read directly and not through
        // Check, so a row that can't be read fails with the exception.
        var told = Assert.Single(RenamedEntries.Find(DataCheck.Read([new SourceFile(file, "a")])));
        Assert.Equal((name, asked), (told.Name, told.Asked));
        Assert.StartsWith($"{file}({line}): ", told.Mistake);
    }

    /// <summary>
    /// Starts from the real data and takes one material out of one file, so that the map is all
    /// that still gives it. Training asks for that material, and a player would then depend on the
    /// map for it.
    /// </summary>
    [Fact]
    public void A_material_for_training_that_only_the_map_gives_is_told()
    {
        var files = FilesOf(new DataKind());
        // Exactly one data file may have a name that ends with "lines", since Single throws for
        // none and for two. Renaming that file or adding a second one of this kind breaks the
        // test.
        var lines = files.Single(file => file.Name.EndsWith("lines", StringComparison.Ordinal));
        var changed = Path.Combine(_folder, "lines.yaml");
        // Replaces the material wherever it stands in that file. Fish takes its place so that the
        // entries stay valid and keep their amounts. If the material is no longer in that file,
        // the copy equals the original, no mistake comes up, and the assertion below fails.
        File.WriteAllText(changed, File.ReadAllText(lines.Path).Replace("ScaleSavageFlawless", "Fish"));

        // The original must go when the copy comes in, or its entries would be there twice and
        // still give the material. The copy keeps the name of the original and differs just in its
        // path. Assert.Single also shows that the exchange brings no second mistake with it.
        Assert.Contains("takes ScaleSavageFlawless", Assert.Single(Check([.. files.Except([lines]), new SourceFile(changed, lines.Name)])));
    }

    /// <summary>
    /// The field is set into an otherwise complete offer, so that what is told comes from it. A row
    /// whose reason is null expects silence: the value "larg" for size passes this check. The other
    /// rows try a misspelt name, a field with a value that doesn't fit, and a text of a mere space.
    /// </summary>
    [Theory]
    [InlineData("priorty: 3", "\"priorty\". Did you mean priority")]
    [InlineData("featureType: gold", "\"obj\": \"featureType\"")]
    [InlineData("titleFallback: \" \"", "\"titleFallback\" can't be")]
    [InlineData("size: larg", null)]
    public void A_live_event_that_the_game_would_not_read_whole_is_told(string field, string? reason)
    {
        Directory.CreateDirectory(Path.Combine(_folder, "data"));
        // With four dollar signs it takes four braces to insert something, so the {round} of the
        // event and the three closing braces in a row remain plain text. The offer names the
        // reward "a", which the first line of the YAML provides, so that the reference isn't a
        // mistake of its own.
        File.WriteAllText(Path.Combine(_folder, "data/a.yaml"), $$$$"""
            rewards: {a: 5 Coin}
            eventTypes: {SpecialOfferEventV2: ABAE4F54-1827-481B-B514-CCF8CC8914C0}
            calendar: {sale: {type: SpecialOfferEventV2, from: Monday, days: 1, data: {obj: {uniqueId: "a_{round}", storeId: a|Rewards, price: {currency: hardcash, cost: 3}, {{{{field}}}} }}} }
            """);

        var mistakes = new LiveEventCheck().FindMistakes(new(_folder)).ToList();

        // The count comes first and carries the row without a reason. Assert.All passes on an
        // empty list without calling its function, so the null reason is never used below, which
        // is what the exclamation mark there relies on.
        Assert.Equal(reason == null ? 0 : 1, mistakes.Count);
        Assert.All(mistakes, mistake => Assert.Contains("sale: ", mistake));
        Assert.All(mistakes, mistake => Assert.Contains(reason!, mistake));
    }

    /// <summary>The others are in names and rare words, which the texts have nowhere else.</summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    public void Every_third_slip_of_the_pen_is_told_and_hardly_a_right_word(string language)
    {
        const int Slips = 200;
        // The fixed seed gives the same slips in each run, so a failure can be repeated. The
        // shuffle and all slips draw from this one source in turn: one more draw anywhere, or a
        // text added to the content, leads to quite different slips, and the counts below may move
        // a little.
        var dice = new Random(1);
        // Only the texts of the language in question, as pairs of key and text. It has to be an
        // array because Shuffle works in place. The shuffle spreads the slips over all text files,
        // where otherwise the first file would get most of them.
        var texts = FilesOf(new TextKind()).Where(file => TextCheck.LanguageOf(file) == language).SelectMany(file => TextCheck.Read(file)).Select(text => (text.Key, Text: text.Value)).ToArray();
        dice.Shuffle(texts);
        // The Where makes sure that Misspell finds a word in each text, since it would otherwise
        // index an empty array. The ToList is needed as well: the list is read several times
        // below, and without it each reading would throw the dice again and give other slips.
        var slipped = texts.Where(text => text.Text.Split(' ').Any(IsWord)).Take(Slips).Select(text => (text.Key, Text: Misspell(text.Text))).ToList();

        // The misspelt texts take the place of their originals, which ExceptBy removes by key, so
        // the right spelling isn't left there in the same text. The untouched texts go in too:
        // they show how words are usually written, and they are where a false alarm can arise.
        // What comes back is reduced to a set of keys, so a text with two findings counts once.
        var told = Misspellings.Find([.. slipped, .. texts.ExceptBy(slipped.Select(text => text.Key), text => text.Key)], [], new CheckedFolder(ContentFolder).RightWords).Select(found => found.Key).ToHashSet();

        // Keys that were told though their texts were left alone, which are the false alarms. The
        // difference between the two counts is then the number of slips that were caught.
        var right = told.Except(slipped.Select(text => text.Key)).ToList();
        // The division is one of whole numbers: 200 / 3 is 66, so at least 67 slips must be found.
        // The message lists those that weren't, which shows what kind of word slips through.
        Assert.True(told.Count - right.Count > Slips / 3, $"Not told: {string.Join('\n', slipped.Where(text => !told.Contains(text.Key)))}");
        // 200 / 20 is 10, so at most 9 right texts may be told. The two limits pull against each
        // other: a check that tells more passes the first more easily and fails here.
        Assert.True(right.Count < Slips / 20, $"Told, but right: {string.Join(", ", right)}");

        // Four letters are the least with which the slips below work. A word with a sign on it,
        // such as "nest." or a placeholder, doesn't count, so that a slip never damages anything
        // but letters.
        static bool IsWord(string word) => word.Length > 3 && word.All(char.IsLetter);

        string Misspell(string text)
        {
            var words = text.Split(' ');
            // Keeps the positions and not the words, because the changed word must go back to its
            // place in the sentence. Index is called before Where, so the numbers are those of the
            // whole text.
            var places = words.Index().Where(word => IsWord(word.Item)).Select(word => word.Index).ToArray();
            var place = places[dice.Next(places.Length)];
            var word = words[place];
            // The upper limit is exclusive, so the place runs from the second letter to the last
            // but one. The first letter always stays, and word[at + 1] always exists, which the
            // exchange of two letters needs.
            var at = dice.Next(1, word.Length - 1);
            // One of four slips with equal chance. With "nest" and the place 2 they give "net" by
            // leaving out, "nesst" by doubling, a random letter for the "s", and "nets" by
            // exchanging. As this shows, the result may be a proper word, and a random or
            // exchanged letter may even equal the old one, so not each slip can be found.
            words[place] = dice.Next(4) switch
            {
                0 => word.Remove(at, 1),
                1 => word.Insert(at, $"{word[at]}"),
                2 => $"{word[..at]}{(char)('a' + dice.Next(26))}{word[(at + 1)..]}",
                _ => $"{word[..at]}{word[at + 1]}{word[at]}{word[(at + 2)..]}",
            };
            return string.Join(' ', words);
        }
    }

    /// <summary>
    /// Measures texts against the room that a template gives them. The text "short" fits and must
    /// not be told. The text "long" is tied to its label by loc:long. No label names "fetch_btn",
    /// yet it is told as well, so a text can be held against a place without being named there.
    /// </summary>
    [Fact]
    public void A_text_that_is_too_long_for_its_place_is_told()
    {
        var file = Path.Combine(_folder, "a_en.json");
        File.WriteAllText(file, """{"short": "Open", "long": "Open the chest in the cellar of the harbour office", "fetch_btn": "Fetch the key of the harbour office"}""");
        // The template is handed over as a string under the name Chest, without a file. What
        // matters is the out parameter: the layouts that come out of checking the template are
        // what TextFit measures with. The return value is left aside.
        Templates.Check(
            TemplateFiles.FromTexts(("Chest", """
                <template name="Chest" size="400 200">
                  <label size="300 60"><component type="LocalizedText" _text="loc:short"/></label>
                  <label size="300 60"><component type="LocalizedText" _text="loc:long"/></label>
                  <label size="300 60" style="button" smallestSize="28"/>
                </template>
                """)),
            out var layouts);

        // Exactly two messages may come, one for the button text and one for the label of 300 by
        // 60. The ordinal sorting fixes which is first, whatever order the texts are measured in.
        Assert.Collection(
            TextFit.Find(layouts, [new SourceFile(file, "a_en")]).Order(StringComparer.Ordinal),
            mistake => Assert.Contains("\"fetch_btn\" needs", mistake),
            mistake => Assert.Contains("has 300 by 60 in Chest", mistake));
    }

    /// <summary>
    /// Wrong data shows itself in two ways: Read throws a ContentException when a file can't be
    /// understood, and FindMistakes returns a list when the entries don't fit together. This makes
    /// one list of both. When Read throws, the comparison of entries never runs, so a mistake of
    /// the first kind hides those of the second. Other exceptions pass through and fail the test.
    /// </summary>
    private static IReadOnlyList<string> Check(IReadOnlyList<SourceFile> data)
    {
        try
        {
            return DataCheck.FindMistakes(DataCheck.Read(data));
        }
        catch (ContentException mistake)
        {
            return [.. mistake.Mistakes];
        }
    }

    /// <summary>
    /// The files of one kind from the real content, looked up anew at each call. Tests use them as
    /// a starting point and write their changes into their own folder, never here.
    /// </summary>
    private static List<SourceFile> FilesOf(ContentKind kind) => ContentBuild.FilesOf(ContentFolder, kind);

    /// <summary>
    /// Walks up from the folder of the test binaries until one holds Kelvar.slnx. This needs the
    /// binaries to lie somewhere below the repository; with an output folder elsewhere the walk
    /// reaches the root, where GetDirectoryName gives null and the next Path.Combine throws.
    /// </summary>
    private static string Repository()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Kelvar.slnx")))
        {
            // BaseDirectory ends with a separator, so the first round may just remove it:
            // "/r/bin/" becomes "/r/bin", and from then on each round goes up one folder, to "/r".
            // The extra look at the same folder does no harm.
            folder = Path.GetDirectoryName(folder)!;
        }

        return folder;
    }
}
