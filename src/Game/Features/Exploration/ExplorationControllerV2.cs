/*
 * Drives the map by events: the constructor connects the handlers, and Dispose lets go of them.
 * The state of the current node decides in ExecuteNextAction what comes next. Started opens the
 * first dialogue, whose end allows the battle; a victory leads through the second dialogue and the
 * reward to Complete, and then the backend is asked for the next node. Its answer moves the model
 * on, and GoToDestination shows the way there, within the scene or by a chapter transition.
 * Answers and animations can arrive after the player has left the map, so the steps that show
 * something check IsInExplorationView first.
 */
using System.Collections;
using System.Globalization;
using AudioSystem;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// Leads the player over the map: opens it, walks the current node through dialogue, battle, dialogue and the server's consent, and
/// moves on to the next node, chapter or region. It waits for the map's animations and never for a clock.
/// </summary>
public sealed class ExplorationControllerV2 : IController
{
    private readonly BusConnections _connections = new();
    private readonly ExplorationEventBus _events = ApplicationFacade.GetEventBus<ExplorationEventBus>();
    private readonly TutorialsEventBus _tutorialEvents = ApplicationFacade.GetEventBus<TutorialsEventBus>();
    private readonly ExplorationModelV2 _model = ApplicationFacade.GetModel<ExplorationModelV2>();

    /// <summary>The dialogue that was opened from here. Those of others end with the same event.</summary>
    private DialogueTiming? _openDialogue;

    /// <summary>The player has tapped the next node already, before its people had their say.</summary>
    private bool _isBattleWanted;

    /// <summary>
    /// Set from the request for the next node until its answer, or after a refusal until the
    /// position has been fetched. Meanwhile ExecuteNextAction, which a path animation may call
    /// again, sends no second request.
    /// </summary>
    private bool _waitingForNextNodeValidation;
    /// <summary>
    /// Filled when a battle ends, dropped when another begins, and used up by ExecuteChapterChange,
    /// which offers the advice.
    /// </summary>
    private LostBattle? _lostBattle;
    /// <summary>
    /// Asks ExecuteChapterChange to open the battle once the map is there. It is cleared there
    /// whether or not the battle could be opened.
    /// </summary>
    private bool _isReturningToBattle;

    public ExplorationControllerV2()
    {
        _connections.Connect(_events.InitData, OnInitData);
        _connections.Connect(_events.SetNodeCoordinates, places => _model.CurrentExplorationNodeCoordinates = places);
        _connections.Connect(_events.NodeSelected, OnNodeSelected);
        _connections.Connect(_events.BattleRefused, OnBattleRefused);
        _connections.Connect(_events.GoToExploration, LoadExplorationScene);
        _connections.Connect(_events.ReturnToBattle, ReturnToBattle);
        _connections.Connect(_events.OnExplorationLoaded, _ => OnExplorationLoaded());
        _connections.Connect(_events.ExplorationVisualEvent, OnVisualEvent);
        _connections.Connect(_events.Exit, _model.ExitExploration);
        _connections.Connect(_events.CurrentRegionChanged, OnRegionIdChanged);
        _connections.Connect(_events.UpdateLoadingScreen, SetCurrentChapterLoadingScreen);
        _connections.Connect(ApplicationFacade.GetEventBus<AppFlowEventBus>().BattleOver, OnBattleOver);
        // Whoever goes into a new battle no longer needs advice about the last one.
        _connections.Connect(ApplicationFacade.GetEventBus<BattleEventBus>().GoToBattle, () => _lostBattle = null);
        _connections.Connect(ApplicationFacade.GetEventBus<DialogueEventBus>().DialogueOver, OnDialogueOver);
        _connections.Connect(_tutorialEvents.SetupBattle, SetupBattle);
    }

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    private static BattleModel Battle => ApplicationFacade.GetModel<BattleModel>();

    /// <summary>Nor is the player on his way elsewhere.</summary>
    private static bool IsInSight => Navigation.Model is { NavigationQueue.Count: 0 } screen && screen.GetView<RootExplorationView>() is { GameObject.ActiveInHierarchy: true };

    /// <summary>
    /// Null while no exploration scene is open.
    /// </summary>
    private static ExplorationView? Scene => Navigation.Model.ExplorationScene?.SceneView;

    /// <summary>
    /// Must not be read before a position has been set, as by the first answer to FetchPosition;
    /// the model's state is null until then.
    /// </summary>
    private ExplorationState Position => _model.ExplorationState!;

    /// <summary>
    /// Nothing is polled here; events, answers and routines move the controller.
    /// </summary>
    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private static string Localize(string? key) => LocalizationManager.GetLocalizedValue(key ?? "");

    private static void PlayTransition(AudioEvents.Exploration.Transition transition) => AudioPlayer.PlayOnce(AudioEvents.Exploration.GetTransition(transition));

    private static void SetLoadingScreen(LoadingView.Payload payload) => ApplicationFacade.GetEventBus<NavigationEventBus>().SetLoadingScreenType.Invoke(payload);

    private void OnInitData() => FetchPosition(then: null);

    /// <summary>
    /// On failure the same request is offered again with the same continuation, so that then runs
    /// only after a position has been taken.
    /// </summary>
    private void FetchPosition(Action? then) => Backend.GetExplorationData(new GetExplorationDataRequestV2())
        .AddFulfilled(answer =>
        {
            TakePosition(answer.ExplorationState);
            then?.Invoke();
        })
        .AddFailed(error => NetworkUtil.AskAgain(error, () => FetchPosition(then)));

    private void TakePosition(ExplorationState position)
    {
        _model.SetCurrentExplorationState(position);
        // Comes with each new position, since the bundles to keep depend on the chapter.
        ExplorationBundles.ValidateBundleCache(position);
    }

    private void OnRegionIdChanged()
    {
        // For a region without an image, the picture loaded before stays in the application model.
        if (_model.GetCurrentRegionData()?.LoadingImageName is { Length: > 0 } image)
        {
            AssetManager.GetAsset<GameObject>($"tex_transition_{image}", $"transition/{image}")
                .AddFulfilled(static picture => ApplicationFacade.GetModel<ApplicationModel>().RegionLoadingImage = picture);
        }
    }

    // Opening the map.

    private void LoadExplorationScene()
    {
        // While the map is closed, only the popup appears and nothing is loaded.
        if (!_model.CanEnterExploration())
        {
            VuzezovidTimerOngoingPopupHandler.Show();
            return;
        }

        // A transition left from an earlier visit would make ExecuteChapterChange take this
        // opening for the arrival in a new chapter, and it would then wait for an animation
        // instead of going on.
        _model.ResetTransitionAndDestination();
        SetChapterLoadingScreen();
        var loading = Navigation.LoadMenuViewsWith<RootExplorationView>(removeLoadScreen: true, coversWay: true);
        loading.AddFulfilled(_ => OnExplorationLoaded());
        ApplicationFacade.GetEventBus<ApplicationEventBus>().LoadingMonitorPromise.Invoke(loading);
        PlayTransition(AudioEvents.Exploration.Transition.HomeToChapter);
    }

    private void ReturnToBattle()
    {
        // Noted before loading, because the battle can be opened only when the map is in sight, at
        // the end of ExecuteChapterChange.
        _isReturningToBattle = true;
        LoadExplorationScene();
    }

    /// <summary>Exchanges the scene under the open map for that of the current position.</summary>
    private void ChangeScene()
    {
        // Connected before the change is asked for, so that a scene that is ready at once isn't
        // missed, and only once, so that later changes don't call it again.
        _events.OnExplorationSceneChanged.ConnectOnce(OnExplorationLoaded);
        _events.ChangeExplorationScene.Invoke();
    }

    private void SetCurrentChapterLoadingScreen()
    {
        // For any other type the loading screen stays as it was set.
        switch (Battle.SetupInfo.Type)
        {
            case BattleType.PvP or BattleType.WorldAlpha or BattleType.DefenseTest:
                SetLoadingScreen(new LoadingView.Payload(LoadingView.LoadingBarType.Text));
                break;
            case BattleType.Exploration or BattleType.Alpha:
                SetChapterLoadingScreen();
                break;
        }
    }

    private void SetChapterLoadingScreen()
    {
        // The node being played counts too: with 4 of 10 behind, it says 5/10. With all 10 behind,
        // the minimum keeps it at 10/10 instead of 11/10.
        _model.GetRegionProgress(out var behind, out var nodeCount);
        SetLoadingScreen(new LoadingView.Payload(
            LoadingView.LoadingBarType.Text,
            LoadingView.LoadingScreenType.Region,
            LoadingView.ContentType.Region,
            Localize(_model.GetCurrentRegionData()?.Name),
            $"{Math.Min(behind + 1, nodeCount)}/{nodeCount}",
            Localize(_model.GetCurrentChapterData()?.NameLocKey)));
    }

    private void OnExplorationLoaded()
    {
        Navigation.ShowLoadingScreen(false);
        // The loading screen goes in any case, but nothing more happens when the player is no
        // longer on the map.
        if (!_model.IsInExplorationView)
        {
            return;
        }

        // Rewards that play or are about to play come first. Then the chapter goes on once their
        // view has been removed.
        if (ApplicationFacade.GetModel<RewardSequenceModel>() is { SequenceWillPlay: false, IsPlayingSequence: false })
        {
            OnceInSight(ExecuteChapterChange);
        }
        else
        {
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().ViewRemoved.ConnectOnce(() => OnceInSight(ExecuteChapterChange));
        }
    }

    /// <summary>A late answer calls nobody back from a screen above the map, nor does it show him anything there.</summary>
    private void OnceInSight(Action goOn)
    {
        // In sight, the step runs at once within this call. Otherwise it is looked for in each
        // frame, and dropped for good when the player leaves the map.
        if (IsInSight)
        {
            goOn();
            return;
        }

        RuntimeHook.StartRoutine(Wait());

        IEnumerator Wait()
        {
            while (_model.IsInExplorationView && !IsInSight)
            {
                yield return null;
            }

            // The loop also ends when the map has been left, and then nothing may follow.
            if (_model.IsInExplorationView)
            {
                goOn();
            }
        }
    }

    /// <summary>A new chapter is shown first; the end of its path's animation goes on.</summary>
    private void ExecuteChapterChange()
    {
        if (!_model.IsInExplorationView)
        {
            return;
        }

        // Both conditions are read before the event, whose listeners may change the transition. A
        // chapter counts as new when the scene was just exchanged for it or when the player stands
        // at its beginning.
        var circumstance = _model.GetEnterChapterCircumstances();
        var isNewChapter = _model.SceneTransitionState == ChapterTransitionState.GoingToNewChapter || circumstance == EnterChapterCircumstance.Beginning;
        _events.ChapterTransition.Invoke(_model.SceneTransitionState, circumstance);
        if (!isNewChapter)
        {
            ExecuteNextAction();
        }

        if (_lostBattle is { } lost)
        {
            // Cleared first, so that one defeat brings one advice, however often the map is
            // loaded.
            _lostBattle = null;
            DefeatAdvice.Offer(lost, OpenBattle);
        }

        // Asked only after ExecuteNextAction: a started node without a dialogue has by then moved
        // on to PreBattleDialogueSeen within the same call, and its battle can open at once.
        if (_isReturningToBattle && Position.CurrentNodeState == NodeState.PreBattleDialogueSeen)
        {
            OpenBattle();
        }

        _isReturningToBattle = false;
    }

    private void OnVisualEvent(ExplorationVisualEventType type)
    {
        if (!_model.IsInExplorationView)
        {
            return;
        }

        // A change of chapter passes through here in order. GoToDestination sets InCurrentChapter,
        // the end of the fade turns it into GoingToNewChapter and exchanges the scene, and the end
        // of the camera's flight resets it. The same event in another state does nothing, while
        // the end of a path counts in all of them.
        switch (type, _model.SceneTransitionState)
        {
            case (ExplorationVisualEventType.CameraInAnimationEnd, ChapterTransitionState.GoingToNewChapter):
                _model.ResetTransitionAndDestination();
                break;
            case (ExplorationVisualEventType.FadeToBlackEnd, ChapterTransitionState.InCurrentChapter):
                _model.IncrementTransitionState(ChapterTransitionState.GoingToNewChapter);
                ChangeScene();
                break;
            case (ExplorationVisualEventType.PathProgressEnd or ExplorationVisualEventType.PathRevealEnd, _):
                ExecuteNextAction();
                _tutorialEvents.AnimationDone.Invoke();
                break;
        }
    }

    // The steps of one node.

    private void ExecuteNextAction()
    {
        // PreBattleDialogueSeen has no case, because there the player's tap on the node goes on.
        // NotStarted has none either.
        switch (Position.CurrentNodeState)
        {
            case NodeState.Started:
                StartDialogue(DialogueTiming.BeforeBattle);
                break;
            case NodeState.BattleWon:
                StartDialogue(DialogueTiming.AfterBattle);
                break;
            case NodeState.PostBattleDialogueSeen:
                // The state is moved on before the call repeats itself, or it would come back to
                // this case without end.
                _model.SetCurrentNodeState(NodeState.RewardCollected);
                _events.CompleteNodeVisual.Invoke(Position);
                ExecuteNextAction();
                break;
            // Complete is accepted too, so that a map opened again after an unanswered request can
            // ask once more. The condition holds for both states.
            case NodeState.RewardCollected or NodeState.Complete when !_waitingForNextNodeValidation:
                _model.SetCurrentNodeState(NodeState.Complete);
                ValidateNextNode();
                break;
        }
    }

    private void StartDialogue(DialogueTiming timing)
    {
        // Set before the view opens, and also before the direct call below, as OnDialogueOver
        // tells by it whether the dialogue belongs to this controller.
        _openDialogue = timing;
        _model.CurrentDialogueData = _model.GetDialogueData(Position, timing);
        if (_model.CurrentDialogueData is { DialogueParts.Count: > 0 })
        {
            // A tap made too early counts only before a battle. Without a scene, or without a node
            // at that index, the comparison with true gives false.
            _isBattleWanted = timing == DialogueTiming.BeforeBattle && Scene?.Nodes.ElementAtOrDefault(Position.CurrentNodeIndex)?.TakeEarlyTap() == true;
            Navigation.GoToView<DialogueView>();
        }
        else
        {
            // A node without a dialogue is treated as if it had just been heard, so its state
            // still moves on.
            OnDialogueOver();
        }
    }

    private void OnDialogueOver()
    {
        if (_openDialogue is not { } timing)
        {
            // Those of the quests never come again.
            if (_model.CurrentDialogueData is { } talk && (talk == _model.GetTalkAtHome() || talk == _model.GetVictoryTalk()))
            {
                _model.NoteHeard();
            }

            return;
        }

        // Cleared before anything follows, so that the end of a later dialogue from elsewhere
        // isn't taken for the end of this one.
        _openDialogue = null;
        _model.NoteHeard();
        // The state must still fit the timing. If a newer position has been taken while the
        // dialogue was open, its end changes no state.
        switch (timing, _model.ExplorationState?.CurrentNodeState)
        {
            case (DialogueTiming.BeforeBattle, NodeState.Started):
                _model.SetCurrentNodeState(NodeState.PreBattleDialogueSeen);
                _tutorialEvents.AnimationDone.Invoke();
                OpenWantedBattle();
                break;
            case (DialogueTiming.AfterBattle, NodeState.BattleWon):
                _model.SetCurrentNodeState(NodeState.PostBattleDialogueSeen);
                ExecuteNextAction();
                break;
        }
    }

    /// <summary>Lessons lead to the battle themselves.</summary>
    private void OpenWantedBattle()
    {
        // Read before it is cleared, so that a tap opens one battle at most and a wish that
        // couldn't be met doesn't linger.
        var isWanted = _isBattleWanted && _model.IsInExplorationView && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive();
        _isBattleWanted = false;
        if (isWanted)
        {
            OpenBattle();
        }
    }

    private void OnNodeSelected(ExplorationNode node)
    {
        // Before the dialogue has been heard, and after the battle has been won, taps on nodes
        // lead nowhere.
        if (Position.CurrentNodeState != NodeState.PreBattleDialogueSeen)
        {
            return;
        }

        // With the current node at index 3, a tap on 1 tells that it is won and a tap on 5 that it
        // lies ahead; only 3 opens the battle.
        if (node.NodeIndex != Position.CurrentNodeIndex)
        {
            PointToCurrentNode(isBehind: node.NodeIndex < Position.CurrentNodeIndex);
            return;
        }

        OpenBattle();
    }

    private void OpenBattle()
    {
        // The battle model is filled first, because both ways below lead on to the same battle.
        SetupBattle();
        // At this step of the tutorial the info view is left out, so the team is taken here from
        // the first of the player's teams.
        if (ApplicationFacade.GetModel<TutorialsModel>().IsAtStep(TutorialsModel.BasicTutorialId, TutorialsModel.TutorialStepTapNode2))
        {
            var player = ApplicationFacade.GetModel<PlayerModel>();
            Battle.PlayerTeam = BattleUtil.GetBattleTeamsFromPlayerTeamData(player.GetTeams(), player.Dragons.PlayerDragons.GetValueOrDefault)[0];
            ApplicationFacade.GetEventBus<BattleEventBus>().GoToTutorialBattle.Invoke();
        }
        else
        {
            Navigation.AddView<BattleInfoView>();
        }
    }

    private void PointToCurrentNode(bool isBehind)
    {
        // The number put into the text is that of the current node, counted from one through the
        // region, and not that of the node tapped: with 4 behind, it is 5.
        _model.GetRegionProgress(out var behind, out _);
        var text = LocalizationManager.GetLocalizedValue(isBehind ? "map_node_won" : "map_node_ahead");
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Numbers.Fill(text, behind + 1));
    }

    private void SetupBattle()
    {
        // Needs a current region and, further down, battle data for the current node. Only an
        // alpha takes over the damage dealt so far; any other battle begins with 0.
        var (region, isAlpha) = (_model.GetCurrentRegionData()!, _model.IsCurrentNodeAlpha());
        _model.GetRegionProgress(out var behind, out var nodeCount);
        Battle.SetupBattle(new BattleModel.BattleSetupInfo
        {
            Type = isAlpha ? BattleType.Alpha : BattleType.Exploration,
            Category = Position.CurrentRegionNumber.ToString(CultureInfo.InvariantCulture),
            BattleId = _model.GetCurrentNode()?.Id ?? "",
            AlphaDamageDealt = isAlpha ? Position.AlphaDamageDealt : 0,
            RewardsToGive = _model.GetCurrentNodeRewardData(),
            EnergyCost = new BattleModel.BattleEnergyCost(ResourceType.PuzzleEnergy, _model.GetCurrentEnergyCost()),
            GraphicSetting = (BattleModel.DifficultyGraphicSetting)ExplorationUtil.GetGraphicSetting(Position),
            BattleTitle = Localize(region.Name),
            EnvironmentId = ExplorationUtil.GetEnvironmentIdString(region.EnvironmentId),
            BattleProgress = new BattleModel.BattleProgress(behind + 1, nodeCount),
            ValidTiles = BattleUtil.GetExplorationTiles(Position),
        });
        Battle.SetRawBattleData(_model.GetCurrentNodeBattleData()!);
    }

    /// <summary>The player may have gone on from another device while this one slept.</summary>
    private void OnBattleRefused() => Backend.GetExplorationData(new GetExplorationDataRequestV2()).AddFulfilled(answer =>
    {
        // Where the server still has the same battle waiting, the refusal had another cause and
        // the position stays. Nor is it exchanged beneath a battle that is being fought.
        if (IsStillAhead(answer.ExplorationState) || ScreenGate.IsFighting)
        {
            return;
        }

        // Taken even when the map is closed; only what is shown depends on the open map.
        TakePosition(answer.ExplorationState);
        if (_model.IsInExplorationView)
        {
            Navigation.RemoveView<BattleInfoView>();
            ShowPosition();
        }
    });

    /// <summary>Whether the battle of the node where the game sees the player waits for him on the server too.</summary>
    private bool IsStillAhead(ExplorationState known) => known.CurrentNodeState < NodeState.BattleWon
        && ExplorationModelV2.PlaceOf(known) == ExplorationModelV2.PlaceOf(Position);

    private void OnBattleOver(bool victory)
    {
        // Null when there is nothing to advise on, and this also replaces whatever an earlier
        // battle had left.
        _lostBattle = LostBattle.Remember(Battle);
        // A victory lifts the bar. A defeat sets it if it was remembered, and otherwise leaves it
        // as it was: barred stays barred, free stays free.
        _model.IsBarred = !victory && (_model.IsBarred || _lostBattle != null);
        // Relies on the order of the states; a node that hasn't been started can't be won.
        if (victory && Position.CurrentNodeState > NodeState.NotStarted)
        {
            _model.SetCurrentNodeState(NodeState.BattleWon);
        }
    }

    // The way to the next node.

    private void ValidateNextNode()
    {
        // Set before the request and again by each retry, which comes back through this method, so
        // that the lock holds until there is a final answer.
        _waitingForNextNodeValidation = true;
        Backend.NextExplorationNode(new NextExplorationNodeRequest
        {
            Mode = Position.CurrentExplorationMode,
            RegionNumber = Position.CurrentRegionNumber,
            ChapterIndex = Position.CurrentChapterIndex,
            NodeIndex = Position.CurrentNodeIndex,
            CurrentNodeState = Position.CurrentNodeState,
        })
            .AddFulfilled(OnNextNodeValidated)
            .AddFailed(error => NetworkUtil.HandleWithRetryWithServerError(error, OnNextNodeRefused, ValidateNextNode));
    }

    /// <summary>The server sees the player elsewhere, and it is right.</summary>
    private void OnNextNodeRefused() => FetchPosition(then: () =>
    {
        // Released only now that the position is the server's. Earlier, ExecuteNextAction could
        // have sent the refused request once more.
        _waitingForNextNodeValidation = false;
        if (_model.IsInExplorationView)
        {
            ShowPosition();
        }
    });

    /// <summary>Leads an open map to where the player is, or out of it when that is still closed.</summary>
    private void ShowPosition()
    {
        if (_model.CanEnterExploration())
        {
            ChangeScene();
        }
        else
        {
            GoHomeToWait();
        }
    }

    private void GoHomeToWait()
    {
        SetLoadingScreen(new LoadingView.Payload(LoadingView.LoadingBarType.Text));
        // Asked before the home view loads, since the talk may already have been heard when the
        // callback runs. Where a talk waits at home, it takes the place of the popup.
        var isAnnounced = _model.GetTalkAtHome() != null;
        Navigation.LoadMenuViewsWith<HomeView>(removeLoadScreen: true, coversWay: true).AddFulfilled(_ =>
        {
            Navigation.ShowLoadingScreen(false);
            if (!isAnnounced)
            {
                VuzezovidTimerOngoingPopupHandler.Show();
            }
        });
    }

    private void OnNextNodeValidated(NextExplorationNodeResponse answer)
    {
        _waitingForNextNodeValidation = false;
        _model.SetNextExplorationStates(answer.NewExplorationState);
        // The destination is worked out before the next line moves the model on, while the old
        // position is still there to tell a new node from a new chapter or region. From then on
        // Position is the new place, and the bundles are checked against that.
        _model.Destination = _model.GoneTo(answer.NewExplorationState);
        _model.UpdateCurrentExplorationState();
        ExplorationBundles.ValidateBundleCache(Position);
        // With the map closed, the model has still moved on, and the next opening starts from
        // there.
        if (_model.IsInExplorationView)
        {
            OnceInSight(GoToDestination);
        }
    }

    private void GoToDestination()
    {
        // Comes before the destination is looked at, because the new place may be closed for now,
        // however near it lies.
        if (!_model.CanEnterExploration())
        {
            GoHomeToWait();
        }
        else if (_model.Destination == RegionDestination.NewNode)
        {
            // The node lies in the same scene, so nothing is loaded. The end of the path's
            // animation leads through OnVisualEvent back to ExecuteNextAction, now for the new
            // node.
            _events.GoToNextNodeVisual.Invoke(Position);
        }
        else
        {
            // Whatever else it is, such as a region of the second mode that needs no waiting, it lies in another scene.
            _model.Destination = _model.Destination == RegionDestination.NewChapter ? RegionDestination.NewChapter : RegionDestination.NewRegion;
            // Must be set before the transition is announced: OnVisualEvent exchanges the scene at
            // the end of the fade only in this state.
            _model.IncrementTransitionState(ChapterTransitionState.InCurrentChapter);
            _events.ChapterTransition.Invoke(_model.SceneTransitionState, _model.GetEnterChapterCircumstances());
            PlayTransition(AudioEvents.Exploration.Transition.ChapterToChapter);
        }
    }
}
