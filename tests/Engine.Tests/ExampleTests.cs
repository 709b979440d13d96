/*
 * Shows a whole view test in small: Open builds the view from the template, Tap presses a part by
 * its id, and Find reads back what the component has changed. EggStand gets its two labels through
 * the template attributes that bear the names of its fields, and the click attribute leads to
 * OnBuy by name.
 */
using SkiaSharp;

namespace Kelvar.Engine.Tests;

/// <summary>A view from its template to the tap of a player. Begin here when you write your first one.</summary>
public sealed class ExampleTests : IDisposable
{
    private const string Template = """
        <template name="EggStand" size="800 300">
          <component type="EggStand" _count="#count" _soldOut="#soldOut"/>
          <column spacing="24">
            <label id="count" style="heading" text="3 eggs"/>
            <use id="buy" template="GreenButton" click="OnBuy"><change id="label" text="Buy one"/></use>
          </column>
          <label id="soldOut" style="title" text="Sold out" active="false"/>
        </template>
        """;

    private readonly TestStage _test = new();

    public void Dispose() => _test.Dispose();

    [Fact]
    public void The_stand_sells_its_eggs_and_closes()
    {
        _test.Open(Template);

        _test.Tap("buy");
        Assert.Equal("2 eggs", _test.Find<Label>("count").Text);

        _test.Tap("buy");
        _test.Tap("buy");
        Assert.Equal("Sold out", _test.Find<Label>("soldOut").Text);
        // The picture belongs to the test, which has to dispose it.
        using var picture = _test.TakePicture();
        Assert.NotEqual(SKColors.Black, picture.GetPixel(288, 512));
    }
}

/// <summary>Sells eggs until there are none left.</summary>
public sealed partial class EggStand : Component
{
    [Authored] private Label _count;
    [Authored] private Label _soldOut;

    private int _eggs = 3;

    public void OnBuy()
    {
        _eggs--;
        _count.Text = $"{_eggs} eggs";
        // Compared after the count has gone down, so the third tap, from 1 to 0, brings the label
        // up.
        _soldOut.GameObject.Active = _eggs == 0;
    }
}
