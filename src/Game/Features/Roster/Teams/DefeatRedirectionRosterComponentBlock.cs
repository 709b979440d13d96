/*
 * Fills a fixed row of places with cards from a pool of its own. Show clears the row first, so it
 * can be called again with other dragons, and ResetState gives the cards back.
 */
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A row of the player's dragons in a popup, as many as it has places for. When there are more, the last place tells how many.</summary>
public sealed partial class DefeatRedirectionRosterComponentBlock : ComponentBlockBase
{
    [Authored] private RectTransform[] _cardsAnchor = [];
    [Authored] private Label _more;

    private LocalDragonCardPool? _dragonCards;

    public void Show(IEnumerable<string> dragonsUids)
    {
        ResetState();
        _dragonCards ??= new LocalDragonCardPool();
        // Uids that the player no longer has yield null, which OfType drops, so they take no place
        // and aren't counted.
        var dragons = dragonsUids.Select(ApplicationFacade.GetModel<PlayerModel>().Dragons.PlayerDragons.GetValueOrDefault).OfType<PlayerDragonData>().ToList();
        // The last place is given up only when there are too many: with 5 places, 5 dragons get 5
        // cards, but 7 get 4 cards and the label counts 3.
        var shown = dragons.Count > _cardsAnchor.Length ? _cardsAnchor.Length - 1 : dragons.Count;
        foreach (var (dragon, anchor) in dragons.Take(shown).Zip(_cardsAnchor))
        {
            anchor.GameObject.Active = true;
            var card = _dragonCards.Get();
            card.PlaceUnder(anchor);
            card.ShowOwnedDragon(dragon);
            card.GetOrCreateInspector().ReadyInspection(dragon, DragonTooltips.Show);
        }

        (_more.GameObject.Active, _more.Text) = (dragons.Count > shown, Localization.Format("roster_more_dragons", dragons.Count - shown));
        Show();
    }

    public override void ResetState()
    {
        _dragonCards?.ReleaseAll();
        Array.ForEach(_cardsAnchor, static anchor => anchor.GameObject.Active = false);
        _more.GameObject.Active = false;
    }
}
