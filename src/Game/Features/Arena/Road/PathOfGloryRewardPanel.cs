/*
 * Draws one step of the trophy road. Initialize comes first and ties the panel to a step, to the
 * trophies of the step below and to whether it is the top; as panels are recycled, it can be
 * called again for another step. SetUi may follow as often as the trophies change, and derives the
 * milestone, both bars, the league's rays and the reward from the present trophies and the
 * season's best. Pressing the collect button only raises ClaimReward; the reward is redrawn when
 * OnRewardClaimed comes back.
 */
using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>One step of the trophy road: the way up to its milestone, its league on the left isle and its reward on the right.</summary>
public sealed partial class PathOfGloryRewardPanel : Component
{
    private readonly BusConnections _connections = new();

    [Authored] private Label _trophyCountText;
    [Authored] private Picture _milestone;
    [Authored] private Sprite _milestoneLocked;
    [Authored] private Sprite _milestoneReached;
    [Authored] private Sprite _milestoneBest;
    [Authored] private GameObject _checkMark;
    [Authored] private GameObject _lockedMark;

    /// <summary>The pillar; the lowest step has none.</summary>
    [Authored] private GameObject _progressBackground;
    [Authored] private RectTransform _progressComponent;
    [Authored] private RectTransform _highScoreProgressComponent;
    [Authored] private GameObject _trophyIndicator;
    [Authored] private Label _trophyIndicatorText;
    [Authored] private GameObject _highScoreIndicator;
    [Authored] private Label _highScoreIndicatorText;

    /// <summary>Of a step that is reached, and the most of one that isn't: the milestone's number covers the rest.</summary>
    [Authored] private float _fillFullHeight;
    [Authored] private float _fillNotFullHeight;

    /// <summary>Keeps the marker clear of the reward below.</summary>
    [Authored] private float _fillLeastHeight;

    /// <summary>How far a marker that stands at the milestone itself moves aside for it.</summary>
    [Authored] private float _milestoneWidth;

    [Authored] private GameObject _league;
    [Authored] private ArenaOpponentLeagueInfo _leagueInfo;
    [Authored] private Label _leagueName;
    [Authored] private GameObject _leagueRays;

    [Authored] private GameObject _rewardSection;
    [Authored] private GameObject _rewardRays;
    [Authored] private Picture _rewardIcon;
    [Authored] private Label _rewardAmount;
    [Authored] private InspectableResource _inspectableResource;
    [Authored] private ChestMfx _chest;
    [Authored] private GameObject _collectButton;
    [Authored] private Label _amountCollected;

    /// <summary>All that is drawn misty until the step has been reached.</summary>
    [Authored] private List<GameObject> _scenery = [];
    [Authored] private Material _lockedMaterial;

    [Authored, AnimationNeeds(States = ["tier_unlock_anim", "league_unlock_anim", "collect"])]
    private AnimationPlayer _animation;

    [Authored] private AudioBundledRef _unlockSfx;

    /// <summary>
    /// Null for the lowest step. Comparisons with null are false, which is what keeps the bars of
    /// that step hidden.
    /// </summary>
    private int? _lowerStep;
    private bool _isHighest;
    /// <summary>
    /// What the reward section was last drawn for; null makes the next SetUi draw it in any case.
    /// </summary>
    private (bool IsReached, bool IsClaimed)? _shownReward;

    public ArenaStandingData Step { get; private set; } = new();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private bool IsLeague => Step.Standing != ArenaStanding.None;

    private RewardTypeData? Chest => ArenaUtil.GetChest(Step);

    /// <param name="lowerStep">The trophies of the step below; none for the lowest.</param>
    public void Initialize(ArenaStandingData data, int? lowerStep, bool isHighest)
    {
        Step = data;
        _lowerStep = lowerStep;
        _isHighest = isHighest;
        // Without this, a recycled panel whose new step is reached and claimed just like its old
        // one would keep the old step's reward.
        _shownReward = null;
        (_progressBackground.Active, _rewardSection.Active) = (lowerStep != null, !string.IsNullOrEmpty(data.RewardGuid));
        _trophyCountText.Text = ArenaUtil.Number(data.TrophyCount);
        SetLeague();
        _animation.Play();
    }

    public void SetUi(int trophies, int highScore)
    {
        // The best of the season counts as well. With 90 trophies now and a best of 120, a step at
        // 100 has its check mark, but the milestone's art for the best instead of that for a step
        // held now.
        var isReached = IsReached(Math.Max(trophies, highScore));
        _milestone.Art = IsReached(trophies) ? _milestoneReached : isReached ? _milestoneBest : _milestoneLocked;
        (_checkMark.Active, _lockedMark.Active) = (isReached, !isReached);
        SetProgressBar(trophies);
        SetHistoryProgressBar(trophies, highScore);
        _leagueRays.Active = ArenaDatabase.Get().GetArenaStandingDataForSeason(trophies, highScore) == Step;
        SetRewardSection(isReached);
    }

    /// <summary>
    /// Ends only when the animation has stopped, so a routine that yields this waits for the whole
    /// of it.
    /// </summary>
    public IEnumerator PlayUnlock()
    {
        AudioPlayer.PlayOnce(_unlockSfx.LoadSync());
        _animation.Play(IsLeague ? "league_unlock_anim" : "tier_unlock_anim");
        while (_animation.IsPlaying)
        {
            yield return null;
        }
    }

    public void OnRewardClaimClick() => ApplicationFacade.GetEventBus<ArenaEventBus>().ClaimReward.Invoke(Step.TrophyCount);

    public void ExplainBest() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get("arena_road_best_hint"));

    /// <summary>
    /// Connected only while the panel is enabled, so one that is switched off doesn't react to
    /// claims.
    /// </summary>
    protected override void OnEnabled() => _connections.Connect(ApplicationFacade.GetEventBus<ArenaEventBus>().OnRewardClaimed, OnRewardClaimed);

    protected override void OnDisabled() => _connections.Dispose();

    private bool IsReached(int trophies) => trophies >= Step.TrophyCount;

    private void SetLeague()
    {
        _league.Active = IsLeague;
        _leagueName.Text = ArenaModel.GetStandingLoc(Step.Standing);
        _leagueInfo.Setup(Step.Standing);
    }

    private void SetProgressBar(int trophies) => FillProgressBar(trophies, _progressComponent, _trophyIndicator, _milestoneWidth, _trophyIndicatorText, "arena_road_now");

    /// <summary>How far the player has been in this season, where that is further than he stands.</summary>
    private void SetHistoryProgressBar(int trophies, int highScore)
    {
        // With no better score than the present one, -1 lies below the steps and keeps this bar
        // hidden. The negative width moves the marker to the side opposite to that of the present
        // trophies.
        FillProgressBar(highScore > trophies ? highScore : -1, _highScoreProgressComponent, _highScoreIndicator, -_milestoneWidth, _highScoreIndicatorText, "arena_road_best");
    }

    /// <summary>
    /// The marker stands at the end of a bar that ends on this step, or at the top of the road. No way leads up to the lowest milestone, so whoever has no
    /// trophies stands right above it.
    /// </summary>
    private void FillProgressBar(int trophies, RectTransform bar, GameObject indicator, float aside, Label text, string words)
    {
        bar.SizeDelta = new Vector2(bar.SizeDelta.X, GetFillValue(trophies));
        // With steps at 100, 200 and 300 and 150 trophies, the bars of 100 (if a step lies below
        // it) and 200 are shown, and that of 300 isn't. Standing exactly on the step below isn't
        // enough, except at zero, as explained above.
        bar.GameObject.Active = trophies > _lowerStep || (trophies == 0 && _lowerStep == 0);
        // In the same example the step at 100 is already passed and has no marker, so the one at
        // 200 carries it. Beyond the highest step there is no further panel, so the top keeps its
        // marker.
        indicator.Active = trophies <= Step.TrophyCount || _isHighest;
        // Only the X changes. A marker on a step that isn't reached yet stays in the middle of the
        // bar.
        indicator.Transform.LocalPosition = indicator.Transform.LocalPosition with { X = IsReached(trophies) ? aside : 0 };
        text.Text = Localization.Format(words, trophies);
    }

    private float GetFillValue(int trophies)
    {
        // Halfway between the steps, such as 150 between 100 and 200, the bar ends halfway between
        // the least height and that for a step not full. The lowest step takes its own count as
        // the lower end, and the divisor of at least 1 keeps that from dividing by zero.
        var lower = _lowerStep ?? Step.TrophyCount;
        return IsReached(trophies) ? _fillFullHeight
            : float.Lerp(_fillLeastHeight, _fillNotFullHeight, (float)(trophies - lower) / Math.Max(Step.TrophyCount - lower, 1));
    }

    private bool IsClaimed() => Player.IsPathOfGloryRewardClaimed(Step.TrophyCount);

    private void SetRewardSection(bool isReached)
    {
        var isClaimed = isReached && IsClaimed();
        // SetUi runs in every frame while the road is climbing, so the icons are loaded and the
        // scenery's pictures searched only when the state has changed.
        if (_shownReward == (isReached, isClaimed))
        {
            return;
        }

        _shownReward = (isReached, isClaimed);
        _collectButton.Active = _rewardRays.Active = isReached && !isClaimed;
        ShowReward(isClaimed);
        // Hidden pictures are included, so that they have the right material if they are switched
        // on later.
        foreach (var picture in _scenery.SelectMany(static part => part.GetComponentsInChildren<Picture>(includeInactive: true)))
        {
            picture.Material = isReached ? null : _lockedMaterial;
        }
    }

    private void ShowReward(bool isClaimed)
    {
        // A chest that has been claimed is treated as no chest, which leads to the check mark
        // below.
        var chest = isClaimed ? null : Chest;
        (_chest.GameObject.Active, _rewardIcon.GameObject.Active, _rewardAmount.Text) = (chest != null, chest == null, "");
        if (chest != null)
        {
            _chest.ShowChest(chest.AdditionalData);
            _chest.SetButtonCallback(() => MiscCardUI.OnShowChestTooltip(chest.AdditionalData!, Step.RewardGuid!));
            return;
        }

        var contents = RewardsDatabase.Get().FlattenRewards(Step.RewardGuid);
        // Only a reward that is a single resource, and still unclaimed, gets its own icon, amount
        // and inspection. Mixed contents, or one item that is no resource, show the general chest
        // picture.
        var resource = contents.Count == 1 && !isClaimed ? contents.Keys.First().GetComponent<ResourceRewardData>()?.ResourceType : null;
        (_inspectableResource.ResourceType, _rewardIcon.CatchesPointer) = (resource ?? ResourceType.Invalid, resource != null);
        _rewardIcon.Art = resource is { } type ? AssetDatabase.ResourceIcons.GetIcon(type)?.Icon.LoadSync() : ArenaUtil.GetIcon(isClaimed ? "Road_Checkmark" : "BoD_Chest_2");
        if (resource != null)
        {
            _rewardAmount.Text = Numbers.Write($"{(int)contents.Values.First()}");
        }
    }

    private void OnRewardClaimed(int trophyCount, RewardPayload rewards, IReadOnlyList<ResourceData> updatedResources)
    {
        // Each enabled panel hears of each claim; the trophy count tells whose it is.
        if (trophyCount != Step.TrophyCount)
        {
            return;
        }

        // A claim implies that the step is reached. Whether it is claimed is asked of the player's
        // model again, so the claim has to be recorded there before the event for the button to
        // disappear.
        SetRewardSection(isReached: true);
        if (ArenaUtil.IsShownOnRoad(Step, rewards))
        {
            // Single throws unless exactly one resource was given, so this relies on IsShownOnRoad
            // to let only such rewards through.
            _amountCollected.Text = Numbers.Write($"+{rewards.RawResourcesGiven.Values.Single()}");
            _animation.Play("collect");
        }
    }
}
