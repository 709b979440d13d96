using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How much trust a dragon of each rarity brings during a trust event.</summary>
public sealed partial class TrustBoostComponentBlock : ComponentBlockBase
{
    [Authored] private Place[] _places = [];

    private LocalDragonCardPool? _cardPool;

    /// <summary>Where it may be one of several dragons, a closed card stands for them.</summary>
    public override void Show()
    {
        ResetState();
        base.Show();
        _cardPool ??= new LocalDragonCardPool();
        foreach (var (place, (rarity, trusts)) in _places.Zip(ApplicationFacade.GetModel<ShopModel>().TrustRewardsByRarity.Where(static entry => entry.Value.Count > 0)))
        {
            var card = _cardPool.Get();
            card.PlaceUnder(place.CardContainer);
            if (trusts.Count == 1 && DragonDatabase.Get().GetDragonById(trusts.Keys.First()) is { } kind)
            {
                card.ShowDragonBasics(kind);
                card.GetOrCreateInspector().ReadyInspection(kind, DragonTooltips.ShowMaxedWithCard);
            }
            else
            {
                card.UndiscoveredBase.Show();
            }

            // They are those of the dragon that is drawn, and not of the one that gets the hearts.
            card.StarTiers.Hide();
            place.Stars.Text = Localization.Format("popup_trust_bonus_stars", (int)rarity + 1);
            place.TrustValue.Text = Numbers.Write($"+{trusts.Values.First()}");
            place.Root.Active = true;
        }
    }

    public override void ResetState()
    {
        _cardPool?.ReleaseAll();
        Array.ForEach(_places, static place => place.Root.Active = false);
    }

    /// <summary>The place of one rarity.</summary>
    public sealed partial class Place
    {
        [Authored] public GameObject Root { get; set; }
        [Authored] public RectTransform CardContainer { get; set; }
        [Authored] public Label Stars { get; set; }
        [Authored] public Label TrustValue { get; set; }
    }
}
