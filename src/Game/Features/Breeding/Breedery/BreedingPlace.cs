/*
 * Draws one parent's place from what the caller passes in: the card, the figure and the marker for
 * the next pick. Show can be called again for the same place; it reuses one pooled card, which
 * goes back to the pool when the component is destroyed.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The place of one parent: its card in a holder, and the dragon itself on a cushion.</summary>
public sealed partial class BreedingPlace : Component
{
    [Authored] private RectTransform _cardAnchor;

    /// <summary>Shows where the next dragon goes.</summary>
    [Authored] private GameObject _selectionEffect;

    [Authored] private DragonFigure _figure;

    private DragonCardUI? _card;
    private bool _hasRejoiced;

    /// <param name="tapped">None while the dragon can't be taken away.</param>
    public void Show(PlayerDragonData? dragon, BreederyState state, bool isNext, Action<string, DragonCardUI>? tapped)
    {
        _selectionEffect.Active = isNext;
        ShowCard(dragon, tapped);
        _figure.GameObject.Active = dragon != null;
        if (dragon?.Data is not { } kind)
        {
            return;
        }

        _figure.Show(kind, dragon.Tier);
        _figure.SetFond(state == BreederyState.Breeding);
        // The view is redrawn often while an egg waits, so the flag lets the figure sway just for
        // the first drawing that finds it ready.
        if (state == BreederyState.ReadyToCollect && !_hasRejoiced)
        {
            _figure.Sway();
        }

        _hasRejoiced = state == BreederyState.ReadyToCollect;
    }

    protected override void OnDestroyed() => DragonCardPool.GiveBack(ref _card);

    private void ShowCard(PlayerDragonData? dragon, Action<string, DragonCardUI>? tapped)
    {
        var card = _card ??= CardAnchors.Fill(_cardAnchor);
        // The card is reused, so the former handlers go first; otherwise one tap would be reported
        // several times.
        card.EventBus.ClearEvents();
        card.ResetCard();
        if (dragon == null)
        {
            card.EmptyBase.Show();
            return;
        }

        card.ShowOwnedDragon(dragon);
        card.ShowTeams(dragon);
        card.GetOrCreateInspector().ReadyInspection(dragon, DragonTooltips.Show);
        card.EventBus.ButtonClick.Connect(tapped);
    }
}
