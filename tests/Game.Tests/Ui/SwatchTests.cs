using System.Reflection;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Ui;

public sealed class SwatchTests
{
    /// <summary>The texts that getters are asked with, by parameter.</summary>
    private static readonly Dictionary<string, string[]> Texts = new()
    {
        ["regionId"] = ["Normal_1", "Normal_2"],
        ["leagueName"] = ["Wood", "Copper", "Bronze", "Silver", "Gold", "Crystal", "Challenger", "Champion"],
        ["type"] = [Swatches.Panel.Background, Swatches.Panel.Glow],
    };

    [Fact]
    public void The_content_has_every_colour_that_code_can_ask_for()
    {
        var missing = new List<string>();
        var sink = Log.Sink;

        // The garbage collector may tell of an earlier game's failures at any time.
        Log.Sink = (_, message) => missing.AddRange(message.Contains("palettes.json", StringComparison.Ordinal) ? [message] : []);
        try
        {
            foreach (var getter in typeof(Swatches).GetNestedTypes().SelectMany(group => group.GetMethods(BindingFlags.Public | BindingFlags.Static)))
            {
                foreach (var argument in ArgumentsOf(getter))
                {
                    getter.Invoke(null, argument);
                }
            }
        }
        finally
        {
            Log.Sink = sink;
        }

        Assert.Empty(missing);
    }

    [Fact]
    public void Game_values_lead_to_their_colours()
    {
        Assert.Equal("Shop_BestValue", Swatches.ShopClasses.GetPalette(Tag.BestValue | Tag.New).Id);
        Assert.Equal("Shop_OnSale", Swatches.ShopClasses.GetPalette(Tag.OnSale | Tag.New).Id);
        Assert.Equal("Shop_Default", Swatches.ShopClasses.GetPalette(Tag.None).Id);
        Assert.Equal("NormalDamage", Swatches.Battle.GetDamageColor(DamageType.OverTime).Id);
        Assert.Equal("HealDamage", Swatches.Battle.GetDamageColor(DamageType.Invalid).Id);
        Assert.Equal("RedScale", Swatches.ResourceCard.GetPrefix(ResourceType.ScaleSavagePolished));
        Assert.Equal("Coin_Frame", Swatches.ResourceCard.GetFrame(ResourceType.Coin).Id);
        Assert.Equal("Blue", Swatches.RewardSequence.GetTrail(ResourceType.Xp).Id);
        Assert.Equal(default, Swatches.MessageCenter.GetNewsTypePalette((NewsType)3));
    }

    [Fact]
    public void The_first_of_two_equal_names_counts_and_an_unknown_one_gives_nothing()
    {
        var palettes = new PaletteAsset([new Palette("P", [new("a", Color.Black), new("a", Color.White)])]);
        Assert.Equal(Color.Black, palettes.GetSwatch("P", "a"));
        Assert.Equal(Color.Clear, palettes.GetSwatch("P", "A"));
        Assert.Equal(default, palettes.GetSwatch("p", "a"));
    }

    private static IEnumerable<object?[]> ArgumentsOf(MethodInfo getter) => getter.GetParameters() switch
    {
        [] => [[]],
        // Today's colour needs the game's clock.
        _ when getter.Name == nameof(Swatches.Panel.GetScaleEventSwatch) => [],
        [var only] => ValuesOf(only).Select(value => new[] { value }),
        [_, var text] => Texts[text.Name!].SelectMany(value => new object?[][] { [new Gacha { Type = GachaType.Event }, value], [new Gacha(), value] }),
        _ => throw new InvalidOperationException($"{getter.Name} needs values."),
    };

    private static IEnumerable<object?> ValuesOf(ParameterInfo parameter) =>
        parameter.ParameterType == typeof(string) ? Texts[parameter.Name!]
        : parameter.ParameterType == typeof(bool) ? [true, false]
        : Enum.GetValues(parameter.ParameterType).Cast<object>().Where(value => value.ToString() != "Invalid" || value is DamageType);
}
