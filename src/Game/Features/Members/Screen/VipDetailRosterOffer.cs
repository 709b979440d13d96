/*
 * Spreads cards for a fixed list of dragons over the anchors and writes the gained amount. The
 * cards come from a pool of its own, which is made on first need and emptied before each Setup and
 * on destruction.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>More room for dragons: a fan of cards, and by how many.</summary>
public sealed partial class VipDetailRosterOffer : Component
{
    [Authored] private Label _amountText;
    [Authored] private RectTransform[] _cardAnchors = [];
    [Authored] private string[] _dragonIds = [];

    private LocalDragonCardPool? _cards;

    public void Setup(int amount)
    {
        Clear();
        _amountText.Text = Numbers.Write($"+{amount}");
        // Unknown ids drop out before the pairing, so the rest move up without a gap. Zip ends
        // with the shorter list: 5 anchors and 3 known dragons give 3 cards.
        foreach (var (anchor, dragon) in _cardAnchors.Zip(_dragonIds.Select(DragonDatabase.Get().GetDragonById).OfType<DragonData>()))
        {
            var card = (_cards ??= new()).Get();
            card.PlaceUnder(anchor);
            card.ShowDragonBasics(dragon);
            card.GetOrCreateInspector().ReadyInspection(dragon, DragonTooltips.Show);
        }
    }

    public void Clear() => _cards?.ReleaseAll();

    protected override void OnDestroyed() => Clear();
}
