using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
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

    [Authored] private GameObject _league;
    [Authored] private ArenaOpponentLeagueInfo _leagueInfo;
    [Authored] private Label _leagueName;
    [Authored] private GameObject _leagueRays;

    [Authored] private GameObject _rewardSection;
    [Authored] private GameObject _rewardRays;
    [Authored] private Picture _rewardIcon;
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

    private int? _lowerStep;
    private bool _isHighest;
    private (bool IsReached, bool IsClaimed)? _shownReward;

    public ArenaStandingData Step { get; private set; } = new();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private bool IsLeague => Step.Standing != ArenaStanding.None;

    private RewardTypeData? Chest => RewardsDatabase.GetRewardTypeData(RewardsDatabase.Get().GetEntity(Step.RewardGuid)) is { IsChest: true } chest ? chest : null;

    /// <param name="lowerStep">The trophies of the step below; none for the lowest.</param>
    public void Initialize(ArenaStandingData data, int? lowerStep, bool isHighest)
    {
        (Step, _lowerStep, _isHighest, _shownReward) = (data, lowerStep, isHighest, null);
        _trophyCountText.Text = ArenaUtil.Number(data.TrophyCount);
        (_progressBackground.Active, _league.Active, _rewardSection.Active) = (lowerStep != null, IsLeague, !string.IsNullOrEmpty(data.RewardGuid));
        _leagueName.Text = ArenaModel.GetStandingLoc(data.Standing);
        _leagueInfo.Setup(data.Standing);
        _animation.Play();
    }

    public void SetUi(int trophies, int highScore)
    {
        var (isHeld, isReached) = (trophies >= Step.TrophyCount, Math.Max(trophies, highScore) >= Step.TrophyCount);
        _milestone.Art = isHeld ? _milestoneReached : isReached ? _milestoneBest : _milestoneLocked;
        (_checkMark.Active, _lockedMark.Active) = (isReached, !isReached);
        ShowBar(trophies, _progressComponent, _trophyIndicator, _trophyIndicatorText);
        ShowBar(highScore > trophies ? highScore : -1, _highScoreProgressComponent, _highScoreIndicator, _highScoreIndicatorText);
        _leagueRays.Active = ArenaDatabase.Get().GetArenaStandingDataForSeason(trophies, highScore) == Step;
        SetRewardSection(isReached);
    }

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

    protected override void OnEnabled() => _connections.Connect(ApplicationFacade.GetEventBus<ArenaEventBus>().OnRewardClaimed, OnRewardClaimed);

    protected override void OnDisabled() => _connections.Dispose();

    /// <summary>The marker stands at the end of a bar that ends on this step, or above the top of the road.</summary>
    private void ShowBar(int trophies, RectTransform bar, GameObject indicator, Label text)
    {
        var (lower, isPast) = (_lowerStep ?? Step.TrophyCount, trophies >= Step.TrophyCount);
        var height = isPast ? _fillFullHeight : float.Lerp(_fillLeastHeight, _fillNotFullHeight, (float)(trophies - lower) / Math.Max(Step.TrophyCount - lower, 1));
        bar.SizeDelta = new Vector2(bar.SizeDelta.X, height);
        bar.GameObject.Active = _lowerStep != null && trophies >= lower;
        indicator.Active = !isPast || _isHighest;
        text.Text = ArenaUtil.Number(trophies);
    }

    private void SetRewardSection(bool isReached)
    {
        var isClaimed = isReached && Player.IsPathOfGloryRewardClaimed(Step.TrophyCount);
        if (_shownReward == (isReached, isClaimed))
        {
            return;
        }

        _shownReward = (isReached, isClaimed);
        _collectButton.Active = _rewardRays.Active = isReached && !isClaimed;
        ShowReward(isClaimed);
        foreach (var picture in _scenery.SelectMany(static part => part.GetComponentsInChildren<Picture>(includeInactive: true)))
        {
            picture.Material = isReached ? null : _lockedMaterial;
        }
    }

    private void ShowReward(bool isClaimed)
    {
        var chest = isClaimed ? null : Chest;
        (_chest.GameObject.Active, _rewardIcon.GameObject.Active) = (chest != null, chest == null);
        if (chest != null)
        {
            _chest.ShowChest(chest.AdditionalData);
            _chest.SetButtonCallback(() => MiscCardUI.OnShowChestTooltip(chest.AdditionalData!, Step.RewardGuid!));
            return;
        }

        var contents = RewardsDatabase.Get().FlattenRewards(Step.RewardGuid).Keys;
        var resource = contents.Count == 1 && !isClaimed ? contents.First().GetComponent<ResourceRewardData>()?.ResourceType : null;
        (_inspectableResource.ResourceType, _rewardIcon.CatchesPointer) = (resource ?? ResourceType.Invalid, resource != null);
        _rewardIcon.Art = resource is { } type ? AssetDatabase.ResourceIcons.GetIcon(type)?.Icon.LoadSync() : ArenaUtil.GetIcon(isClaimed ? "Road_Checkmark" : "BoD_Chest_2");
    }

    private void OnRewardClaimed(int trophyCount, RewardPayload rewards, IReadOnlyList<ResourceData> updatedResources)
    {
        if (trophyCount != Step.TrophyCount)
        {
            return;
        }

        SetRewardSection(isReached: true);
        if (Chest == null && rewards.IsSingleResource)
        {
            _amountCollected.Text = $"+{rewards.RawResourcesGiven.Values.Single()}";
            _animation.Play("collect");
        }
        else
        {
            var newDragonIds = Player.UpdateDragons(rewards.PlayerDragonsGiven, updateCache: true);
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(new(rewards, newDragonIds, Player.CaptureTrust()), RewardSequenceStep.PlayAllSteps);
        }

        ApplicationFacade.GetEventBus<NotificationEventBus>().RefreshNotificationBadges.Invoke();
    }
}
