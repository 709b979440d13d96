/*
 * Shows Inspection small made-up screens, each with one flaw or none, and checks what it says of
 * them.
 */
namespace Kelvar.Game.Tests;

public sealed class InspectionTests
{
    /// <summary>
    /// In the last case the button's middle is also the middle of the touch area drawn after it, so
    /// a tap there hits that instead.
    /// </summary>
    [Theory]
    [InlineData("""<label size="400 60" text="All is well"/>""", null)]
    [InlineData("""<label size="400 60" text="[shop_title]"/>""", "in place of a text")]
    [InlineData("""<label size="100 60" text="Far too long for its box"/>""", "needs")]
    [InlineData("""<label size="200 60" wrap="true" text="Far too many lines for its box"/>""", "needs")]
    [InlineData("""<label at="560 0" text="Over the edge"/>""", "edge of the screen")]
    [InlineData("""<button size="200 100" art="ui/button_green"><label text="Wider than the button"/></button>""", "wider than its button")]
    [InlineData("""<button size="200 100" art="ui/button_green"/><touch size="300 300"/>""", "is covered")]
    public void The_tour_sees(string content, string? flaw)
    {
        using var test = new TestStage();
        var view = test.Open($"""<template name="Inspected" size="1152 2048">{content}</template>""");

        var found = new Inspection(test.Stage, view.Transform).FindFlaws().Select(found => found.What).ToList();

        // A second flaw fails the test as well. Without an expected flaw the list is empty, and
        // the check below has nothing to compare.
        Assert.Equal(flaw == null ? 0 : 1, found.Count);
        Assert.All(found, what => Assert.Contains(flaw!, what));
    }
}
