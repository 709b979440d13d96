using System.Numerics;
using Kelvar.Core;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The top bar's way into the shop. It is a parcel while gifts wait there, or else counts what is new, and wears a tag while runes are on sale.</summary>
public sealed partial class ShopIconView : Component
{
    private const string Hint = "home_shop_gifts";

    /// <summary>The parcel stands out over the button, which is too small for it to be recognised.</summary>
    private const float GiftScale = 1.7f;

    private readonly BusConnections _connections = new();

    [Authored] private CountBadge _badge;
    [Authored] private GameObject _promotion;
    [Authored] private Picture _sign;
    [Authored] private Sprite _shop;

    /// <summary>It says by itself what waits there, and needs no number.</summary>
    [Authored] private Sprite _gift;

    private bool _isDimmed;
    private bool _leadsToGifts;

    private static ShopModel Shop => ApplicationFacade.GetModel<ShopModel>();

    private static bool IsInShop => Shop.ActiveTab != ShopView.Tabs.None;

    private static bool IsLearning => ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    private static bool IsOnSale => !IsLearning && Shop.PlayerCanSeeARunePromo();

    /// <summary>They are there from the beginning, but only call once the player has found his way about the village, where all is new to him at first.</summary>
    private static bool CallsForGifts => Shop.GetWaitingGiftCount() > 0 && !IsLearning && ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Quests);

    /// <summary>Once, to who hasn't found the parcel by himself.</summary>
    public static void TellOfGifts()
    {
        if (CallsForGifts && !IsOnSale && BattleRemarks.CountTold(Hint) == 0)
        {
            BattleRemarks.NoteTold(Hint);
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowInSky(
                Localization.Get(Hint), unread: static () => BattleRemarks.TakeBack(Hint), tapped: ShopView.OpenGifts);
        }
    }

    public void UpdateNotifications()
    {
        var gifts = Shop.GetWaitingGiftCount();

        // The tag of a sale leads to what is on sale. While it hides in the dark, the sign stays as it was.
        _promotion.Active = IsOnSale && !_isDimmed;
        _leadsToGifts = CallsForGifts && !IsOnSale && !IsInShop;

        // Who is in the shop has the news before his eyes, and they would come up here just when he takes the last gift.
        var hasNews = !_isDimmed && !IsLearning && gifts == 0 && !IsInShop;
        var news = hasNews ? Shop.GetNewOfferCount() + Shop.GetUnseenChestsCount() : 0;

        // Nothing here is red: that would promise a gift where there is only something to buy.
        _badge.Show(news > 0 ? news : CallsForGifts && !_isDimmed && !_leadsToGifts && !IsInShop ? gifts : 0, isRed: false);
        (_sign.Art, _sign.Transform.LocalScale) = _leadsToGifts ? (_gift, new(GiftScale)) : (_shop, Vector3.One);
    }

    public void OnRunesPlusClick()
    {
        if (KelvarNavigationModel.IsPopupDisplayed() || _isDimmed)
        {
            return;
        }

        if (_leadsToGifts)
        {
            BattleRemarks.NoteTold(Hint);
            ShopView.OpenGifts();
        }
        else
        {
            // In the shop he asks for the runes themselves.
            ShopView.OpenRuneShop(scrollToRunesSection: _promotion.Active || IsInShop);
        }

        AnalyticsViewUtils.SendHudViewEvent(TrackingFeature.RuneShop, _promotion.Active ? HudEntryPoint.RunesPromoHUD : HudEntryPoint.CurrencyHUD, ViewType.user_select);
    }

    protected override void OnCreated()
    {
        var events = ApplicationFacade.GetEventBus<ShopEventBus>();
        _connections.Connect(events.OffersLoaded, UpdateNotifications);
        _connections.Connect(events.ChestSeenRefreshed, UpdateNotifications);
        _connections.Connect(events.RefreshRunePromos, UpdateNotifications);
        _connections.Connect(ApplicationFacade.GetEventBus<NotificationEventBus>().NotificationBadgesUpdated, UpdateNotifications);
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().TutorialSequenceComplete, UpdateNotifications);
        _connections.Connect(ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesDimmed, OnDimmed);
        _connections.Connect(ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarLayout, _ => UpdateNotifications());
    }

    protected override void OnStart() => UpdateNotifications();

    protected override void OnDestroyed() => _connections.Dispose();

    private void OnDimmed(bool dimmed)
    {
        _isDimmed = dimmed;
        UpdateNotifications();
    }
}
