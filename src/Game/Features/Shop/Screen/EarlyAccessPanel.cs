/*
 * Shows one early access sale and takes the order for it. Setup must come first: it stores the
 * sale and its early access object, which the price, button and purchase methods read later.
 * SetupButtons draws both price buttons and runs again when prices are refreshed or the
 * subscription popup calls back. A press ends in BuyEarlyAccess, which either hands over to the
 * store through an event bus or spends runes and asks the backend. After a rune purchase, the
 * quests are synced again.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Sells the right to start a quest line before everybody else, for runes or in the store. Members pay less.</summary>
public sealed partial class EarlyAccessPanel : Component
{
    [Authored] private Label _title;
    [Authored] private Label[] _descriptions = [];
    [Authored] private TimerComponent _timer;
    [Authored] private GameObject _infoButton;
    [Authored] private Picture _background;
    [Authored] private EarlyAccessReward _reward;
    [Authored] private Label _regularButtonText;
    [Authored] private Label _vipButtonText;
    [Authored] private ButtonFaceBlock _regularButtonFace;
    [Authored] private ButtonFaceBlock _vipButtonFace;

    /// <summary>Stands over the lower price, so that nobody else takes it for his own.</summary>
    [Authored] private GameObject _forMembers;

    private EarlyAccessEventV2 _sale = new();
    private EarlyAccessBrimloObjectV2 _earlyAccess = new();
    private string? _featuredDragonId;

    /// <summary>Tells about the quest line's dragon. Without it the panel has no info button.</summary>
    public Action<string>? ShowDragonInfo { get; set; }

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    /// <summary>
    /// The event must carry an EarlyAccess object, as it is used without a null check.
    /// ShowDragonInfo has to be set before this call, because the info button is switched on or off
    /// here and not again later.
    /// </summary>
    public void Setup(EarlyAccessEventV2 earlyAccessEvent)
    {
        (_sale, _earlyAccess) = (earlyAccessEvent, earlyAccessEvent.EarlyAccess!);
        // Must come before the descriptions, which print the Hearts that this call works out.
        _reward.SetupRewards(_earlyAccess.Reward?.Id);
        _title.Text = Localization.Get(_earlyAccess.TitleLocalizationKey);
        // Zip stops at the shorter side, so at most three labels are filled. A label whose key
        // equals the fallback for a missing one is hidden.
        foreach (var (label, key) in _descriptions.Zip([_earlyAccess.DescriptionLocalization1, _earlyAccess.DescriptionLocalization2, _earlyAccess.DescriptionLocalization3]))
        {
            (label.Text, label.GameObject.Active) = (Localization.Format(key, _reward.Hearts), key != LocalizationAssetReference.GetValueWithFallback(null, null));
        }

        // Without a known end the timer gets 0 seconds. RefreshQuests is handed over as its
        // callback, to fetch the quests anew.
        _timer.SetTime(earlyAccessEvent.Actual.EndIn()?.TotalSeconds ?? 0, RefreshQuests, Localization.Get("global_starts_in") + " {0}");
        if (_earlyAccess.Background.Length > 0)
        {
            GameObject.GetOrAddComponent<CdnTextureLoader>().LoadTexture(_background, _earlyAccess.Background, replaceRequired: true);
        }

        // Takes the first quest line of this event that names a dragon. Lines without one are
        // skipped, and null remains if none does.
        _featuredDragonId = Quests.GetQuestsForEarlyAccess(earlyAccessEvent.TemporalName).Select(line => line.TieredQuest?.DragonId).FirstOrDefault(id => !string.IsNullOrEmpty(id));
        _infoButton.Active = _featuredDragonId != null && ShowDragonInfo != null;
        SetupButtons();
    }

    /// <summary>They fall by the hour, and those for members end with the membership.</summary>
    public void RefreshPrices()
    {
        // Once the sale is over, the buttons keep the prices they last showed.
        if (Quests.IsOnSale(_sale))
        {
            SetupButtons();
        }
    }

    public void Clear()
    {
        _timer.Clear();
        _reward.Clear();
    }

    public void OnInfoButtonPressed() => ShowDragonInfo?.Invoke(_featuredDragonId!);

    public void OnRegularButtonPressed() => BuyEarlyAccess(isVip: false);

    public void OnVipButtonPressed()
    {
        if (ShopUtil.IsMember)
        {
            BuyEarlyAccess(isVip: true);
        }
        else
        {
            // SetupButtons goes along as the callback, so that a new member sees his own price
            // without a new Setup.
            ApplicationFacade.GetEventBus<SubscriptionEventBus>().ShowSubscriptionPopup.Invoke(SubscriptionPurchaseEntryPoint.EarlyAccess, SetupButtons);
        }
    }

    private static void RefreshQuests() => ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.TieredQuests);

    private void SetupButtons()
    {
        // A member price needs the subscription feature to be open, and for store sales also a
        // member product. Then a member sees the member button alone, and others see both buttons
        // with the sign over the lower price. Without a member price, only the regular button is
        // left.
        var hasVipPrice = ApplicationFacade.GetModel<PlayerModel>().IsFeatureOpen(Feature.Subscription)
            && (_earlyAccess.UsingRunes || !string.IsNullOrEmpty(_earlyAccess.VipProduct?.ProductKey));
        (_regularButtonText.Text, _regularButtonText.Transform.Parent!.GameObject.Active) = (GetPriceText(isVip: false), !(hasVipPrice && ShopUtil.IsMember));
        (_vipButtonText.Text, _vipButtonText.Transform.Parent!.GameObject.Active) = ("<sprite=26>" + GetPriceText(isVip: true), hasVipPrice);
        _forMembers.Active = hasVipPrice && !ShopUtil.IsMember;
        _regularButtonFace.ShowPayable(CanPay(isVip: false));

        // To all others it offers the membership.
        _vipButtonFace.ShowPayable(!ShopUtil.IsMember || CanPay(isVip: true));
    }

    /// <summary>
    /// Only rune prices are checked against what the player owns: with 40 runes and a cost of 50
    /// the answer is false. Store prices count as payable here.
    /// </summary>
    private bool CanPay(bool isVip) => !_earlyAccess.UsingRunes || ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.Rune) >= GetCost(isVip);

    private int GetCost(bool isVip) => GetCost(_earlyAccess.earlyAccessId!, isVip);

    private static int GetCost(string earlyAccessId, bool isVip) => Quests.GetTieredQuestStateById(earlyAccessId) is { } line ? Quests.GetEarlyAccessUnlockCost(line, isVip) : 0;

    /// <summary>
    /// A rune cost of 0 is shown with the Free currency instead of runes.
    /// </summary>
    private string GetPriceText(bool isVip) => _earlyAccess.UsingRunes
        ? ShopUtil.GetPriceText(GetCost(isVip), GetCost(isVip) > 0 ? Currency.HardCash : Currency.Free)
        : "<sprite=31> " + ShopUtil.GetPriceTextRealCash((isVip ? _earlyAccess.VipProduct : _earlyAccess.RegularProduct)?.ProductKey);

    private void BuyEarlyAccess(bool isVip)
    {
        // Kept in a local, so that the price function and the request speak of the same early
        // access even if Setup changes the field meanwhile.
        var earlyAccessId = _earlyAccess.earlyAccessId!;
        if (!_earlyAccess.UsingRunes)
        {
            ApplicationFacade.GetEventBus<TieredQuestsEventBus>().BuyEarlyAccess.Invoke(earlyAccessId);
            return;
        }

        // The cost is passed as a function, not a number, so it can be worked out when it is
        // needed, as prices fall with time. Send is only chained behind the spending.
        Spend.Runes(() => GetCost(earlyAccessId, isVip), Localization.Get("popup_early_access_title")).Then(Send);

        void Send() => ApplicationFacade.GetManager<IBackend>().ShopBuyEarlyAccess(new() { EarlyAccessId = earlyAccessId, IsVip = isVip })
            .AddFulfilled(static answer =>
            {
                new Delivery(null, answer.UpdatedResources, answer.TrustState, answer.Rewards).Take();
                RefreshQuests();
                ApplicationFacade.GetEventBus<NavigationEventBus>().TopBarUpdate.Invoke(true);
            })
            .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, () => BuyEarlyAccess(isVip), inBootstrap: false, whenDone: RefreshQuests));
    }
}
