/*
 * Checks two pools that hand out things for reuse: cards that a screen's local pool borrows from
 * the shared one, and copies of materials kept by their source. The count of the shared pool shows
 * at each step how many cards are out.
 */
using System.Numerics;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Assets;

public sealed class GlobalPoolTests
{
    [Fact]
    public void A_screen_borrows_cards_and_gives_back_those_that_it_has_retrieved_and_not_destroyed()
    {
        using var game = new ServedGame();
        var shared = ApplicationFacade.GetResource<ResourceCardPool>();
        var (all, created) = (shared.Count, 0);
        var screen = new GameObject("screen").Transform;
        using var local = new LocalResourceCardPool(_ => created++, card => card.Transform.SetParent(screen), null, initialCapacity: 2);
        Assert.Equal(all - 2, shared.Count);

        // Two cards were borrowed in advance; the third is fetched now and is the one that the
        // callback counts.
        ResourceCardUI[] cards = [local.Get(), local.Get(), local.Get()];
        Assert.Equal(1, created);
        Assert.All(cards, card => Assert.True(card.GameObject.ActiveInHierarchy));
        cards[0].Transform.LocalPosition = Vector3.One;
        local.Pool(cards[0]);
        local.Clear();
        // Three were out and one has come back, with its place and activity reset.
        Assert.Equal((all - 2, false, Vector3.Zero), (shared.Count, cards[0].GameObject.Active, cards[0].Transform.LocalPosition));

        cards[1].GameObject.Destroy();
        local.RetrieveAll(reverseLoop: false);
        local.Clear();
        // The returned cards must have left the screen by now, or they would be destroyed with it.
        screen.GameObject.Destroy();
        // Card 2 has returned as well, but the destroyed card 1 stays missing.
        Assert.Equal(all - 1, shared.Count);
        Assert.True(cards[0].IsAlive && cards[2].IsAlive);
    }

    [Fact]
    public void A_copy_of_a_material_is_used_again_for_its_own_source_only()
    {
        var (pool, grey, white) = (new MaterialPool(), Materials.Find("Grey")!, Materials.Find("White")!);
        var copy = pool[grey];
        Assert.NotSame(grey, copy);

        pool.ReturnInstance(grey, copy);
        Assert.NotSame(copy, pool[white]);
        Assert.Same(copy, pool[grey]);
        // The copy is lent out again, so a second request gets another.
        Assert.NotSame(copy, pool[grey]);
    }
}
