/*
 * Shows a special offer as a banner with timer, price, ratings and rewards, and opens a popup with
 * its details. SetOffer fills everything and picks the buy action, and OnInfoButtonPressed later
 * copies the texts already on the banner, so it needs SetOffer to have run. ShowRewards splits the
 * rewards into cards, chests and resources, and ShowHeaps gives the resources the places that are
 * left.
 */
using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The banner of a special or triggered offer, with all that it gives.</summary>
public sealed partial class ShopItemOfferUI : ShopItemUI
{
    [Authored] private Picture _backgroundImage;
    [Authored] private Label _titleText;
    [Authored] private TimerComponent _timerContainer;
    [Authored] private ButtonFaceBlock _buttonFace;
    [Authored] private Label _buttonText;
    [Authored] private Label _offersLeft;
    [Authored] private GameObject _andMoreObject;
    [Authored] private ShopBannerResourceLayout _resourceLayout;
    [Authored] private ShopBannerCardFanUI _cardLayout;
    [Authored] private ShopBannerChestLayout _chestLayout;

    /// <summary>A heap of the first thing that the offer gives. It fills the stage when there are neither dragons nor chests.</summary>
    [Authored] private Picture _mainHeap;

    /// <summary>Beside the stage, for what else it gives.</summary>
    [Authored] private Picture[] _otherHeaps = [];

    [Authored] private GameObject[] _stars = [];
    [Authored] private Label _valueRating;

    /// <summary>
    /// Kept from SetOffer for the analytics of the info button.
    /// </summary>
    private PurchaseEntryPoint _entryPoint;

    [Authored] public Button InfoButton { get; set; }

    [Authored] public Button? CloseButton { get; set; }

    /// <param name="whenOver">What becomes of the banner when the offer ends.</param>
    public void SetOffer(IBannerableOffer bannerable, PurchaseEntryPoint entryPoint, Action whenOver)
    {
        var offer = Offer = bannerable.Offer;
        _entryPoint = entryPoint;
        _titleText.Text = ShopUtil.GetSpecialOfferTitle(offer);
        _timerContainer.SetTime(ShopUtil.GetSecondsLeft(bannerable), whenOver);

        // Only an offer for real money needs the store. While that is not initialized, both the
        // text and the action of the button change together, and lead to the shop instead of a
        // purchase. GetIapType reads Offer, which is therefore set first.
        var needsStore = GetIapType() == IapType.dollar_pack && ApplicationFacade.GetModel<IapModel>().State != IapState.Initialized;
        _buttonText.Text = needsStore ? Localization.Get("popup_goto_store_btn") : ShopUtil.GetPriceText(offer);
        _buttonFace.ShowPayable(ShopUtil.CanPay(offer.Price));
        BuyAction = needsStore ? GoToShop : () => Buy(offer, entryPoint);
        (_offersLeft.Text, _offersLeft.Transform.Parent!.GameObject.Active) = (ShopUtil.GetOfferCountText(offer), offer.HasPurchaseLimit);
        bannerable.LoadImage(_backgroundImage, GameObject);
        ShowRewards(offer);

        // A rating of 3 lights the stars 0, 1 and 2; one above the number of stars lights them
        // all.
        for (var star = 0; star < _stars.Length; star++)
        {
            _stars[star].Active = star < offer.StarRating;
        }

        _valueRating.Transform.Parent!.GameObject.Active = offer.ValueRating > 0;
        // A rating of 2 has a wording of its own, and others are put into the banner text as a
        // number. At 0 or less the text is written too, but its parent is hidden.
        _valueRating.Text = offer.ValueRating == 2 ? Localization.Get("market_value_double") : Localization.Format("market_value_banner", offer.ValueRating);
    }

    public void OnInfoButtonPressed()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ShopPopupHandler>(out var popup);
        popup.TitleText = _titleText.Text;
        popup.SubtitleText = _offersLeft.Text;
        popup.ButtonText = _buttonText.Text;
        popup.RewardGuids = [Offer!.Rewards!];
        // Reads BuyAction when the popup is answered, not when it opens, so a SetOffer in between
        // takes effect.
        popup.Question.Then(() => BuyAction?.Invoke());
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().InAppClicks.Invoke(_entryPoint, GetOfferId(), GetIapType().ToString());
    }

    /// <summary>
    /// Started on RuntimeHook and not on this component, so the routine does not hang on the banner
    /// while the popups close.
    /// </summary>
    private static void GoToShop() => RuntimeHook.StartRoutine(LeaveForShop().ToRecursive());

    /// <summary>A popup that closes may let the next one open, which would lie over the shop.</summary>
    private static IEnumerator LeaveForShop()
    {
        yield return ApplicationFacade.GetManager<KelvarNavigationManager>().CloseAllPopups();
        ShopView.OpenRuneShop(scrollToRunesSection: false);
    }

    private void ShowRewards(Offer offer)
    {
        // Hidden cards count as none from here on: chests are then laid out as if alone, and
        // without chests the stage is free for the main heap.
        var cards = offer.HideCards ? [] : RewardUtil.GetCardRewards(offer.Rewards);
        var resources = offer.HideResources ? [] : RewardUtil.GetResourceRewards(offer.Rewards);
        var chests = RewardUtil.GetChestRewards(offer.Rewards);
        _cardLayout.SetupRewards(cards, Cards);
        _chestLayout.SetupChests(chests, isAlone: cards.Count == 0);
        _resourceLayout.SetupRewards(resources, Cards);
        // Resources without a heap picture drop out here, so the rest move up and leave no gap.
        ShowHeaps([.. resources.Select(static reward => Goods.FindHeap(RewardsDatabase.GetResourceReward(reward.Key)!.ResourceType, reward.Value)).OfType<string>()], isStageFree: cards.Count + chests.Count == 0);
        _andMoreObject.Active = cards.Count > _cardLayout.Cards.Length;
    }

    private void ShowHeaps(List<string> heaps, bool isStageFree)
    {
        // With a free stage the main heap is the first place. Given three heaps and two side
        // places, all three are shown; with the stage taken, only the first two are.
        var places = isStageFree ? _otherHeaps.Prepend(_mainHeap) : _otherHeaps;
        // Needed on its own, because the loop does not reach the main heap when the stage is
        // taken.
        _mainHeap.GameObject.Active = isStageFree;
        foreach (var (index, place) in places.Index())
        {
            place.GameObject.Active = index < heaps.Count;
            // Places beyond the last heap lose their picture as well, so nothing stays from an
            // earlier offer.
            place.Art = index < heaps.Count ? Sprites.Get(heaps[index]) : null;
        }
    }
}
