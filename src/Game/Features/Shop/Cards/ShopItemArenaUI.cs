/*
 * Fills one shop card either with an arena offer or with the protection, each of which sets its
 * own look, price and purchase. The press is wired once, in OnCreated, and goes to the inherited
 * OnButtonPressed. Season and remaining protection are not stored here but read from the models
 * each time, so drawing the card and buying from it each ask for the current state.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The card of something that is sold for medals, or of the protection from attacks.</summary>
public sealed partial class ShopItemArenaUI : ShopItemUI
{
    private const string Window = "arena";

    [Authored] private ShopCardFace _face;
    [Authored] private RectTransform _image;

    /// <summary>Leaves room for the ribbon at the foot of its card.</summary>
    [Authored] private RectTransform _dragon;
    [Authored] private ChestMfx _chestAnchor;
    [Authored] private GameObject _exclusive;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static ArenaData Arena => Player.ArenaData;

    /// <summary>
    /// In milliseconds, and positive only while the protection lasts. Without remote data the
    /// timestamp counts as 0, which gives minus Now.
    /// </summary>
    private static long ProtectionLeft => (Arena.Remote?.ProtectionTimestamp ?? 0) - Now;

    private static int ProtectionCost => ArenaModel.GetProtectionUpsellCost();

    private static ArenaSeasonState Season => ApplicationFacade.GetModel<ArenaModel>().GetSeasonState();

    private static bool IsSeasonOn => Season == ArenaSeasonState.Active;

    public void SetOffer(Offer offer)
    {
        Offer = offer;
        var isSoldOut = ShopUtil.IsSoldOut(offer);
        // Has to precede SetPrice and SetPayable, which read the ornaments and the button that it
        // switches.
        _face.SetLook(Goods.Of(offer.Rewards).Title, Window, isVip: false, isSoldOut);
        _face.SetOfferCount(isSoldOut ? "" : ShopUtil.GetOfferCountText(offer));
        _face.SetPrice(ShopUtil.GetPriceText(offer));
        _face.SetPayable(ShopUtil.CanPay(offer.Price));
        _exclusive.Active = offer.Exclusive;
        SetupBuyAction(offer, null);

        // Only the first reward is pictured. An empty list yields a null reward, and the card
        // keeps just its title and price.
        var (reward, amount) = RewardsDatabase.Get().FlattenRewards(offer.Rewards).FirstOrDefault();
        if (reward?.GetComponent<RewardTypeData>() is { IsChest: true, AdditionalData: { } chestId })
        {
            _chestAnchor.ShowChest(chestId);
            _face.OnLookInside(() => MiscCardUI.OnShowChestTooltip(chestId, reward.Guid!));
            if (isSoldOut)
            {
                // ShowCard takes the sold-out flag itself, but ShowChest has none, so the chest is
                // greyed afterwards.
                _face.Fade();
            }
        }
        else if (reward != null)
        {
            // A dragon card is moved on to its own place, other cards stay in _image. Where
            // GetDetails gives null, a touch anywhere on the card presses the button.
            var card = Cards.ShowCard(reward, (int)amount, _image, isSoldOut);
            (card as DragonCardUI)?.PlaceUnder(_dragon);
            _face.OnTouch(RewardCardSet.GetDetails(card));
        }
    }

    /// <summary>
    /// Also runs when its own countdown reaches zero. It therefore gives the old card back first,
    /// and SetLook brings back the button that SetWaiting had hidden.
    /// </summary>
    public void SetProtectionCard()
    {
        BuyAction = BuyProtection;
        Cards.Release();
        Cards.ShowProtectionCard(_image, locked: !IsSeasonOn || ProtectionLeft > 0);
        _face.SetLook(Localization.Get("shop_protection"), Window, isVip: false, isSoldOut: false);
        _face.SetPrice(Season switch
        {
            ArenaSeasonState.Active => ShopUtil.GetPriceText(ProtectionCost, Currency.HardCash),
            ArenaSeasonState.Unclaimed => Localization.Get("arena_season_unclaimed_button"),
            _ => Localization.Get("global_arena_season_downtime_button"),
        });
        // Outside an active season the button looks payable at any balance, since a press then
        // only tells the reason.
        _face.SetPayable(!IsSeasonOn || Player.GetResourceAmount(ResourceType.Rune) >= ProtectionCost);
        // Must follow SetLook, which would switch the button on again. The timer takes seconds, so
        // 90,000 left becomes 90.
        if (ProtectionLeft is > 0 and var left)
        {
            _face.SetWaiting(left * TimeModel.MsToSeconds, SetProtectionCard, Localization.Get("market_protection_end_in"));
        }
    }

    public void PlayEffect() => _face.PlayFlameEffect();

    public override string GetOfferId() => Offer?.Id ?? "arena_protection";

    protected override void OnCreated()
    {
        _face.OnPress(OnButtonPressed);
        // Touches on the chest are answered by the face, through OnLookInside.
        _chestAnchor.SetButtonActive(false);
    }

    private static void BuyProtection()
    {
        // Asked again at the press, because the season or the protection may have changed since
        // the card was drawn. If both stand in the way, the protection is named.
        if (ProtectionLeft > 0 || !IsSeasonOn)
        {
            Tell(ProtectionLeft > 0 ? "global_arena_already_protected" : ApplicationFacade.GetModel<ArenaModel>().ReasonToRest);
            return;
        }

        ArenaProtectionUpsellPopupHandler.Offer(beenAttacked: false);
    }
}
