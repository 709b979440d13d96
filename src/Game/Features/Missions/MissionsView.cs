/*
 * Draws the lodge from MissionsModel and sends the player's presses to the controller as events.
 * OnResolveView makes a card and a placeholder for each level of the lodge, and UpdateView shows
 * one of the two. A press goes through Ask, which holds _interactionsLocked until
 * RestoreInteractions comes back, while UpdateView brings the changed missions. An upgrade runs
 * from OnNewLevel, which hides the new slot, to OnUpgradeSeen and Reveal, which scrolls there and
 * uncovers it.
 */
using System.Collections;
using System.Numerics;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The lodge's screen: the chest, a note for each mission, and the empty places that further levels will fill.</summary>
public sealed partial class MissionsView : BuildingView
{
    /// <summary>
    /// The place in this list is also the index of the mission in the model and in the events; the
    /// level that brings the slot is one higher.
    /// </summary>
    private readonly List<(MissionDetail Card, GameObject Placeholder)> _slots = [];

    [Authored] private MissionChestDetail _missionChestDetail;
    [Authored] private MissionDetail _missionTemplate;
    [Authored] private RectTransform _lockedTemplate;
    [Authored] private ScrollView _scroll;
    [Authored] private RectTransform _flyingKey;

    /// <summary>How the list moves to a slot that an upgrade has brought.</summary>
    [Authored] private AnimationCurve _scrollCurve = AnimationCurve.Line;

    /// <summary>Held from a press to its answer, and while the list moves.</summary>
    private readonly LeasedSwitch _interactionsLocked = new();

    /// <summary>
    /// What the cards were last drawn with, so that OnFrame can notice when the clock has run out
    /// since.
    /// </summary>
    private bool _canReroll;
    /// <summary>
    /// Keeps UpdateView from asking again and again when the answer still holds fewer missions than
    /// the lodge has levels.
    /// </summary>
    private bool _hasAskedForMissions;
    /// <summary>
    /// The slot whose card plays its effect at the next redraw; -1 for none.
    /// </summary>
    private int _indexToPlayVfxOn = -1;

    /// <summary>It stays a placeholder until the list has moved there; -1 for none.</summary>
    private int _indexToReveal = -1;

    protected override BuildingType Building => BuildingType.Missions;

    private static MissionsModel Missions => ApplicationFacade.GetModel<MissionsModel>();

    private static MissionsEventBus Events => ApplicationFacade.GetEventBus<MissionsEventBus>();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    /// <summary>Goes to the lodge, or tells at which level it opens.</summary>
    public static void TryOpen()
    {
        if (Player.BuildingsState.GetBuildingUnlocked(BuildingType.Missions))
        {
            Navigation.LoadMenuViewsWith<MissionsView>(removeLoadScreen: true);
        }
        else
        {
            BuildingLockedPopupHandler.Show(BuildingType.Missions);
        }
    }

    public override IEnumerator OnResolveView()
    {
        // Goes up to the first level without data, and the growing list is itself the counter.
        // Data for levels 1 to 5 gives five pairs, whose placeholders name the levels 1 to 5.
        while (GetLevelData(_slots.Count + 1) != null)
        {
            var placeholder = _lockedTemplate.Instantiate(_scroll.Content).GameObject;
            placeholder.GetComponentInChildren<Label>()!.Text = Numbers.Fill(Localization.Get("missions_slot_locked"), _slots.Count + 1);
            _slots.Add((_missionTemplate.Instantiate(_scroll.Content), placeholder));
        }

        yield break;
    }

    public override IEnumerator OnEnterView()
    {
        ApplicationFacade.GetModel<AnalyticsModel>().CurrentFeature = TrackingFeature.Missions;
        (_hasAskedForMissions, _indexToReveal) = (false, -1);
        // Gives back what Ask holds in the name of this view. The controller sends it after a
        // success and after a failure, so a refused request doesn't leave the buttons locked.
        Connections.Connect(Events.RestoreInteractions, () => LeasedSwitch.LetGo(this));
        Connections.Connect(Events.ChestOpened, _missionChestDetail.ShowOpening);
        Connections.Connect(Events.MissionClaimed, PlayMissionCompletedMfx);
        Connections.Connect(Events.MissionRerolled, PlayNewMissionMfx);
        Connections.Connect(Events.UpdateView, UpdateView);
        _scroll.VerticalNormalizedPosition = 1;
        yield return base.OnEnterView();
        ApplicationFacade.GetEventBus<TutorialsEventBus>().EnterView.Invoke(TutorialView.Missions);
    }

    protected override void Refresh()
    {
        SetBottomBar();
        UpdateView();
    }

    private void SetBottomBar()
    {
        var others = BuildingUtil.IsBuildingUpgrading(Building) ? OthersLayout.ProgressBar : OthersLayout.None;
        NavigationEvents.SetTopBarLayout.Invoke(ZazAvadadTopBar.Layout.AllBasic);
        NavigationEvents.SetBottomBarLayout.Invoke(ButtonLayout.SimpleContextualLayout, EnergiesLayout.None, others);
        NavigationEvents.RefreshContextualButton.Invoke(BuildingUtil.GenerateButtonAttributes(Building, static () => true));
    }

    /// <summary>
    /// Slots count from 0 and levels from 1, so level 4 hides slot 3 until the list has moved
    /// there. The request flag is cleared because the new level may need a mission that the model
    /// doesn't have yet.
    /// </summary>
    protected override void OnNewLevel()
    {
        (_indexToReveal, _hasAskedForMissions) = (BuildingUtil.GetLevel(Building) - 1, false);
        UpdateView();
    }

    protected override void OnUpgradeSeen()
    {
        Events.UpgradeSeen.Invoke();
        // There is nothing to uncover when no new level was noted, or when the level lies beyond
        // the slots that were made.
        if (_indexToReveal < 0 || _indexToReveal >= _slots.Count)
        {
            return;
        }

        if (IsActiveAndEnabled)
        {
            StartRoutine(Reveal());
        }
        else
        {
            // No routine is started for a hidden screen, so the slot is given free, and the next
            // redraw shows its card without the scrolling.
            _indexToReveal = -1;
        }
    }

    protected override void OnFrame()
    {
        // No event tells that the wait for a reroll is over, so the clock is watched here.
        // UpdateView renews _canReroll, which makes this a single redraw for each end of the wait.
        if (HasFocus && !_canReroll && Missions.CanReroll)
        {
            UpdateView();
        }
    }

    private static MissionsBuildingData? GetLevelData(int level) => BuildingDatabase.Get().GetBuildingByLevel<MissionsBuildingData>(level);

    private void UpdateView()
    {
        var missions = Missions.CurrentMissions;
        _canReroll = Missions.CanReroll;
        _missionChestDetail.Setup(Missions.Keys, Missions.CurrentDifficulty, OnOpenChest);
        foreach (var (index, (card, placeholder)) in _slots.Index())
        {
            // With three missions, five slots and slot 2 still to be revealed, slots 0 and 1 show
            // cards and 2 to 4 placeholders. A mission that can't be read still counts as there
            // and gets its card.
            placeholder.Active = index >= missions.Count || index == _indexToReveal;
            card.GameObject.Active = !placeholder.Active;
            if (!placeholder.Active)
            {
                SetupCard(card, index, missions[index]);
            }
        }

        // Only after the cards have been set up, because SetupCard reads the old counts while this
        // is true. From now on the model's next SetMissions records fresh ones.
        Missions.HasDifferentOldValues = false;
        // Fewer missions than levels means that the model is behind the upgrade. The answer leads
        // back here through UpdateView, hence the flag is set before the request.
        if (missions.Count < BuildingUtil.GetLevel(Building) && !_hasAskedForMissions)
        {
            _hasAskedForMissions = true;
            Events.GetMissions.Invoke();
        }
    }

    private void SetupCard(MissionDetail card, int index, GameMissionDataBase? mission)
    {
        // The count from which the card can show progress. Without a recorded one it equals the
        // present count, so nothing seems to have grown; an unreadable mission gives 0.
        var oldCount = Missions.HasDifferentOldValues && index < Missions.OldProgressionValues.Count ? Missions.OldProgressionValues[index] : mission?.CurrentCount ?? 0;
        card.Setup(index, _canReroll, GetLevelData(index + 1)?.Slot?.Character ?? Character.None, mission, ClaimMission, RerollMission, oldCount);
        if (index == _indexToPlayVfxOn)
        {
            // Used up at once, so that later redraws don't repeat the effect.
            _indexToPlayVfxOn = -1;
            card.PlayNewMissionEffect();
        }
    }

    private void OnOpenChest() => Ask(Events.OpenChest.Invoke);

    private void ClaimMission(int index)
    {
        // Ask tests the lock too, but during a request the popup for a full chest must not open
        // either.
        if (_interactionsLocked.IsHeld)
        {
            return;
        }

        if (Missions.IsChestFull)
        {
            TellOfFullChest();
            return;
        }

        Missions.ResetOldValue(index);
        Ask(() => Events.ClaimMission.Invoke(index));
    }

    /// <summary>It is opened with the answer, unless it is still locked.</summary>
    private void TellOfFullChest()
    {
        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.Illustration, popup.ButtonLocalizationKey) = ("mission_reward_chest_title", "icons/chest", "global_ok");
        // While the chest's clock runs, the popup tells the remaining time and its button leads to
        // nothing further. Once the clock is at 0 or below, the same button opens the chest.
        if (Missions.ChestTimeLeft is > 0 and var wait)
        {
            popup.MessageText = Localization.Format("mission_full_chest_locked", StringUtil.GetTimeString(wait / TimeModel.SecondsToMsLong));
        }
        else
        {
            popup.MessageLocalizationKey = "mission_must_collect_content";
            popup.Question.Then(OnOpenChest);
        }
    }

    private void RerollMission(int index)
    {
        // Asks the model and not _canReroll, which is only as fresh as the last redraw. The lock
        // is taken after the confirmation, so a popup that is closed leaves nothing held.
        if (_interactionsLocked.IsHeld || !Missions.CanReroll)
        {
            return;
        }

        Navigation.ShowPopup<ConfirmationPopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.ButtonLocalizationKey) = ("mission_reroll_mission_title", "mission_reroll_mission_reroll_btn");
        (popup.Illustration, popup.ButtonColor, popup.ShowClose) = ("icons/tasks", Swatches.Buttons.GetDefault(), true);
        popup.Question.Then(() => Ask(() => Events.RerollMission.Invoke(index)));
        popup.OnShowCallback = static shown =>
        {
            shown.InfoBlock.InfoText.Show($"{Localization.Get("mission_reroll_mission_content_a")}\n{Localization.Get("mission_reroll_mission_content_b")}");
            shown.InfoBlock.Show();
        };
    }

    /// <summary>One request at a time.</summary>
    private void Ask(Action request)
    {
        if (!_interactionsLocked.IsHeld)
        {
            // Held before the request goes out; an answer that came at once would otherwise let go
            // too early and leave the buttons locked.
            _interactionsLocked.HoldBy(this);
            request();
        }
    }

    private void PlayMissionCompletedMfx(int index)
    {
        if (IsActiveAndEnabled && index < _slots.Count)
        {
            // The key is put on the claimed note first, since the chest's animation is handed the
            // key where it lies.
            _flyingKey.Position = _slots[index].Card.KeyPosition;
            _missionChestDetail.OnKeyAdded(_flyingKey);
        }
    }

    /// <summary>
    /// Only notes the slot, as the card still shows the old mission; the UpdateView that the
    /// controller sends next plays the effect.
    /// </summary>
    private void PlayNewMissionMfx(int index) => _indexToPlayVfxOn = index;

    /// <summary>Brings the new slot to the top, as far as the list allows. Who looks elsewhere meanwhile finds it there when he is back.</summary>
    private IEnumerator Reveal()
    {
        using var stillness = _interactionsLocked.Hold();
        // The slot is given free even if the scrolling breaks off and the routine is disposed, or
        // it would stay a placeholder. The right side is read first, so the effect gets the index
        // before that becomes -1.
        try
        {
            yield return ScrollToNewSlot();
        }
        finally
        {
            (_indexToPlayVfxOn, _indexToReveal) = (_indexToReveal, -1);
        }

        // Turns the placeholder into the card, and with it plays the effect noted above.
        UpdateView();
    }

    private IEnumerator ScrollToNewSlot()
    {
        var (content, placeholder) = (_scroll.Content, _slots[_indexToReveal].Placeholder.Transform);
        // How far the placeholder's upper edge lies below the top of the content.
        var depth = content.Rect.Max.Y - placeholder.LocalPosition.Y - placeholder.Size.Y;
        // The position runs from 1 at the top to 0 at the bottom. With a content of 1000, a
        // viewport of 600 and a depth of 200, the way is 200 / 400 and the target 0.5; a depth of
        // 700 is cut to 1 and ends at the bottom. The lower limit of 1 avoids a division by zero
        // when the list fits its viewport.
        var (start, target) = (_scroll.VerticalNormalizedPosition, 1 - Math.Clamp(depth / Math.Max(content.Size.Y - _scroll.Viewport.Size.Y, 1), 0, 1));
        for (var time = 0f; time < _scrollCurve.Length; time += FrameTime.DeltaTime)
        {
            // The curve gives the share of the way covered at this time, and its length sets how
            // long the movement lasts.
            _scroll.VerticalNormalizedPosition = float.Lerp(start, target, _scrollCurve.Evaluate(time));
            yield return null;
        }
    }
}
