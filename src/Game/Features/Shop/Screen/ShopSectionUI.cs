using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A part of the shop under a sash with its title: banners at the top, then shelves of cards, then wide cards.</summary>
public sealed partial class ShopSectionUI : Component
{
    private const int CardsOnShelf = 3;

    /// <summary>Nobody pays for other goods before he has seen these.</summary>
    private const double SecondsToLook = 0.5;

    [Authored] private Picture _sash;
    [Authored] private Sprite _arenaSash;
    [Authored] private Label _titleField;
    [Authored] private GameObject _titleSpacer;
    [Authored] private Button _infoButton;
    [Authored] private TimerComponent _timer;
    [Authored] private Button _refreshButton;
    [Authored] private ButtonFaceBlock _refreshFace;
    [Authored] private Label _refreshTimerButtonText;
    [Authored] private ConditionalSceneObjectActivator _salePromoActivator;
    [Authored] private RectTransform _topWideButtonsAnchor;
    [Authored] private RectTransform _shelves;
    [Authored] private RectTransform _bottomWideButtonsAnchor;
    [Authored] private RectTransform _shelfTemplate;
    [Authored] private GameObject _playMoneyNote;

    private RectTransform? _shelf;
    private int _cardsOnShelf;

    public void SetTitle(string text) => _titleField.Text = text;

    public void SetArenaPalette() => _sash.Art = _arenaSash;

    public void RefreshHasSale(bool hasSale) => _salePromoActivator.SetAllActive(hasSale);

    /// <summary>Stands right above the prices that it speaks of.</summary>
    public void ExplainPlayMoney() => _playMoneyNote.Active = true;

    public RectTransform GetWideAnchor() => Opened(_topWideButtonsAnchor);

    public RectTransform GetBottomWideAnchor() => Opened(_bottomWideButtonsAnchor);

    /// <summary>The shelf for one more card.</summary>
    public RectTransform GetNormalAnchor()
    {
        if (_shelf == null || _cardsOnShelf == CardsOnShelf)
        {
            (_shelf, _cardsOnShelf) = (_shelfTemplate.Instantiate(Opened(_shelves)), 0);
        }

        _cardsOnShelf++;
        return _shelf;
    }

    /// <summary>Lets the next card begin a shelf of its own.</summary>
    public void ShowSecondNormalButtonSection() => _shelf = null;

    /// <summary>Tells when other goods come, if that is known.</summary>
    public void SetReplenishTimerActive(double seconds)
    {
        _titleSpacer.Active = seconds > 0;
        _timer.SetTime(seconds, TimerComponent.JustGo, Localization.Get("global_shop_daily_timer_var"));
    }

    /// <summary>The same, with a button that brings them now for runes.</summary>
    public void SetRefreshTimerActive(int cost, double seconds, Action buttonAction)
    {
        SetReplenishTimerActive(seconds);
        _refreshButton.GameObject.Active = true;
        _refreshButton.Renew(SecondsToLook);
        _refreshButton.Click.AddListener(buttonAction);
        _refreshFace.ShowPayable(ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.Rune) >= cost);
        _refreshTimerButtonText.Text = Localization.Format("global_arena_refresh", ShopUtil.GetPriceText(cost, Currency.HardCash));
    }

    public void SetInfoButton(List<string> rewardIds, string titleKey, string messageKey, bool hasProtection)
    {
        _infoButton.GameObject.Active = true;
        _infoButton.Click.AddListener(() =>
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ShopInfoPopupHandler>(out var popup);
            popup.RewardId = rewardIds;
            popup.TitleLocalizationKey = titleKey;
            popup.MessageLocalisedKey = messageKey;
            popup.ShowProtection = hasProtection;
        });
    }

    private static RectTransform Opened(RectTransform anchor)
    {
        anchor.GameObject.Active = true;
        return anchor;
    }
}
