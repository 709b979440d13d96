using System.Text;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using OmbrelNet.Localization;

namespace Kelvar.Game.Tests.Assets;

public sealed class LocalizationTests : IDisposable
{
    private const string Texts = """
        {
          "hush_mstr_0": "Hits [x_num] for [x_turn_num][x_color].", "hush_mstr_1": "[x_num] and [x_num]",
          "x_num": "{0}%", "x_turn_num": "{0} turns", "x_color": ", {0} only",
          "ab_class_red": "red", "price": "Costs ${coins}"
        }
        """;

    public void Dispose() => LocalizationManager.UnloadAll();

    [Theory]
    [InlineData("de", "Gehen")]
    [InlineData("en", "Leave")]
    [InlineData("fr", "Leave")]
    public void The_systems_language_is_spoken_and_English_where_there_is_none(string language, string expected)
    {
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

    [Theory]
    [InlineData(DragonBehaviourType.DamageOverTime, 0, "Hits 38% for 3 turns.")]
    [InlineData(DragonBehaviourType.AttackDownVsSavage, 0, "Hits 12% for 3 turns, red only.")]
    [InlineData(DragonBehaviourType.Drain, 1, "50% and 38%")]
    [InlineData(DragonBehaviourType.Revitalize, 1, "25% and 75%")]
    public void Effects_tell_their_numbers_in_the_order_of_their_kind(DragonBehaviourType type, int effect, string expected)
    {
        Load(Texts);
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
        label.GameObject.GetComponent<DynamicText>()!.Text = "loc:price, loc:missing";
        text.SetVariable("coins", "5");
        Assert.Equal("Costs 5, [missing]", label.Text);

        LocalizationManager.UnloadAll();
        Load("""{"price": "Kostet ${coins}", "missing": "da"}""");
        stage.Run(1);
        Assert.Equal("Kostet 5, da", label.Text);
    }

    private static void Load(string texts) => LocalizationManager.Load(new MemoryStream(Encoding.UTF8.GetBytes(texts)));
}
