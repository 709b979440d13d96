using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A row of the player's dragons in a popup, as many as it has places for.</summary>
public sealed partial class DefeatRedirectionRosterComponentBlock : ComponentBlockBase
{
    [Authored] private RectTransform[] _cardsAnchor = [];

    private LocalDragonCardPool? _dragonCards;

    public void Show(IEnumerable<string> dragonsUids)
    {
        ResetState();
        _dragonCards ??= new LocalDragonCardPool();
        var dragons = dragonsUids.Select(ApplicationFacade.GetModel<PlayerModel>().Dragons.PlayerDragons.GetValueOrDefault).OfType<PlayerDragonData>();
        foreach (var (dragon, anchor) in dragons.Zip(_cardsAnchor))
        {
            anchor.GameObject.Active = true;
            var card = _dragonCards.Get();
            card.PlaceUnder(anchor);
            card.ShowOwnedDragon(dragon);
            card.GetOrCreateInspector().ReadyInspection(dragon, DragonTooltips.Show);
        }

        Show();
    }

    public override void ResetState()
    {
        _dragonCards?.ReleaseAll();
        Array.ForEach(_cardsAnchor, static anchor => anchor.GameObject.Active = false);
    }
}
