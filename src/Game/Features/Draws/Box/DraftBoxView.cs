/*
 * Runs the screen of one draft box: it builds a card for each reward, sells draws and refills, and
 * plays out the results. The buttons only send requests over the shop's event bus, and the answers
 * come back through OnDraftBoxBought and OnDraftBoxRefreshed. Each answer locks the screen while
 * its animation runs, and the lock must be let go at the end or the buttons stay dead. The model's
 * state may be ahead of the cards, which catch up in OnGainFocus after a draw and in the wave
 * after a refill. Clear undoes what OnEnterView set up.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>A draft box with all that is in it. Its cards show the box as it was until the player has seen what was drawn.</summary>
public sealed partial class DraftBoxView : NavigationView
{
    /// <summary>
    /// DraftBoxModel writes this tag into its own pulls text too, so a change shows in both places.
    /// </summary>
    public const string BoxIcon = "<sprite=32>";

    private readonly BusConnections _connections = new();
    private readonly RewardCardSet _rewardCards = new();
    /// <summary>
    /// In the order on screen, top reward first. The light and the refill wave both rely on that
    /// order, and rewards without a card are left out.
    /// </summary>
    private readonly List<DraftBoxItemUI> _cards = [];

    [Authored] private ShopGachaItemUI _topPanel;
    [Authored] private Label _boxesLeft;
    [Authored] private RectTransform _itemContainer;
    /// <summary>
    /// Must match the columns of the layout and be above zero, since the refill wave divides by it.
    /// </summary>
    [Authored] private int _nbOfCardsHorizontal;
    [Authored] private DraftBoxItemUI _draftBoxItemTemplate;
    [Authored] private LotterySequence _lottery;
    [Authored] private GameObject _btnLayout;
    [Authored] private Button _buyBtn;
    [Authored] private Label _buyPrice;
    [Authored] private Button _refreshBtn;
    [Authored] private Label _refreshPrice;

    /// <summary>Seconds between two diagonals of cards that are refilled.</summary>
    [Authored] private float _refreshAnimSpeed = 0.05f;
    [Authored] private float _timeBeforeRefreshAnim = 0.5f;

    private DraftBoxModel _draftBoxModel = null!;
    private RuntimeHook.TimedEvent? _timer;

    /// <summary>What was drawn last, until its card has turned.</summary>
    private string? _rewardNeedsRefreshAnimation;

    public override bool AdmitsUnasked => !IsLocked;

    /// <summary>While the light runs, or the box is refilled. A screen that covers this one ends both.</summary>
    private static bool IsLocked => BoxEvents.SetUiLocked.IsHeld;

    private static DraftBoxEventBus BoxEvents => ApplicationFacade.GetEventBus<DraftBoxEventBus>();

    private static NavigationEventBus Bars => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static ShopEventBus ShopEvents => ApplicationFacade.GetEventBus<ShopEventBus>();

    public override IEnumerator OnEnterView()
    {
        // The shop must have chosen a draft box before this screen opens, because everything below
        // reads this model.
        _draftBoxModel = (DraftBoxModel)ApplicationFacade.GetModel<ShopModel>().CurrentGachaData!;
        // The cards have to exist before UpdateVisuals goes through them.
        BuildCards();
        _topPanel.SetGacha(_draftBoxModel, null);
        _topPanel.HideDraftBoxBanner();
        UpdateVisuals();
        ShowCloseButton();
        _connections.Connect(ShopEvents.DraftBoxBought, OnDraftBoxBought);
        _connections.Connect(ShopEvents.DraftBoxRefreshed, OnDraftBoxRefreshed);
        // Checks the remaining time at intervals of 1, beginning at once, so a box that is already
        // over is noticed on entry.
        _timer = new RuntimeHook.TimedEvent(UpdateTimer, 1, firstInvoke: true);
        ApplicationFacade.GetEventBus<DraftsEventBus>().ShowDraftNotification.Invoke(ApplicationFacade.GetModel<DraftsModel>().GetPointsToRemindOf());
        yield break;
    }

    public override IEnumerator OnGainFocus()
    {
        // The popup that asked about the price may close while the light already runs.
        if (!IsLocked)
        {
            ShowCloseButton();
            UpdateVisuals();
            // The numbers are already new when the card turns. Forgetting the name afterwards
            // keeps the card from turning again at the next focus.
            _cards.Find(card => card.RewardId == _rewardNeedsRefreshAnimation)?.TriggerRefreshMfx();
            _rewardNeedsRefreshAnimation = null;
        }

        yield break;
    }

    public override IEnumerator OnLeaveView()
    {
        Clear();
        yield break;
    }

    public override void OnOcclusionStateChanged(bool occluded)
    {
        base.OnOcclusionStateChanged(occluded);
        if (occluded)
        {
            // Puts out any light left on a card, so none is still lit when the screen is seen
            // again.
            _cards.ForEach(static card => card.LotteryItem.Hide());
        }
    }

    public override void OnBackOut()
    {
        if (!IsLocked)
        {
            base.OnBackOut();
        }
    }

    public void OnBuyButtonPressed()
    {
        if (!IsLocked)
        {
            // A free pull is sent with price 0. Otherwise the price of the event holds, or that of
            // the box if the event names none.
            ShopEvents.BuyDraftBox.Invoke(_draftBoxModel.Id!, _draftBoxModel.State.FreePullsCount > 0 ? 0 : _draftBoxModel.GetBuyPrice());
        }
    }

    public void OnRefreshButtonPressed()
    {
        if (!IsLocked)
        {
            ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DraftBoxRefreshConfirmationPopupHandler>(out var popup);
            // The refill is only asked for once the question is answered, and InvokeRefresh then
            // checks the state afresh.
            popup.Question.Then(InvokeRefresh);
        }
    }

    public void TellThatBoxIsEmpty() => Tell("draft_box_empty");

    /// <summary>
    /// With nothing drawn the box is still full. In other cases the player is told that no refill
    /// is to be had.
    /// </summary>
    public void TellWhyNoRefill() => Tell(_draftBoxModel.State.DraftedItems.Count == 0 ? "draft_box_full" : "draft_box_no_refill");

    /// <summary>The answer to an earlier refill may have come while the question was open.</summary>
    public void InvokeRefresh()
    {
        if (_draftBoxModel.State.DraftedItems.Count > 0)
        {
            ShopEvents.RefreshDraftBox.Invoke(_draftBoxModel.Id!, _draftBoxModel.GetRefreshPrice());
        }
    }

    public void UpdateVisuals()
    {
        // Each card keeps its reward and takes only new numbers, so nothing is built again here.
        _cards.ForEach(card => UpdateCard(card, card.RewardId));
        UpdateButtons();
    }

    protected override void OnEnabled() => ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.Drafts;

    /// <summary>
    /// Clear may run a second time here after OnLeaveView, so its steps must bear being repeated.
    /// </summary>
    protected override void OnDestroyed() => Clear();

    private static void ShowCloseButton()
    {
        Bars.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        Bars.SetBottomBarLayout.Invoke(ButtonLayout.SimpleCloseButton, EnergiesLayout.None, OthersLayout.None);
    }

    /// <summary>A box whose time is over leads out by itself.</summary>
    private void Tell(string key)
    {
        if (!_topPanel.UpdateTimers())
        {
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get(key));
        }
    }

    private void Clear()
    {
        _timer?.Dispose();
        _connections.Dispose();
        _rewardCards.Release();
        _itemContainer.DestroyChildren();
        // The components behind this list have just been destroyed, so no later update may find
        // them here.
        _cards.Clear();
        _rewardNeedsRefreshAnimation = null;
    }

    private void BuildCards()
    {
        var (rewardIds, top) = (_draftBoxModel.Items.Keys.ToList(), _draftBoxModel.GetTopRewardId());
        SortRewardHelper.Sort(rewardIds, new SortDraftBoxRewards(), asc: true);
        // False sorts before true and OrderBy is stable, so the top reward moves to the front and
        // the rest keep their order: b, top, a becomes top, b, a.
        foreach (var rewardId in rewardIds.OrderBy(id => id != top))
        {
            var card = _draftBoxItemTemplate.Instantiate(_itemContainer);
            // This assigns and tests at once. An item whose reward has no card stays hidden and
            // never enters the list, so neither the light nor the wave stops on it.
            if (card.GameObject.Active = UpdateCard(card, rewardId))
            {
                _cards.Add(card);
            }
        }
    }

    private bool UpdateCard(DraftBoxItemUI card, string rewardId)
    {
        var state = _draftBoxModel.State;
        // A reward that was never drawn has no entry, and Setup then takes its full quantity as
        // left.
        return card.Setup(state.PullsLeft, _draftBoxModel.Items[rewardId], state.DraftedItems.GetValueOrDefault(rewardId), _rewardCards);
    }

    private string WriteWhatIsLeft() =>
        Localization.Format("draft_box_left", Numbers.OutOf(_draftBoxModel.State.PullsLeft, _draftBoxModel.State.TotalPulls));

    private void UpdateButtons()
    {
        // UpdateTimers refreshes the top panel and also tells whether the time is over, which
        // blocks both buttons below.
        var (state, isOver) = (_draftBoxModel.State, _topPanel.UpdateTimers());
        var free = Localization.Get("market_free_banner");
        (_btnLayout.Active, _boxesLeft.Text) = (true, WriteWhatIsLeft());
        _buyBtn.Interactable = state.PullsLeft > 0 && !isOver;
        // With no free pull the button names the price, with one it says free, and with three it
        // puts the count in front.
        _buyPrice.Text = state.FreePullsCount switch
        {
            < 1 => $"{BoxIcon} {Localization.Get("draw_box_button")}  {ShopUtil.GetPriceText(_draftBoxModel.GetBuyPrice(), Currency.HardCash)}",
            1 => $"{BoxIcon} {free}",
            var count => $"{Numbers.Times(count)} {BoxIcon} {free}",
        };

        var allowed = _draftBoxModel.GetRefreshAmount();
        var isLimited = allowed != DraftBoxModel.UnlimitedRefreshes;
        // With 3 allowed and 1 used, 2 of 3 are shown. The count stops at 0 if more were used than
        // are allowed now, and an unlimited box shows none.
        var left = isLimited ? " " + Localization.Format("draft_box_refills_left", Numbers.OutOf(Math.Max(allowed - state.TimesRefreshed, 0), allowed)) : "";
        // An amount of 0 means that the box cannot be refilled at all, so the button goes away
        // instead of turning grey.
        _refreshBtn.GameObject.Active = allowed != 0;
        // A refill needs something drawn, a refill still left and time on the clock. Without a
        // limit the middle condition always holds.
        _refreshBtn.Interactable = state.DraftedItems.Count > 0 && (!isLimited || state.TimesRefreshed < allowed) && !isOver;
        _refreshPrice.Text = $"{Localization.Get("popup_draft_box_refresh")}{left}\n{ShopUtil.GetPriceText(_draftBoxModel.GetRefreshPrice(), Currency.HardCash)}";
    }

    private void UpdateTimer()
    {
        if (_topPanel.UpdateTimers())
        {
            // The buttons go dead even during an animation, but leading the player out waits for a
            // later tick, when the lock is gone.
            _buyBtn.Interactable = _refreshBtn.Interactable = false;
            if (!IsLocked)
            {
                EndedDraws.LeadOut(this, _draftBoxModel);
            }
        }
    }

    private void Lock()
    {
        // The holds are in the name of this view, so LetGo(this) has to use the same owner. The
        // bottom bar is not held but simply replaced, and ShowCloseButton must bring it back.
        Array.ForEach([BoxEvents.SetUiLocked, Bars.SetTopBarInteractable, Bars.SetTopBarResourcesLocked], part => part.HoldBy(this));
        Bars.SetBottomBarBackgroundOnly.Invoke();
    }

    private void OnDraftBoxBought(string rewardId, RewardSequencePayload payload)
    {
        Lock();
        _btnLayout.Active = false;
        // RemainingQuantity still has the value from before the draw, so the light can stop on an
        // item whose last piece was just drawn.
        var items = _cards.Where(static card => card.RemainingQuantity > 0).Select(static card => card.LotteryItem).ToList();
        // The index counts within the filtered list that goes to the lottery, not within _cards.
        // It is -1 if the prize has no card there.
        var prize = items.FindIndex(item => item.RewardId == rewardId);
        // The light needs at least two cards, a known prize and an active screen. Otherwise the
        // rewards are shown straight away, so the player gets to see them in either case.
        if (items.Count > 1 && prize >= 0 && GameObject.ActiveInHierarchy)
        {
            _lottery.StartSequence(items, prize, rewardId, ShowRewards);
        }
        else
        {
            ShowRewards(rewardId);
        }

        // Notes the reward first, so that OnGainFocus can turn its card, then starts the reward
        // sequence, and only then frees the screen.
        void ShowRewards(string drawn)
        {
            (_rewardNeedsRefreshAnimation, _boxesLeft.Text) = (drawn, WriteWhatIsLeft());
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(payload, RewardSequenceStep.PlayAllSteps);
            LeasedSwitch.LetGo(this);
        }
    }

    private void OnDraftBoxRefreshed()
    {
        // On an inactive screen no wave is started, and the cards take their new numbers at the
        // next UpdateVisuals.
        if (GameObject.ActiveInHierarchy)
        {
            Lock();
            // The buttons and the count change at once, while the cards wait for the wave.
            UpdateButtons();
            StartRoutine(RefillInAWave());
        }
    }

    private IEnumerator RefillInAWave()
    {
        yield return new WaitForSeconds(_timeBeforeRefreshAnim);
        // Column plus row gives the diagonal. With 3 columns, card 0 comes first, then 1 and 3,
        // then 2, 4 and 6. The groups come in the order in which their keys first appear, which
        // runs from the top left.
        foreach (var diagonal in _cards.Index().GroupBy(card => (card.Index % _nbOfCardsHorizontal) + (card.Index / _nbOfCardsHorizontal), card => card.Item))
        {
            foreach (var card in diagonal)
            {
                UpdateCard(card, card.RewardId);
                card.TriggerRefreshMfx();
            }

            yield return new WaitForSeconds(_refreshAnimSpeed);
        }

        // Unlocks first and then brings back the close button that Lock had taken away.
        LeasedSwitch.LetGo(this);
        ShowCloseButton();
    }
}
