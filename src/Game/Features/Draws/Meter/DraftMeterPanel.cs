/*
 * Shows the current draft meter in one of two states: a bar that fills past its milestones, or a
 * chest that can be claimed. Setup clears the panel, takes the meter and its state from
 * DraftsModel, and chooses between ShowProgress and ShowGifts. A gain in points isn't shown at
 * once: ShowProgress leaves a growth behind, which OnFrame plays out through SetLevel, and
 * SetLevel checks off the milestones still in the list of those ahead. A claim goes through
 * OnClaim and its popup, while OnTimeOver sets the panel up anew and claims directly a meter that
 * should burn.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The draft meter: its bar and milestones while it fills, and the way to its chest once it can be claimed.</summary>
public sealed partial class DraftMeterPanel : Component
{
    private const string EffectIn = "IN";
    private const string EffectOut = "OUT";

    /// <summary>The milestones that the bar has yet to pass, with their places on it from 0 to 1.</summary>
    private readonly List<(DraftMeterIndicator Indicator, float Place)> _ahead = [];

    [Authored] private Label _titleText;
    [Authored] private Label _progressText;
    [Authored] private GameObject _progressGroup;
    [Authored] private Slider _progressSlider;
    [Authored] private GameObject _claimButton;

    /// <summary>What waits in the chest.</summary>
    [Authored] private RectTransform _gifts;
    [Authored] private RewardIconUI _giftTemplate;
    [Authored] private ChestMfx _chestMfx;
    [Authored] private TimerComponent _timer;

    /// <summary>As wide as the bar is long.</summary>
    [Authored] private RectTransform _indicatorAnchor;
    [Authored] private DraftMeterIndicator _indicatorTemplate;
    [Authored, AnimationNeeds(Parameters = [EffectIn, EffectOut])] private Animator _progressEffect;

    /// <summary>Seconds in which the bar shows a gain.</summary>
    [Authored] private float _fillSeconds = 0.6f;

    /// <summary>Seconds that it waits first, while its banner slides in.</summary>
    [Authored] private float _fillDelay = 0.5f;

    /// <summary>
    /// Null before Setup, and after it if there is no current meter.
    /// </summary>
    private DraftMeterData? _meterData;
    /// <summary>
    /// The state at the last Setup. IsUpToDate holds it against the model's.
    /// </summary>
    private DraftMeterStateData _meterState = new();
    private bool _isTopBanner;
    /// <summary>
    /// From and To are places on the bar from 0 to 1, and Time is the seconds since the growth
    /// began. Null while the bar stands still.
    /// </summary>
    private (float From, float To, float Time)? _growth;

    private static DraftsModel Model => ApplicationFacade.GetModel<DraftsModel>();

    /// <summary>Whether it shows the meter as the game knows it now.</summary>
    public bool IsUpToDate => _meterState == Model.MeterState;

    /// <summary>
    /// Passes the present points as the previous ones, so the bar stands at its level without
    /// growing.
    /// </summary>
    public void Setup(bool asTopBanner) => Setup(Model.MeterState.DraftMeterPoints, asTopBanner);

    public void Setup(int previousPoints, bool asTopBanner)
    {
        // Comes before the check for a meter, so that without one the panel is left empty rather
        // than showing the last.
        Clear();
        _meterData = Model.CurrentMeter;
        _meterState = Model.MeterState;
        _isTopBanner = asTopBanner;
        if (_meterData is not { } meter)
        {
            return;
        }

        var left = _meterState.ExtraRewardEndTimestamp - ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        // At least 1, because the places on the bar are divided by it.
        var top = Math.Max(meter.GetTopPoints(), 1);
        // A full meter can be claimed, and so can one whose time is up, even if it isn't full. One
        // that should burn keeps showing its progress instead.
        var isClaimable = (_meterState.DraftMeterPoints >= top || left < 1) && !Model.ShouldBurnDraftMeter();
        _titleText.Text = Localization.Get(meter.NameId!);
        (_claimButton.Active, _gifts.GameObject.Active, _progressGroup.Active) = (isClaimable, isClaimable, !isClaimable);
        if (isClaimable)
        {
            ShowGifts(meter);
        }
        else
        {
            ShowProgress(meter, previousPoints, top);
        }

        ShowChest(meter, isClaimable);
        _timer.SetTime(
            left * TimeModel.MsToSeconds, OnTimeOver, isClaimable ? Localization.Get("popup_draft_meter_claim_expire") + " {0}" : Localization.Get("draft_meter_opens"));
    }

    public void Clear()
    {
        // The growth and the list go together with the indicators, so that OnFrame doesn't go on
        // to animate destroyed ones.
        _growth = null;
        _ahead.Clear();
        _indicatorAnchor.DestroyChildren();
        _gifts.DestroyChildren();
        _chestMfx.ClearChest();
        _timer.Clear();
    }

    public void OnClaim()
    {
        // A banner may have outlived the meter that it shows, and it hangs over the popup that it has opened.
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        if (Model.IsDraftMeterClaimable() && !navigation.Model.PopupStack.Any(static open => open.CurrentHandler is DraftMeterUpsellHandler))
        {
            navigation.ShowPopup<DraftMeterUpsellHandler>(out var popup);
            // Read now and not in the answer below, since another Setup may change the meter while
            // the popup is open.
            var productId = _meterData!.ExtraRewardProductId ?? "";
            popup.DraftMeterData = _meterData;
            popup.DraftMeterState = Model.MeterState;
            popup.ChestId = Model.ChestId;
            // The answer leads to just one of the two events: the upsell for this product or the
            // plain claim.
            popup.Question.Then(() =>
            {
                if (popup.WantsMore)
                {
                    ApplicationFacade.GetEventBus<ShopEventBus>().UpsellDraftMeter.Invoke(productId);
                }
                else
                {
                    ApplicationFacade.GetEventBus<DraftsEventBus>().ClaimDraftMeter.Invoke();
                }
            });
        }
    }

    protected override void OnFrame()
    {
        if (_growth is not var (from, to, time))
        {
            return;
        }

        time += FrameTime.DeltaTime;
        // Stays 0 during the delay. With a delay of 0.5 and a fill of 0.6 seconds, a time of 0.8
        // gives 0.5, and the growth ends at 1.1.
        var share = Math.Clamp((time - _fillDelay) / _fillSeconds, 0, 1);
        // The last step sets the goal itself, so rounding can't leave a milestone there unchecked.
        SetLevel(share < 1 ? float.Lerp(from, to, Easing.Apply(Ease.Smooth, share)) : to);
        _growth = share < 1 ? (from, to, time) : null;
        if (_growth == null)
        {
            _progressEffect.SetTrigger(EffectOut);
        }
    }

    private void ShowProgress(DraftMeterData meter, int previousPoints, int top)
    {
        // Points are capped at the top, and the earlier points at the present ones, so the bar
        // never runs backwards. With 30 points before, 120 now and a top of 100, it grows from 0.3
        // to 1.
        var points = Math.Min(_meterState.DraftMeterPoints, top);
        var before = Math.Min(previousPoints, points);
        _progressText.Text = Numbers.OutOf(points, top);
        // The indicators have to exist before SetLevel runs. Those passed earlier get their
        // checkmark at once, and only the others are left for the growth to reach.
        foreach (var milestone in meter.Milestones ?? [])
        {
            AddIndicator(milestone, before, top);
        }

        SetLevel((float)before / top);
        if (before < points)
        {
            _growth = ((float)before / top, (float)points / top, 0);
            _progressEffect.SetTrigger(EffectIn);
        }
    }

    private void ShowGifts(DraftMeterData meter)
    {
        var rewards = RewardsDatabase.Get();
        var earned = meter.GetEarnedRewards(_meterState.DraftMeterPoints).Select(name => rewards.GetEntityByName(name)?.Guid).OfType<string>();
        // Dragons and trusts in the total are left out here.
        foreach (var (resource, amount) in rewards.SplitFlattenReward(earned).Resources)
        {
            _giftTemplate.Instantiate(_gifts).SetupResource(resource, amount, showAmount: true);
        }
    }

    /// <summary>Only a resource has a sign small enough for it.</summary>
    private void AddIndicator(DraftMeterMilestone milestone, int previousPoints, int top)
    {
        var rewards = RewardsDatabase.Get();
        // Only the first reward of a milestone is looked at. If it isn't a resource with an icon,
        // the milestone gets no indicator, but the bar keeps its scale.
        var (reward, amount) = rewards.FlattenRewards(rewards.GetEntityByName(milestone.RewardId)?.Guid).FirstOrDefault();
        if (RewardsDatabase.GetResourceReward(reward) is not { } resource || AssetDatabase.ResourceIcons.GetIcon(resource.ResourceType)?.Icon is not { } icon)
        {
            return;
        }

        // A milestone at 50 of 200 points has the place 0.25, which is x = 100 on an anchor 400
        // wide.
        var (indicator, place) = (_indicatorTemplate.Instantiate(_indicatorAnchor), (float)milestone.PointRequired / top);
        indicator.Transform.AnchoredPosition = new Vector2(_indicatorAnchor.Size.X * place, 0);
        (indicator.Image.Art, indicator.AmountText.Text) = (icon, StringUtil.FormatLong((long)amount, ignoreThousandSymbol: true));
        indicator.SetTopPrice(milestone.PointRequired == top);
        if (previousPoints >= milestone.PointRequired)
        {
            indicator.ShowCheckmark();
        }
        else
        {
            _ahead.Add((indicator, place));
        }
    }

    private void SetLevel(float level)
    {
        _progressSlider.Value = level;
        _progressEffect.Transform.AnchoredPosition = new Vector2(_indicatorAnchor.Size.X * level, 0);
        // Runs backwards because RemoveAt moves the later entries down.
        for (var i = _ahead.Count - 1; i >= 0; i--)
        {
            if (_ahead[i].Place <= level)
            {
                _ahead[i].Indicator.ShowCheckmarkWithAnimation();
                _ahead.RemoveAt(i);
            }
        }
    }

    private void ShowChest(DraftMeterData meter, bool isClaimable)
    {
        // The chest can be pressed only if ShowChest returns true and the panel isn't a top
        // banner.
        _chestMfx.SetButtonActive(_chestMfx.ShowChest(Model.ChestId) && !_isTopBanner);
        _chestMfx.SetButtonCallback(() =>
            ApplicationFacade.GetEventBus<TooltipEventBus>().ShowDraftMeterTooltip.Invoke(meter.NameId!, meter.GetEarnedRewards(_meterState.DraftMeterPoints)));
        if (isClaimable)
        {
            _chestMfx.PlayAnimation("Claimable");
        }
    }

    private void OnTimeOver()
    {
        // Set up first, because the meter may have become claimable by running out.
        Setup(_isTopBanner);
        if (Model.ShouldBurnDraftMeter())
        {
            ApplicationFacade.GetEventBus<DraftsEventBus>().ClaimDraftMeter.Invoke();
        }
    }
}
