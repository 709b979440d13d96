/*
 * Draws one mission slot and animates its progress. Setup stores the mission and the callbacks,
 * chooses what is visible and hands an unclaimed mission to SetProgressionBar. If the count has
 * grown, that starts the Progress routine, and _progression marks it as running. While the mark is
 * set, further calls leave the bar alone; Progress clears it at its end and draws whatever mission
 * is stored by then. The button handlers pass the slot index or the click on to the callbacks from
 * the last Setup.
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
    private const string IdleAnimName = "Default";
    private const string UpAnimName = "Up";
    private const string ClaimAnimName = "Claim";
    private const string ClaimIdleAnimName = "ClaimIdle";
    private const string NewAnimName = "New";

    [Authored] private MissionGiver _giver;
    [Authored] private GameObject _donePaper;
    [Authored] private Label _titleText;

    /// <summary>Stands in the middle, where nothing else is left to say.</summary>
    [Authored] private Label _loneTitleText;
    [Authored] private GameObject _activeMissionContent;
    [Authored] private Label _descriptionText;
    [Authored] private MissionGauge _gauge;
    [Authored] private Sprite _openBar;
    [Authored] private Sprite _completedBar;
    [Authored] private MissionRewardTile _reward0;
    [Authored] private MissionRewardTile _reward1;

    /// <summary>Without a button below them the rewards come down from this height to the middle.</summary>
    [Authored] private float _rewardsHeight;
    [Authored] private GameObject _claimButton;
    [Authored] private GameObject _goButton;
    [Authored] private GameObject _rerollButton;
    [Authored] private AudioEvent _claimSfx;
    [Authored] private AudioEvent _claimAndChestUnlockSfx;
    [Authored] private AudioEvent _rerollSfx;

    /// <summary>
    /// Lists the clips that the code below plays by name; a new name belongs here too.
    /// </summary>
    [Authored, AnimationNeeds(States = [IdleAnimName, UpAnimName, ClaimAnimName, ClaimIdleAnimName, NewAnimName])]
    private AnimationPlayer _animation;

    private int _slotIndex;
    private Action<int>? _claimAction;
    private Action<int>? _rerollAction;
    private Action? _goToAction;
    /// <summary>
    /// Kept between calls of Setup to notice when a claimed mission gives way to a new one, and
    /// read again when Progress ends.
    /// </summary>
    private GameMissionDataBase? _missionData;
    private Routine? _progression;

    /// <summary>Where the key sets off from, in the world.</summary>
    public Vector3 KeyPosition => _reward0.Transform.Position;

    /// <param name="missionData">None for one that can't be read: it can only be swapped.</param>
    /// <param name="oldProgressionValue">The bar fills up from here.</param>
    public void Setup(
        int slotIndex, bool rerollEnabled, Character character, GameMissionDataBase? missionData, Action<int> claimAction, Action<int> rerollAction, int oldProgressionValue)
    {
        // Must be worked out before the next line overwrites _missionData. On the first Setup
        // there is no earlier mission, so no entrance effect plays.
        var isFresh = _missionData is { Claimed: true } && missionData is { Claimed: false };
        (_slotIndex, _missionData, _claimAction, _rerollAction) = (slotIndex, missionData, claimAction, rerollAction);
        // At most one of the two is true. Both are false for an open mission and for one that
        // can't be read.
        var (isClaimed, isCompleted) = (missionData is { Claimed: true }, missionData is { Claimed: false, Completed: true });
        _goToAction = missionData is { Claimed: false, Completed: false } ? MissionDestinations.GetGoToFeatureCallback(missionData) : null;

        _giver.Show(character, isPleased: isClaimed || isCompleted);
        _titleText.Text = _loneTitleText.Text = missionData?.GetLocalizedTitle() ?? Social.Localization.Get("mission_unknown_title");
        _activeMissionContent.Active = missionData is { Claimed: false };
        _loneTitleText.GameObject.Active = !_activeMissionContent.Active;
        _claimButton.Active = _donePaper.Active = isCompleted;
        // An open mission may still have no place to go to, so the callback decides and not the
        // mission's state.
        _goButton.Active = _goToAction != null;
        _rerollButton.Active = rerollEnabled && !isClaimed && !isCompleted;
        // A mission with fewer than two rewards passes null for the missing one, and the tile
        // copes with that.
        _reward0.ShowReward(missionData?.Rewards.ElementAtOrDefault(0), isClaimed);
        _reward1.ShowReward(missionData?.Rewards.ElementAtOrDefault(1), isClaimed);
        var rewards = _reward0.Transform.Parent!;
        rewards.AnchoredPosition = rewards.AnchoredPosition with { Y = isCompleted || _goToAction != null ? _rewardsHeight : 0 };
        if (missionData is { Claimed: false })
        {
            _descriptionText.Text = missionData.GetLocalizedDescription();
            SetProgressionBar(missionData, oldProgressionValue);
        }

        if (isFresh)
        {
            PlayNewMissionEffect();
        }
    }

    public void OnClaim()
    {
        // The keys are compared before the claim action runs, as it may change them. With 4 keys
        // of 5 needed, 4 + 1 == 5 and this claim gets the unlock sound. A chest that is already
        // full gets no sound, but the claim still goes through.
        var missions = ApplicationFacade.GetModel<MissionsModel>();
        if (!missions.IsChestFull)
        {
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

    /// <summary>
    /// If disabling cuts Progress off, its own reset never runs. A mark left behind would make
    /// SetProgressionBar return early from then on.
    /// </summary>
    protected override void OnDisabled() => _progression = null;

    private void SetProgressionBar(GameMissionDataBase mission, int oldCount)
    {
        // The running routine keeps the bar. The newer mission isn't lost, since Progress draws
        // the stored one when it ends.
        if (_progression != null)
        {
            return;
        }

        var isMoving = oldCount < mission.CurrentCount && GameObject.ActiveInHierarchy;
        _gauge.Art = mission.Completed ? _completedBar : _openBar;
        // Both ends are capped at the amount needed: with an old count of 3, a new one of 7 and an
        // amount of 5, the bar starts at 3 and Progress fills it to 5. Without movement it shows 5
        // at once.
        _gauge.Show(Math.Min(isMoving ? oldCount : mission.CurrentCount, mission.Amount), mission.Amount);
        if (isMoving)
        {
            _progression = StartRoutine(Progress(mission));
        }
        else if (!_animation.IsPlayingClip(NewAnimName))
        {
            // Skipped while the entrance clip runs, so that another Setup doesn't cut it short.
            _animation.Play(mission.Completed ? ClaimIdleAnimName : IdleAnimName);
        }
    }

    private IEnumerator Progress(GameMissionDataBase mission)
    {
        yield return new WaitForSeconds(0.3f);
        _animation.Play(UpAnimName);
        yield return _gauge.FillTo(Math.Min(mission.CurrentCount, mission.Amount), mission.Amount);
        if (mission.Completed)
        {
            _animation.Play(ClaimAnimName);
        }

        // Waits for the last clip started above, so that the redraw below doesn't replace it
        // halfway.
        while (_animation.IsPlaying)
        {
            yield return null;
        }

        // The mission may have changed meanwhile.
        _progression = null;
        if (_missionData is { Claimed: false } current)
        {
            // Passing the current count as the old one rules out movement, so this redraws without
            // starting Progress again. Counts gained during the animation therefore appear at
            // once.
            SetProgressionBar(current, current.CurrentCount);
        }
    }
}
