/*
 * Draws one mission's note and passes its buttons' taps on. Setup works out whether the mission is
 * claimed, completed, open or unreadable, then sets the giver, titles, rewards and the nested
 * ActiveMissionContent to match. That part shows the task and animates its bar: SetProgressionBar
 * either rests it or starts Progress, which fills the bar and then calls SetProgressionBar again
 * with the latest mission. RewardContent shows an amount or a tick. The claim and reroll callbacks
 * get the slot index, and the go-to action comes from MissionDestinations.
 */
using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The note of one mission: who asks, for what, how far it is and what it gives.</summary>
public sealed partial class MissionDetail : Component
{
    private const string NewAnimName = "New";

    [Authored] private MissionGiver _giver;
    [Authored] private GameObject _donePaper;
    [Authored] private Label _titleText;

    /// <summary>Stands in the middle, without a task below it.</summary>
    [Authored] private Label _loneTitleText;

    /// <summary>Tells whoever has done this one when there will be more.</summary>
    [Authored] private GameObject _nextTask;
    [Authored] private float _titleHeightOverNext = 44;
    [Authored] private ActiveMissionContent _activeMissionContent;
    [Authored] private RewardContent _reward0;
    [Authored] private RewardContent _reward1;

    /// <summary>Without a button below them the rewards come down from this height to the middle.</summary>
    [Authored] private float _rewardsHeight;
    [Authored] private GameObject _rerollButton;
    [Authored] private AudioEvent _claimSfx;
    [Authored] private AudioEvent _claimAndChestUnlockSfx;
    [Authored] private AudioEvent _rerollSfx;

    [Authored, AnimationNeeds(States = [NewAnimName])]
    private AnimationPlayer _animation;

    private int _slotIndex;
    private Action<int>? _claimAction;
    private Action<int>? _rerollAction;
    private Action? _goToAction;
    private GameMissionDataBase? _missionData;

    /// <summary>Where the key sets off from, in the world.</summary>
    public Vector3 KeyPosition => _reward0.Transform.Position;

    /// <param name="missionData">None for one that can't be read: it can only be swapped.</param>
    /// <param name="oldProgressionValue">The bar fills up from here.</param>
    public void Setup(
        int slotIndex, bool rerollEnabled, Character character, GameMissionDataBase? missionData, Action<int> claimAction, Action<int> rerollAction, int oldProgressionValue)
    {
        // Compared before _missionData is overwritten: fresh means that this note held a claimed
        // mission and now gets an unclaimed one. The first Setup has nothing to compare with and
        // so plays no effect.
        var isFresh = _missionData is { Claimed: true } && missionData is { Claimed: false };
        _slotIndex = slotIndex;
        _missionData = missionData;
        _claimAction = claimAction;
        _rerollAction = rerollAction;
        // The two exclude each other, and both are false for a mission that can't be read.
        var (isClaimed, isCompleted) = (missionData is { Claimed: true }, missionData is { Claimed: false, Completed: true });
        // Only an unfinished mission needs a way to go; null here also hides the go button, and
        // lets the rewards move to the middle unless the mission is waiting to be claimed.
        _goToAction = missionData is { Claimed: false, Completed: false } ? MissionDestinations.GetGoToFeatureCallback(missionData) : null;

        _giver.Show(character, isPleased: isClaimed || isCompleted);
        _titleText.Text = _loneTitleText.Text = missionData?.GetLocalizedTitle() ?? Social.Localization.Get("mission_unknown_title");
        (_donePaper.Active, _rerollButton.Active) = (isCompleted, rerollEnabled && !isClaimed && !isCompleted);
        if (missionData is { Claimed: false })
        {
            _activeMissionContent.Show(missionData, oldProgressionValue, hasDestination: _goToAction != null);
        }
        else
        {
            _activeMissionContent.Hide();
        }

        (_loneTitleText.GameObject.Active, _nextTask.Active) = (missionData is not { Claimed: false }, isClaimed);
        _loneTitleText.Transform.AnchoredPosition = _loneTitleText.Transform.AnchoredPosition with { Y = isClaimed ? _titleHeightOverNext : 0 };
        // ShowReward reads _missionData, so the field has to be set by now. With fewer than two
        // rewards ElementAtOrDefault gives null.
        ShowReward(_reward0, missionData?.Rewards.ElementAtOrDefault(0));
        ShowReward(_reward1, missionData?.Rewards.ElementAtOrDefault(1));
        var rewards = _reward0.Transform.Parent!;
        rewards.AnchoredPosition = rewards.AnchoredPosition with { Y = isCompleted || _goToAction != null ? _rewardsHeight : 0 };
        if (isFresh)
        {
            PlayNewMissionEffect();
        }
    }

    public void OnClaim()
    {
        var missions = ApplicationFacade.GetModel<MissionsModel>();
        // With a full chest no sound is played, but the action still runs, so its receiver has to
        // deal with that case.
        if (!missions.IsChestFull)
        {
            // Asked before the claim, while Keys is still without this mission's key: with 5
            // required and 4 held, this one fills the chest.
            AudioPlayer.PlayOnce(missions.Keys + 1 == missions.RequiredKeys ? _claimAndChestUnlockSfx : _claimSfx);
        }

        _claimAction?.Invoke(_slotIndex);
    }

    public void OnReroll()
    {
        _rerollAction?.Invoke(_slotIndex);
        AudioPlayer.PlayOnce(_rerollSfx);
    }

    public void OnGoTo()
    {
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().HudClick.Invoke($"{_missionData?.Type}");
        _goToAction?.Invoke();
    }

    public void PlayNewMissionEffect() => _animation.Play(NewAnimName);

    /// <summary>Only resources can be shown.</summary>
    private void ShowReward(RewardContent content, string? rewardGuid)
    {
        var reward = RewardsDatabase.Get().GetEntity(rewardGuid);
        if (_missionData is { Claimed: true })
        {
            content.ShowClaimed();
        }
        else if (reward?.GetComponent<ResourceRewardData>() is { } resource && reward.GetComponent<RewardTypeData>()?.Amount is { } amount)
        {
            // A curve is read at the player's level minus 1, so level 1 asks for 0. Without a
            // curve MinAmount is the amount shown.
            content.Show(resource.ResourceType, amount.AmountType == AmountType.Curve
                ? CurvesDatabase.Get().GetIntCurve(amount.AmountCurveGuid).Nearest(ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel() - 1)
                : amount.MinAmount);
        }
        else
        {
            // Also reached for a null reward, one that is no resource, or one without an amount.
            content.Hide();
        }
    }

    /// <summary>A part of the note that isn't always there.</summary>
    public abstract class MissionContentBase : Component
    {
        public void Hide() => GameObject.Active = false;

        protected void Show() => GameObject.Active = true;
    }

    /// <summary>The task while it lasts: its words, its progress, and the button to get on with it or to claim it.</summary>
    public sealed partial class ActiveMissionContent : MissionContentBase
    {
        private const string IdleAnimName = "Default";
        private const string UpAnimName = "Up";
        private const string ClaimAnimName = "Claim";
        private const string ClaimIdleAnimName = "ClaimIdle";

        private static readonly WaitForSeconds BeforeFilling = new(0.3f);

        [Authored] private Label _descriptionText;
        [Authored] private MissionGauge _gauge;
        [Authored] private Sprite _openBar;
        [Authored] private Sprite _completedBar;

        /// <summary>Grey while the chest has no room for the key, which a tap explains.</summary>
        [Authored] private Button _claimButton;
        [Authored] private GameObject _goButton;

        [Authored, AnimationNeeds(States = [IdleAnimName, UpAnimName, ClaimAnimName, ClaimIdleAnimName])]
        private AnimationPlayer _animation;

        private GameMissionDataBase? _mission;
        private Routine? _progression;

        public void Show(GameMissionDataBase mission, int oldProgressionValue, bool hasDestination)
        {
            // The part has to be active first, as SetProgressionBar animates only when it is
            // active in the hierarchy.
            Show();
            _mission = mission;
            _descriptionText.Text = mission.GetLocalizedDescription();
            (_claimButton.GameObject.Active, _goButton.Active) = (mission.Completed, hasDestination);
            // Set before SetProgressionBar, which looks at it to choose between the claim and the
            // idle animation.
            _claimButton.Interactable = !ApplicationFacade.GetModel<MissionsModel>().IsChestFull;
            SetProgressionBar(oldProgressionValue);
        }

        /// <summary>
        /// Otherwise a fill cut short by hiding would make SetProgressionBar return early from then
        /// on.
        /// </summary>
        protected override void OnDisabled() => _progression = null;

        private void SetProgressionBar(int oldCount)
        {
            // A running fill isn't disturbed by a new Show; Progress looks at the current mission
            // when it is done.
            if (_progression != null || _mission is not { } mission)
            {
                return;
            }

            var isMoving = oldCount < mission.CurrentCount && GameObject.ActiveInHierarchy;
            _gauge.Art = mission.Completed ? _completedBar : _openBar;
            // Both counts are capped at the amount: going from 2 to 7 of 5, the bar starts at 2
            // and later fills to 5. If nothing moves, the current count is shown straight away.
            _gauge.Show(Math.Min(isMoving ? oldCount : mission.CurrentCount, mission.Amount), mission.Amount);
            if (isMoving)
            {
                _progression = StartRoutine(Progress(mission));
            }
            else if (!_animation.IsPlayingClip(NewAnimName))
            {
                _animation.Play(mission.Completed && _claimButton.Interactable ? ClaimIdleAnimName : IdleAnimName);
            }
        }

        private IEnumerator Progress(GameMissionDataBase mission)
        {
            yield return BeforeFilling;
            _animation.Play(UpAnimName);
            yield return _gauge.FillTo(Math.Min(mission.CurrentCount, mission.Amount), mission.Amount);
            if (mission.Completed)
            {
                _animation.Play(ClaimAnimName);
            }

            // Lets the last animation end before the bar goes to rest, which may start another.
            while (_animation.IsPlaying)
            {
                yield return null;
            }

            // The mission may have changed meanwhile.
            _progression = null;
            // Passing the current count as the old one means that nothing moves, so this call
            // settles the bar and can't start another fill.
            SetProgressionBar(_mission!.CurrentCount);
        }
    }

    /// <summary>One of the two things that a mission gives, or the tick that it has been given.</summary>
    public sealed partial class RewardContent : MissionContentBase
    {
        [Authored] private Picture _iconImage;
        [Authored] private Label _countText;
        [Authored] private InspectableResource _inspectableResource;
        [Authored] private GameObject _checkmark;

        public void Show(ResourceType resource, int count)
        {
            // Undoes an earlier ShowClaimed, since the same content is reused from one Setup to
            // the next.
            SetClaimed(false);
            _iconImage.Art = AssetDatabase.ResourceIcons.GetIcon(resource)?.Icon;
            (_countText.Text, _inspectableResource.ResourceType) = (Numbers.Write(count), resource);
        }

        public void ShowClaimed()
        {
            SetClaimed(true);
            // No resource is shown beside the tick, so there is nothing to inspect either.
            _inspectableResource.Clear();
        }

        /// <summary>
        /// Activates the part as well, and shows either the tick or the icon with its count.
        /// </summary>
        private void SetClaimed(bool isClaimed)
        {
            Show();
            _checkmark.Active = isClaimed;
            _iconImage.GameObject.Active = !isClaimed;
            _countText.GameObject.Active = !isClaimed;
        }
    }
}
