/*
 * Checks the texts of the game: which language is spoken, whether all content has words, how files
 * of texts are stacked, and how numbers and variables are filled in. Some tests start a whole game
 * and let it load the shipped texts; the others feed small JSON strings through Load. Both end in
 * LocalizationManager, whose static state the tests share and Dispose empties. A key without a
 * text comes back in square brackets, and several checks rely on that.
 */
using System.Collections.Concurrent;
using System.Text;
using System.Text.Json;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using OmbrelNet.Framework;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Assets;

public sealed class LocalizationTests : IDisposable
{
    /// <summary>
    /// A key in square brackets is looked up in turn and its {0} filled, so [x_turn_num] with 3
    /// becomes "3 turns". The price takes a variable by name instead.
    /// </summary>
    private const string Texts = """
        {
          "hush_mstr_0": "Hits [x_num] for [x_turn_num][x_color].", "hush_mstr_1": "[x_num] and [x_num]",
          "x_num": "{0}%", "x_turn_num": "{0} turns", "x_color": ", {0} only",
          "ab_class_red": "red", "price": "Costs ${coins}"
        }
        """;

    /// <summary>
    /// Loaded texts are static and would otherwise still be heard in the next test.
    /// </summary>
    public void Dispose() => LocalizationManager.UnloadAll();

    /// <summary>
    /// There are no French texts, so the third case expects the English word.
    /// </summary>
    [Theory]
    [InlineData("de", "Gehen")]
    [InlineData("en", "Leave")]
    [InlineData("fr", "Leave")]
    public void The_systems_language_is_spoken_and_English_where_there_is_none(string language, string expected)
    {
        // A static setting, put back in the finally block so that a failed assertion does not
        // leave later tests with another language.
        var before = Device.SystemLanguage;
        Device.SystemLanguage = language;
        try
        {
            using var game = new TestGame();
            game.StartWithViews();
            Assert.Equal(expected, LocalizationManager.GetLocalizedValue("global_quit_leave"));
        }
        finally
        {
            Device.SystemLanguage = before;
        }
    }

    [Fact]
    public void In_both_languages_all_content_has_its_words_and_no_gap_is_left_in_them()
    {
        using var game = new TestGame();
        game.Start();
        // Waits for the connection as well as the texts, because content and words are both read
        // below.
        game.RunUntil(() => PostLoginHandler.PlayerConnectedToGame && LocalizationManager.ContainsKey("global_coin"));
        var loader = ApplicationFacade.GetManager<LocalizationLoader>();
        foreach (var (language, coins) in new[] { (Language.German, "Münzen"), (Language.English, "Coins") })
        {
            loader.SetLanguage(language);
            Assert.Equal(coins, LocalizationUtils.GetResourceName(ResourceType.Coin));
            // Square brackets mark a key without a text and curly ones a value that was not filled
            // in, so a single one in any word is a gap.
            Assert.Empty(WordsOfContent().Where(static text => text.AsSpan().ContainsAny("[]{}")).Distinct().ToList());

            var effects = DatabaseManager.Content.Abilities.GetTable<AbilityData>()
                .SelectMany(static ability => (ability.Effects ?? []).Select((effect, at) => LocalizationUtils.GetAbilityEffectInfo(effect, ability.Guid!, at, 1)))
                .OfType<string>().ToList();
            // Percentages belong to the amounts, so none may remain once these are left out.
            Assert.DoesNotContain(effects.Select(LocalizationUtils.LeaveOutAmounts), static text => text.Contains('%', StringComparison.Ordinal));

            // On an enemy's card, its enemies are the player's dragons, and its allies are not his.
            var againstPlayer = effects.Select(LocalizationUtils.SayFromPlayersSide);
            Assert.DoesNotContain(againstPlayer, static text => text.Contains("enem", StringComparison.Ordinal) || text.Contains("Gegner", StringComparison.Ordinal));
            // The lookbehind lets only the enemy's own side keep the word: "its fallen allies"
            // passes and "all allies" does not.
            Assert.All(againstPlayer, static text => Assert.DoesNotMatch("(?<!its( other| fallen)?) allies|([Aa]lle[nr]?|jeder) Verbündete", text));
        }

        var lance = AbilitiesDatabase.Get().GetAbilityData("fire_lance")!;
        // Comparing rank 3 with rank 2 writes both numbers, the new one first.
        var risen = LocalizationUtils.GetAbilityEffectInfo(lance.Effects![0], lance.Guid!, 0, 3, formerRank: 2)!;
        Assert.Matches(@"^Strikes one enemy hard \(\d+% instead of \d+% of its attack\)\.$", risen);
        // The whole bracket goes, not just its digits.
        Assert.Equal("Strikes one enemy hard.", LocalizationUtils.LeaveOutAmounts(risen));

        // Only the new number is put into the given format; the former one stays bare.
        Assert.Matches(@"\(<b>\d+</b>% instead of \d+% of", LocalizationUtils.GetAbilityEffectInfo(lance.Effects![0], lance.Guid!, 0, 3, "<b>{0}</b>", formerRank: 2));

        var shadows = AbilitiesDatabase.Get().GetAbilityData("AB_MH_shadows")!;
        Assert.Matches(@"third strike is the hardest \(\d+% of its attack\)\. Wears an enemy down for \d+ moves \(\d+%", LocalizationUtils.GetAbilityEffectInfo(shadows.Effects![0], shadows.Guid!, 2, 1));

        // The first rank of an ability changes none of its numbers.
        Assert.DoesNotContain("<b>", LocalizationUtils.GetAbilityEffectInfo(lance.Effects![0], lance.Guid!, 0, 1, "<b>{0}</b>", formerRank: 0), StringComparison.Ordinal);
    }

    /// <summary>
    /// A whole file adds its own key but does not replace a shipped text. One that breaks off in
    /// the middle gives one warning and no text, and a missing one not even a warning.
    /// </summary>
    [Theory]
    [InlineData("""{"feast_title": "Lantern Feast", "global_quit_leave": "Never heard"}""", "Lantern Feast", 0)]
    [InlineData("""{"feast_title": "Lant""", "[feast_title]", 1)]
    [InlineData(null, "[feast_title]", 0)]
    public void The_login_brings_the_texts_of_live_events_and_goes_on_without_them(string? file, string expected, int warnings)
    {
        using var game = new TestGame();
        if (file is not null)
        {
            var folder = Directory.CreateDirectory(Path.Combine(game.Services.Web.Files.Folder, "Localization"));
            // Both languages get the same file, so it does not matter which of them the game
            // speaks.
            Array.ForEach(["en", "de"], language => File.WriteAllText(Path.Combine(folder.FullName, $"liveops_{language}.json"), file));
        }

        var lines = new ConcurrentQueue<string>();
        // Listens before the start, since the file is read on the way through the login.
        Log.Sink += (_, line) => lines.Enqueue(line);
        game.Start();
        game.RunUntil(() => PostLoginHandler.PlayerConnectedToGame);

        Assert.Equal(expected, LocalizationManager.GetLocalizedValue("feast_title"));
        Assert.NotEqual("Never heard", LocalizationManager.GetLocalizedValue("global_quit_leave"));
        Assert.Equal(warnings, lines.Count(static line => line.Contains("liveops", StringComparison.Ordinal)));
    }

    [Fact]
    public void The_file_that_was_loaded_first_is_heard_until_it_goes_and_a_damaged_one_adds_nothing()
    {
        // Both files have the key "both", and the earlier one wins. The number has no quotes and
        // is still told as the text 1.5.
        var first = Load("""{"both": "first", "number": 1.5}""");
        var second = Load("""{"both": "second"}""");
        Assert.ThrowsAny<JsonException>(() => Load("[1]"));
        Assert.Equal(("first", "1.5"), (LocalizationManager.GetLocalizedValue("both"), LocalizationManager.GetLocalizedValue("number")));

        // A file can be unloaded once; the second attempt answers false.
        Assert.Equal((true, false), (LocalizationManager.Unload(first), LocalizationManager.Unload(first)));
        Assert.Equal(("second", "[number]"), (LocalizationManager.GetLocalizedValue("both"), LocalizationManager.GetLocalizedValue("number")));
        // The numbers of the files go up by one, and the failed load has used none.
        Assert.Equal(second + 1, Load("{}"));
    }

    /// <summary>
    /// 0.375 is told as 38% and -0.125 as 12%, without its sign and with halves going to the even
    /// number. Effect 0 uses hush_mstr_0 and effect 1 uses hush_mstr_1, whose two places are filled
    /// in order: 0.375 and 0.5 for Drain, 0.25 and 0.75 for Revitalize.
    /// </summary>
    [Theory]
    [InlineData(DragonBehaviourType.DamageOverTime, 0, "Hits 38% for 3 turns.")]
    [InlineData(DragonBehaviourType.AttackDownVsSavage, 0, "Hits 12% for 3 turns, red only.")]
    [InlineData(DragonBehaviourType.Drain, 1, "38% and 50%")]
    [InlineData(DragonBehaviourType.Revitalize, 1, "25% and 75%")]
    public void Effects_tell_their_numbers_in_the_order_of_their_kind(DragonBehaviourType type, int effect, string expected)
    {
        Load(Texts);
        // With no growth by level, the fields reach the text as they stand here.
        var info = new AbilityEffectInfo
        {
            BehaviourInfoGuid = "steps",
            Duration = 3,
            PowerMulti = 0.375,
            EffectMulti = -0.125,
            DrainMulti = 0.5,
            ChanceRev = 0.25,
            HealthOnRev = 0.75,
            PowerLevelUp = LevelPowerMultiplier.None,
            EffectLevelUp = LevelPowerMultiplier.None,
            DrainLevelUp = LevelPowerMultiplier.None,
            RevChancesLevelUp = LevelPowerMultiplier.None,
            HealthOnRevLevelUp = LevelPowerMultiplier.None,
        };
        Assert.Equal(expected, LocalizationUtils.DescribeEffect(info, type, "HUSH", effect, 1, null, null));
    }

    [Fact]
    public void A_text_fills_its_keys_and_variables_and_follows_the_language()
    {
        using var stage = new TestStage();
        Load(Texts);
        var label = new GameObject("price").AddComponent<Label>();
        var text = label.GameObject.AddComponent<LocalizedText>();
        // One text may hold several keys; the comma is not part of the first, and the missing one
        // stays visible in brackets.
        label.GameObject.GetComponent<DynamicText>()!.Text = "loc:price, loc:missing";
        text.SetVariable("coins", "5");
        Assert.Equal("Costs 5, [missing]", label.Text);

        LocalizationManager.UnloadAll();
        Load("""{"price": "Kostet ${coins}", "missing": "da"}""");
        // The label is not touched again: one frame is enough for it to take up the new texts, and
        // the variable set before is kept.
        stage.Run(1);
        Assert.Equal("Kostet 5, da", label.Text);
    }

    /// <summary>What abilities leave on dragons, as a battle has it.</summary>
    private static IEnumerable<EffectModel> LingeringEffects(List<AbilityData> abilities)
    {
        // Needs a started game, since the content comes from its model. The fixed seed keeps the
        // battle the same in each run, and the first of the player's dragons serves as owner of
        // the abilities.
        var content = ApplicationFacade.GetModel<BattleModel>().Content;
        var battle = new BattleManager(new RandomBattle(content).CreateModel(seed: 1), seed: 1);
        return abilities.SelectMany(ability => new BattleAbility(battle.BattleSystem.AllPlayerDragons[0], ability.Guid!).EffectModels)
            .Where(static effect => effect.Data is { TargetType: AbilityContextType.Dragon, Duration: > 0 });
    }

    /// <summary>
    /// Gathers what the game says about its content in the language set at the moment of the call.
    /// The list is built at once, so a later change of language does not alter it. Some texts are
    /// joined in pairs, as the caller only looks for brackets.
    /// </summary>
    private static IEnumerable<string?> WordsOfContent()
    {
        var dragons = DatabaseManager.Content.Dragons.GetTable<DragonData>().ToList();
        // Only dragons that can be trained and are no alphas are asked for a biography.
        var common = dragons.FindAll(static dragon => dragon.Species.CanBeTrained() && !dragon.Species.IsAlphaSpecies());
        var abilities = DatabaseManager.Content.Abilities.GetTable<AbilityData>().ToList();
        // Empty tables would let the search for gaps succeed without reading a word about them.
        Assert.True(common.Count > 0 && abilities.Count > 0);
        // Effects on the board are told by another method than the rest. A lingering effect
        // without words becomes "[no words]", whose brackets the caller then reports as a gap.
        return
        [
            .. dragons.Select(static dragon => LocalizationUtils.GetDragonName(dragon.Id!) + LocalizationUtils.GetDragonSpecies(dragon.Species)),
            .. common.Select(static dragon => LocalizationUtils.GetDragonBioRegion(dragon) + LocalizationUtils.GetDragonBioFireType(dragon)),
            .. abilities.Select(static ability => LocalizationUtils.GetAbilityTitle(ability.Guid!) + LocalizationUtils.GetSpiritSpeed(ability.SpiritTag)),
            .. abilities.SelectMany(static ability => (ability.Effects ?? []).Select((effect, at) => effect.TargetType == AbilityContextType.Board
                ? LocalizationUtils.GetAlphaEffectInfo(effect)
                : LocalizationUtils.GetAbilityEffectInfo(effect, ability.Guid!, at, 1))),
            .. LingeringEffects(abilities).Select(static effect => LocalizationUtils.GetLingeringStatusEffectInfo(effect) ?? "[no words]"),
            .. Enum.GetValues<ResourceType>().Except([ResourceType.Invalid]).Select(LocalizationUtils.GetResourceName),
            .. Enum.GetValues<Character>().Except([Character.None]).Select(LocalizationUtils.GetCharacterName),
            .. Enum.GetValues<DragonBehaviourType>().Select(LocalizationUtils.GetDragonBehaviourTypeInfo),
            .. Enum.GetValues<CardState>().Select(LocalizationUtils.GetCardState),
            .. SortDragons.StrategyName.Keys.Select(LocalizationUtils.GetSortStrategyName),
            LocalizationUtils.GetLegalsText(),
        ];
    }

    /// <summary>
    /// Returns the number by which Unload takes these texts away again.
    /// </summary>
    private static int Load(string texts) => LocalizationManager.Load(new MemoryStream(Encoding.UTF8.GetBytes(texts)));
}
