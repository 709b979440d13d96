/*
 * Checks which palettes and colours game values lead to, and how a PaletteAsset finds a swatch by
 * the names of palette and colour. It works on plain lookups, without a stage.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar.Game.Tests.Ui;

public sealed class SwatchTests
{
    [Fact]
    public void Game_values_lead_to_their_colours()
    {
        // Tags are flags and can be set together: BestValue and OnSale each go before New.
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
        // The name "a" is there twice, and the first, black, counts. Upper and lower case differ,
        // so neither "A" nor "p" finds anything, and a miss gives an empty colour instead of an
        // exception.
        var palettes = new PaletteAsset([new Palette("P", [new("a", Color.Black), new("a", Color.White)])]);
        Assert.Equal(Color.Black, palettes.GetSwatch("P", "a"));
        Assert.Equal(Color.Clear, palettes.GetSwatch("P", "A"));
        Assert.Equal(default, palettes.GetSwatch("p", "a"));
    }
}
