/*
 * Shows one item of a draft box from the box's own data and from what the player has drawn so far.
 * DraftBoxView calls Setup when it builds the card and again at each update, and Setup works out
 * what is left before it writes the amount, the odds, the banner and the colours. Setup also hands
 * the reward name to the LotteryItem, through which the view and the light later find this card,
 * so RewardId counts only after a Setup that returned true.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Social;

namespace Kelvar;

/// <summary>One item of a draft box: what it is, how many are left, and the chance that it comes next.</summary>
public sealed partial class DraftBoxItemUI : Component
{
    [Authored] private RectTransform _cardAnchor;
    [Authored] private TopRewardBanner _topRewardBanner;
    [Authored] private GameObject _topRewardHighlight;
    [Authored] private Label _amountText;
    [Authored] private Label _oddsText;
    [Authored] private Color _oddsColor;
    [Authored] private Color _spentColor;
    [Authored] private AnimationPlayer _refreshMfx;

    private CardUiBase? _card;
    private bool _isTopReward;
    private bool _bringsFreeDraw;

    [Authored] public LotteryItem LotteryItem { get; set; }

    public string RewardId => LotteryItem.RewardId;

    public int RemainingQuantity { get; private set; }

    /// <summary>Rounded up to a tenth of a percent.</summary>
    public static string GetOddsText(int remaining, int pullsLeft) =>
        remaining < 1 || pullsLeft < 1 ? Numbers.Percent(0)
        : remaining * 100 < pullsLeft ? "< " + Numbers.Percent(1)
        : Numbers.Percent(Math.Ceiling(remaining * 1000.0 / pullsLeft) / 10);

    /// <returns>Whether its reward has a card.</returns>
    public bool Setup(int pullsLeft, DraftBoxItem boxItem, DraftBoxItemStateData? state, RewardCardSet cards)
    {
        // The reward card is made once and kept, so later calls only recolour it.
        _card ??= DraftBoxTopReward.ShowCard(boxItem.RewardId, _cardAnchor, cards);
        if (_card == null)
        {
            return false;
        }

        (LotteryItem.RewardId, _isTopReward) = (boxItem.RewardId!, boxItem.IsTopReward);
        // Without a state nothing counts as received. A quantity of 3 with 1 received leaves 2,
        // and more received than the quantity leaves 0, not a negative number.
        RemainingQuantity = Math.Max(boxItem.Quantity - (state?.CountReceived ?? 0), 0);
        // A missing state counts as not given yet, so an untouched box still shows its free draw.
        _bringsFreeDraw = boxItem.ContainsFreeDraft && state is not { FreeDraftGiven: true };

        var isLeft = RemainingQuantity > 0;
        (_amountText.Text, _amountText.Color) = (Localization.Format("draft_box_item_left", RemainingQuantity), isLeft ? Color.White : _spentColor);
        (_oddsText.Text, _oddsText.Color) = (GetOddsText(RemainingQuantity, pullsLeft), isLeft ? _oddsColor : _spentColor);
        (_topRewardBanner.GameObject.Active, _topRewardHighlight.Active) = (_isTopReward, _isTopReward && isLeft);
        _topRewardBanner.SetEarnedColors(!isLeft);
        _card.SetEarnedColors(!isLeft, _isTopReward);
        ShowFreeDraw(_card);
        return true;
    }

    public void TriggerRefreshMfx() => _refreshMfx.Play("Flip");

    private void ShowFreeDraw(CardUiBase card)
    {
        if (_bringsFreeDraw)
        {
            card.NewBannerRoot?.GameObject.Active = true;
            card.FreeDraftBoxBanner?.Show();
        }
        else
        {
            card.FreeDraftBoxBanner?.Hide();
        }
    }
}
