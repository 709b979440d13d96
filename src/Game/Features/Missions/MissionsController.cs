/*
 * Turns the events of MissionsEventBus into calls to the server, writes the answers into
 * MissionsModel and the player's model, and then lets Refresh redraw the screen and free its
 * buttons. The constructor makes the connections and Dispose ends them. Opening a chest sets
 * AwaitsChoice in the save file; the question for the next difficulty hangs on that flag until the
 * server has answered it, the account has changed or a later chest is known. A failed GetMissions
 * is repeated from Update once _patience allows it.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Authentication;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Sends the commands of the missions, and announces those that have been completed.</summary>
public sealed class MissionsController : IController
{
    private const float SecondsToOpen = 0.7f;

    private readonly BusConnections _connections = new();
    private readonly MissionsEventBus _events = ApplicationFacade.GetEventBus<MissionsEventBus>();
    private readonly MissionsModel _model = ApplicationFacade.GetModel<MissionsModel>();
    /// <summary>
    /// Spaces out the repeats of GetMissions: a failure starts the wait, while an answer or a
    /// finished login ends it.
    /// </summary>
    private readonly Patience _patience = new();

    /// <summary>Whether the server has refused to tell the missions, and has to be asked again.</summary>
    private bool _isAnswerMissing;

    public MissionsController()
    {
        _connections.Connect(_events.Init, Initialize);
        _connections.Connect(_events.GetMissions, GetMissions);
        _connections.Connect(_events.ChooseDifficulty, ChooseDifficulty);
        _connections.Connect(_events.RerollMission, RerollMissions);
        _connections.Connect(_events.ClaimMission, ClaimMission);
        _connections.Connect(_events.OpenChest, OpenChest);
        _connections.Connect(_events.QueueCompletedMissions, QueueNotificationOnCompleted);
        _connections.Connect(_events.ForceShowTopBannerNotifications, NotifyMissionCompleted);
        _connections.Connect(ApplicationFacade.GetEventBus<NavigationEventBus>().EnableTopBannerNotifications, ToggleNotificationsEnabled);
        _connections.Connect(ApplicationFacade.GetEventBus<BuildingEventBus>().EnterBuilding, OnEnterBuilding);
        _connections.Connect(_events.UpgradeSeen, AskAgainForDifficulty);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().LoginSuccess, ForgetChoiceOfOtherPlayer);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, _patience.Recover);
    }

    private static IBackend Server => ApplicationFacade.GetManager<IBackend>();

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public void Update()
    {
        // Repeats only a failed GetMissions, not the deeds of the player. GetMissions clears the
        // flag itself, so one failure leads to one new request and not to one in each frame.
        if (_isAnswerMissing && _patience.IsOver(Now) && ApplicationFacade.GetModel<LoginModel>().IsConnected())
        {
            GetMissions();
        }
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>Kept on the device, because the game may end, or the player be called away, before he has chosen.</summary>
    private static bool AwaitsChoice
    {
        get => ApplicationFacade.GetResource<LocalSaveFile>().MissionsStorage.AwaitsChoice;
        set
        {
            var saveFile = ApplicationFacade.GetResource<LocalSaveFile>();
            saveFile.MissionsStorage.AwaitsChoice = value;
            // Only setting the flag notes the time, by the server's clock. Clearing it leaves the
            // time as it was, and ForgetChoiceOfEarlierChest reads it only while the flag is set.
            if (value)
            {
                saveFile.MissionsStorage.LastChestClaimTime = Now;
            }

            saveFile.Save();
        }
    }

    private static void ForgetChoiceOfOtherPlayer()
    {
        // The save file belongs to the device and not to the player, so a changed account would
        // otherwise be asked about the chest of the one before.
        if (AwaitsChoice && ApplicationFacade.GetService<Bootstrap>() is { HasAccountChanged: true })
        {
            AwaitsChoice = false;
        }
    }

    /// <summary>Only the device that has opened a chest asks for the next. A later chest was opened on another one.</summary>
    private static void ForgetChoiceOfEarlierChest(long lastChest)
    {
        // The device notes its time when the answer arrives, which need not be the server's own
        // claim time, so a minute's difference still counts as the same chest. With 1,000,000
        // noted, a claim time of 1,060,000 keeps the question and 1,060,001 drops it.
        if (AwaitsChoice && lastChest > ApplicationFacade.GetResource<LocalSaveFile>().MissionsStorage.LastChestClaimTime + TimeSpan.MillisecondsPerMinute)
        {
            AwaitsChoice = false;
        }
    }

    private static void NotifyMissionCompleted() => Navigation.DoShowAllTopBanners();

    /// <summary>
    /// InitDone is sent only after an answer, so whoever waits for it goes on waiting through a
    /// failure, when AskAgain is given this same method to run again. GetMissions, in contrast,
    /// fails quietly and leaves the repeat to Update.
    /// </summary>
    private void Initialize() => Server.GetPlayerMissions(new())
        .AddFulfilled(answer =>
        {
            OnGetMissionsSuccess(answer);
            _events.InitDone.Invoke();
        })
        .AddFailed(error => NetworkUtil.AskAgain(error, Initialize));

    private void GetMissions()
    {
        // Cleared before sending, so that Update doesn't send a second request while this one is
        // under way.
        _isAnswerMissing = false;
        Server.GetPlayerMissions(new()).AddFulfilled(OnGetMissionsSuccess).AddFailed(error =>
        {
            _isAnswerMissing = true;
            _patience.Wait(Now);
            OnCallFailed(error);
        });
    }

    private void OnGetMissionsSuccess(GetPlayerMissionsResponse answer)
    {
        _patience.Recover();
        ForgetChoiceOfEarlierChest(answer.ChestClaimTime);
        _model.UpdateModel(answer);
        Refresh();
    }

    private void ChooseDifficulty(MissionDifficulty difficulty) => Server.ChooseDifficulty(new() { NewDifficulty = difficulty })
        .AddFulfilled(answer =>
        {
            // The flag falls only when the server has answered, be it with a refusal. After a lost
            // connection it stays, and the next visit to the lodge asks again.
            AwaitsChoice = false;
            _model.UpdateModel(answer);
            Refresh();
            TellWhenChoiceCounts(difficulty);
        })
        .AddFailed(error =>
        {
            // Whoever has chosen already is asked no more.
            if (ErrorModel.IsServerError(error.ErrorType))
            {
                AwaitsChoice = false;
            }

            NetworkUtil.HandleErrorWithRetry(error, () => ChooseDifficulty(difficulty), inBootstrap: false);
        });

    /// <summary>The tasks that hang there stay, so the choice seems to have been lost.</summary>
    private void TellWhenChoiceCounts(MissionDifficulty chosen)
    {
        // The answer to a choice brings no new missions, so these are still the old ones. An
        // unclaimed Easy mission beside another choice calls for the notice; a Tutorial mission
        // beside Easy doesn't, and slots without a readable mission are passed over.
        if (_model.CurrentMissions.Any(mission => mission is { Claimed: false } && mission.ServerData.Difficulty != chosen
            && (mission.ServerData.Difficulty, chosen) is not (MissionDifficulty.Tutorial, MissionDifficulty.Easy)))
        {
            // The name of the choice becomes part of a text key in lower case: Easy gives
            // "mission_next_challenge_easy_btn".
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(
                Localization.Format("mission_next_challenge_noted", Localization.Get($"mission_next_challenge_{chosen}_btn".ToLowerInvariant())));
        }
    }

    private void RerollMissions(int index) => Server.RerollMission(new() { Index = index })
        .AddFulfilled(answer =>
        {
            _model.UpdateModel(answer);
            // Has to come before Refresh: the screen only notes the index here, and the redraw
            // that follows plays the effect on that card.
            _events.MissionRerolled.Invoke(index);
            Refresh();
        })
        .AddFailed(error => OnDeedFailed(error, () => RerollMissions(index), GetMissions));

    private void ClaimMission(int index) => Server.ClaimMission(new() { Index = index })
        .AddFulfilled(answer =>
        {
            // The models are filled before the events go out, because the listeners read from
            // them. MissionClaimed precedes Refresh, so the key sets out from the note before this
            // redraw changes it.
            Player.SetResources(answer.UpdatedResources);
            Player.UpdateDragons(answer.Rewards.PlayerDragonsGiven, updateCache: true);
            _model.SetMissions(answer.UpdatedMissions);
            ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
            _events.MissionClaimed.Invoke(index);
            Refresh();
            // FetchLeftovers stands first and so runs with each claim; KnowsOfMail only keeps the
            // notice from being repeated.
            if (answer.Rewards.FetchLeftovers() && ApplicationFacade.GetModel<RewardSequenceModel>() is { KnowsOfMail: false } rewards)
            {
                rewards.KnowsOfMail = true;
                ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Tell(Localization.Get("rewards_no_room"));
            }
        })
        .AddFailed(error => OnDeedFailed(error, () => ClaimMission(index), GetMissions));

    /// <summary>
    /// Differs from the other deeds in its last step: AskOnceShown also sees to the question for
    /// the next difficulty, which is due if the chest was opened although the answer was lost.
    /// </summary>
    private void OpenChest() => Server.OpenHallrimChest(new()).AddFulfilled(OnChestOpenSuccess).AddFailed(error => OnDeedFailed(error, OpenChest, AskOnceShown));

    private void OnChestOpenSuccess(OpenMissionsChestResponse answer)
    {
        // Taken before the resources change, so that the top bar doesn't give away the goods
        // before they are shown. The hold is handed to ShowGoods, which has to release it.
        var counters = ApplicationFacade.GetEventBus<NavigationEventBus>().SetTopBarResourcesLocked.Hold();
        // Has to be read before SetTrusts overwrites it, since the reward sequence is given the
        // state before the chest.
        var previousTrust = Player.CaptureTrust();
        Player.SetTrusts(answer.TrustState);
        Player.SetResources(answer.UpdatedResource);
        var newKinds = Player.UpdateDragons(answer.Rewards.PlayerDragonsGiven, updateCache: true);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        AwaitsChoice = true;
        // Set at once although the sequence starts only after the lid's delay, so that
        // AskOnceShown can tell in between that goods are still to come.
        ApplicationFacade.GetModel<RewardSequenceModel>().SequenceWillPlay = true;
        _events.ChestOpened.Invoke();
        RuntimeHook.StartRoutine(ShowGoods(new RewardSequencePayload(answer.Rewards, newKinds, previousTrust) { ComesFromChest = true }, counters));
    }

    /// <summary>Once the lid is up.</summary>
    private IEnumerator ShowGoods(RewardSequencePayload goods, IDisposable counters)
    {
        using (counters)
        {
            yield return new WaitForSeconds(SecondsToOpen);
            // Kept back until now, so the screen's buttons, locked since the press, are freed only
            // when the chest has opened.
            Refresh();
            var sequence = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
            // Connected before Play, so that even a sequence which ends at once is followed by the
            // question.
            sequence.SequenceDone.ConnectOnce(AskForDifficulty);
            sequence.Play.Invoke(goods, RewardSequenceStep.PlayAllSteps);
        }
    }

    /// <summary>Where only the answer was lost, the chest's goods are about to be shown.</summary>
    private void AskOnceShown()
    {
        AwaitsChoice = true;
        // Looks one frame later whether goods are due or being shown. If neither, the question
        // comes at once; otherwise it waits for the end of the sequence.
        RuntimeHook.ExecuteNextFrame(() =>
        {
            if (ApplicationFacade.GetModel<RewardSequenceModel>() is { SequenceWillPlay: false, IsPlayingSequence: false })
            {
                AskForDifficulty();
            }
            else
            {
                ApplicationFacade.GetEventBus<RewardSequenceEventBus>().SequenceDone.ConnectOnce(AskForDifficulty);
            }
        });
    }

    /// <summary>Who is in a battle by then is asked when he comes back to the lodge.</summary>
    private void AskForDifficulty() => ScreenGate.Report(ShowDifficultyPopup, otherwise: static () => { });

    private void OnEnterBuilding(BuildingType entered, Action? callback)
    {
        if (entered == BuildingType.Missions)
        {
            AskAgainForDifficulty();
        }
    }

    private void AskAgainForDifficulty()
    {
        // May be called at any visit or after an upgrade, because without a pending choice it does
        // nothing.
        if (AwaitsChoice)
        {
            ScreenGate.Offer(ShowDifficultyPopup);
        }
    }

    private void ShowDifficultyPopup()
    {
        Navigation.ShowPopup<ChallengePopupHandler>(out var popup);
        (popup.DifficultyA, popup.DifficultyB) = MissionUtils.GetOfferedDifficulties(_model.CurrentDifficulty);
        // The choice goes out through the event bus and comes back to ChooseDifficulty by the
        // connection made in the constructor. The two offers depend on the model's current
        // difficulty, so the model has to be up to date before the popup opens.
        popup.Question.Then(() => _events.ChooseDifficulty.Invoke(popup.Chosen));
    }

    private void Refresh()
    {
        // Redraws first and frees the buttons afterwards, so that a press meets the new state.
        _events.UpdateView.Invoke();
        _events.RestoreInteractions.Invoke();
    }

    private void OnCallFailed(BackendError error) => _events.RestoreInteractions.Invoke();

    /// <summary>
    /// A refusal needs no words unless the player can do something about it, but the game may be behind the server when he has been to the
    /// lodge on another device. When the answer was lost, the server may have paid all the same.
    /// </summary>
    private void OnDeedFailed(BackendError error, Action retry, Action whenDone)
    {
        // The buttons are freed in either case. An error that has FindOut, or tells of too little
        // space, then goes to NetworkUtil with the retry and whenDone; any other only fetches the
        // missions anew, which brings the screen level with the server.
        OnCallFailed(error);
        if (error.FindOut != null || error.ErrorType == ErrorType.PreferencesInsufficientSpace)
        {
            NetworkUtil.HandleErrorWithRetry(error, retry, inBootstrap: false, whenDone);
        }
        else
        {
            GetMissions();
        }
    }

    private void QueueNotificationOnCompleted(IReadOnlyList<GameMissionDataBase> missions)
    {
        // Missions completed while the lodge is locked or a tutorial runs are dropped here, not
        // kept for later.
        if (missions.Count == 0 || !Player.BuildingsState.GetBuildingUnlocked(BuildingType.Missions) || ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive())
        {
            return;
        }

        foreach (var mission in missions)
        {
            var queued = Navigation.EnqueueTopBanner<MissionCompletedTopBannerHandler>(out var banner);
            banner.TitleText = Localization.Format("mission_complete_duty", mission.GetLocalizedTitle());
            // Only the last banner calls for the showing, so three missions make three banners but
            // a single call to DoShowAllTopBanners.
            if (mission == missions[^1])
            {
                queued.AddFulfilled(_ => NotifyMissionCompleted());
            }
        }
    }

    private static void ToggleNotificationsEnabled(bool enabled)
    {
        // Switching on shows what has gathered in the queue; switching off needs no step here.
        if (enabled)
        {
            NotifyMissionCompleted();
        }
    }
}
