/*
 * Answers the events of NurturingEventBus. The selection lives in NurturingModel, while releases,
 * level-ups and trainings go to the backend. Releases and trainings are paid for through Spend
 * first; then all three pass through Send, which takes the answer into the player's state before
 * it agrees its Question. What follows compares the dragon from before with the one from after and
 * hands the result to Celebrate. A release that brings enough experience goes straight on to a
 * level-up.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Keeps the selection of dragons to release, and sends releases, new levels and trainings to the server, one at a time.</summary>
public sealed class NurturingController : IController
{
    private readonly BusConnections _connections = new();
    private readonly NurturingEventBus _events = ApplicationFacade.GetEventBus<NurturingEventBus>();
    /// <summary>
    /// Held while an answer is awaited. The Send that creates the Question checks it; the one that
    /// does the asking does not, so a retry is not refused by it.
    /// </summary>
    private readonly LeasedSwitch _sending = new();

    public NurturingController()
    {
        _connections.Connect(_events.OpenNurturing, OpenNurturing);
        _connections.Connect(_events.LeaveNurturing, OnLeaveNurturing);
        _connections.Connect(_events.ReleaseDragons, ValidateReleaseDragons);
        _connections.Connect(_events.LevelUpDragon, OnLevelUpDragon);
        _connections.Connect(_events.RankUpDragon, ValidateTrainDragon);
        _connections.Connect(_events.DragonSelected, OnDragonSelected);
        _connections.Connect(_events.SequenceComplete, ClearSelection);
        _connections.Connect(_events.OpenSelection, ClearSelection);
        _connections.Connect(_events.CloseSelection, ClearSelection);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static NurturingModel Model => ApplicationFacade.GetModel<NurturingModel>();

    private static IBackend Backend => ApplicationFacade.GetManager<IBackend>();

    private static NavigationEventBus NavigationEvents => ApplicationFacade.GetEventBus<NavigationEventBus>();

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private static void ClearSelection() => Model.ConsumedDragons.Clear();

    private void OpenNurturing(string dragonUidOrId, bool removeLoading)
    {
        Model.Clear();
        // The argument may be the uid of an owned dragon or the id of a kind. For a kind, a dragon
        // is made up with a new uid, which matches none that the player owns, so that the screen
        // has something to show.
        Model.CurrentPlayerDragonData = Player.Dragons.PlayerDragons.GetValueOrDefault(dragonUidOrId)
            ?? new PlayerDragonData { Uid = Guid.NewGuid().ToString(), Id = dragonUidOrId, TrustPoints = Player.GetTrustPoints(dragonUidOrId) };
        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        if (navigation.Model.CurrentView is NurturingView)
        {
            _events.DragonUpdated.Invoke();
        }

        var needsScenes = navigation.Model.NurturingScene == null;
        if (!needsScenes && navigation.Model.CurrentView is BattleInfoView)
        {
            // The battle that he prepares is still there when he comes back.
            navigation.AddView<NurturingView>();
            return;
        }

        var loading = navigation.LoadMenuViewsWith<NurturingView>(removeLoading, coversWay: needsScenes);
        // A load that has already ended needs no loading bar, and there would be nothing left to
        // monitor.
        if (needsScenes && !loading.IsDone)
        {
            loading.AddFulfilled(_ => navigation.ShowLoadingScreen(false));
            NavigationEvents.SetLoadingScreenType.Invoke(new(LoadingView.LoadingBarType.Text));
            ApplicationFacade.GetEventBus<ApplicationEventBus>().LoadingMonitorPromise.Invoke(loading);
        }
    }

    /// <summary>What doesn't arrive is sent again after the next visit.</summary>
    private static void OnLeaveNurturing()
    {
        // A copy, because more may be petted before the answer comes. If a and b were sent and c
        // was added since, success removes a and b, and c waits for the next time.
        List<string> petted = [.. Model.PetDragonUids];
        Backend.EndNurturing(new() { Dragons = petted }).AddFulfilled(_ => Model.PetDragonUids.RemoveAll(petted.Contains));
    }

    private static void SetResources(List<ResourceData> resources)
    {
        // Read before the resources are set, as setting them may raise the level that is compared
        // below.
        var level = Player.GetCurrentLevel();
        LevelUp.ExpectGifts(resources);
        Player.SetResources(resources);
        if (Player.GetCurrentLevel() != level)
        {
            ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.MessageCenter);
            ApplicationFacade.GetEventBus<AnalyticsEventBus>().PlayerLevelUp.Invoke();
        }
    }

    /// <summary>The server has done the same with the teams that it knows, but the player may have changed them since.</summary>
    private static void RemoveGoneFromTeams(List<string> released)
    {
        // Being on the released list is not enough: a dragon that the player still owns after the
        // answer was spared, and keeps its place.
        bool IsGone(PlayerTeamData.Member member) => released.Contains(member.Uid) && !Player.Dragons.ContainsKey(member.Uid);

        // Sum goes through all teams, where Any would stop at the first that lost a member and
        // leave the others uncleaned. One save then covers them.
        if (Player.GetTeams().Sum(team => team.Dragons.RemoveAll(IsGone)) > 0)
        {
            ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
        }

        // Without private arena data this compares null with 0, which is false, so nothing is
        // saved.
        if (Player.ArenaData.Private?.DefensiveTeam.RemoveAll(IsGone) > 0)
        {
            ApplicationFacade.GetEventBus<ArenaEventBus>().SaveDefenseTeam.Invoke();
        }
    }

    /// <summary>Only the care screen has a show for it. Anywhere else the result is dropped, or it would be told at the next visit.</summary>
    /// <returns>Whether it is shown.</returns>
    private static bool Celebrate(PlayerDragonData old, BusEvent sequence)
    {
        var now = Player.Dragons[old.Uid];
        var result = LevelUpInfo.Between(old, now);
        // Adds to what OnReleased may have left here. If a release raised the power from 500 to
        // 520 and the level-up then to 560, 20 is waiting, 40 is added, and the show tells of 60.
        Model.LevelUpInformation = result with
        {
            DragonUid = now.Level > old.Level || result.RankedUp ? now.Uid : null,
            AbilityUpgraded = result.AbilityUpgraded || Model.LevelUpInformation.AbilityUpgraded,
            PowerDifference = result.PowerDifference + Model.LevelUpInformation.PowerDifference,
        };
        var isShown = Model.CurrentPlayerDragonData?.Uid == now.Uid && ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentView is NurturingView;
        if (isShown)
        {
            Model.CurrentPlayerDragonData = now;
            NurturingUtils.TrackFeature(now);
            sequence.Invoke();
        }
        else
        {
            Model.ResetLevelUpInfo();
        }

        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        return isShown;
    }

    /// <summary>Remembers the player's level and where he is before a deed that may raise it.</summary>
    /// <returns>Tells of a new level, after the dragon's star. The care screen does so itself, after its show.</returns>
    private static Action PrepareToTellLevel()
    {
        // Taken now, since the answer to the deed will have changed the level, and perhaps the
        // player's place, by the time the returned action runs.
        var (before, energy, isStillThere) = (Player.GetCurrentLevel(), Player.GetResourceAmount(ResourceType.PuzzleEnergy), ScreenGate.RememberPlace());
        return () =>
        {
            var level = Player.GetCurrentLevel();
            if (level <= before)
            {
                return;
            }

            // Without a coming star the question is already agreed, so the level is told at once.
            // Finally is used because the level must be told however the star's popup ends.
            var star = ApplicationFacade.GetModel<KelvarNavigationModel>().ComingPopups.OfType<RankUpPopupHandler>().LastOrDefault();
            (star?.Question ?? Question.Agreed()).Finally(() =>
            {
                if (isStillThere())
                {
                    Show();
                }
                else
                {
                    // The player has gone elsewhere, so the gate decides when to show it;
                    // CountGifts is what is left to do if it is not shown.
                    ScreenGate.Report(Show, otherwise: LevelUp.CountGifts);
                }
            });

            void Show() => PlayerLevelUpPopupHandler.ShowPopup(PlayerLevelUpPopupHandler.GetLevelUpPayload(level, before, energy), fromBattle: false);
        };
    }

    private void OnDragonSelected(string dragonUid, DragonCardUI card)
    {
        // Made anew at each tap, so Remove finds an earlier choice only if the two compare by
        // value.
        var chosen = new ConsumedDragonIds(dragonUid, Player.GetDragonId(dragonUid));
        if (Model.ConsumedDragons.Remove(chosen))
        {
            card.Checkmark.HideAndReset();
        }
        else if (Model.ConsumedDragons.Count < OrvaneConfig.LoadedConfig?.NurturingConfig?.ReleasingDragonsMaxCount)
        {
            Model.ConsumedDragons.Add(chosen);
            card.Checkmark.Show();
        }
        else
        {
            // With a limit of 10, the tenth is taken at a count of 9 and the eleventh ends here.
            // So does any choice while no config is loaded, since a comparison with null is false.
            _events.MaxSelectionReached.Invoke();
        }
    }

    private void ValidateReleaseDragons(string dragonUid, List<ConsumedDragonIds> selectedDragons)
    {
        // On his way for fish the player leaves this screen, which then forgets who was chosen.
        var (dragon, chosen) = (Player.Dragons[dragonUid], selectedDragons.ToList());
        // The UI stays locked through payment and release together. The dragon was read before, so
        // it serves as the old state for the later comparison.
        _events.LockUi.HoldDuring(Spend.Fish(ReleasePreview.GetCost(dragon, chosen.Count)).Then(() => OnReleaseDragons(dragon, chosen)));
    }

    private void OnReleaseDragons(PlayerDragonData old, List<ConsumedDragonIds> chosen)
    {
        var uids = chosen.ConvertAll(static dragon => dragon.DragonUid);
        Send(() => Backend.ReleaseDragons(new() { Dragon = old.Uid, ConsumedDragons = uids }), static answer =>
        {
            Player.SetResources(answer.UpdatedResources);
            Player.SetDragons(answer.UpdatedDragons);
        }).Then(() =>
        {
            Model.ReleasedDragons = chosen;
            Protege.Adopt(old);
            // Comes before OnReleased, which may start a level-up; Send saves the teams first, and
            // they should no longer name those who are gone.
            RemoveGoneFromTeams(uids);
            OnReleased(old);
        });
    }

    private void OnReleased(PlayerDragonData old)
    {
        var now = Player.Dragons[old.Uid];
        // Walks the levels with the experience now held. If that reaches beyond the present level,
        // the server is asked for the level-up as a second request.
        if (LevelWalk.Of(DatabaseManager.Content, now.Data!, now, now.ExpPoints).Level > now.Level)
        {
            // The level-up takes the dragon as it is after the release for its old state, so what
            // the release itself changed has to be kept here for Celebrate to add.
            Model.LevelUpInformation = new() { AbilityUpgraded = now.AbilityRank > old.AbilityRank, PowerDifference = now.GetPowerRating() - old.GetPowerRating() };
            _events.LevelUpDragon.Invoke(now.Uid);
        }
        else
        {
            Celebrate(old, _events.BeginReleaseCardsSequence);
        }
    }

    private void OnLevelUpDragon(string dragonUid)
    {
        var (old, tellLevel) = (Player.Dragons[dragonUid], PrepareToTellLevel());
        Send(() => Backend.LevelUpDragon(new() { Dragon = dragonUid }), OnLevelUpDragonSuccess).Then(() =>
        {
            if (!Celebrate(old, _events.BeginReleaseCardsSequence))
            {
                tellLevel();
            }

            ApplicationFacade.GetEventBus<TrackingEventBus>().DragonLevelUp.Invoke();
        });
    }

    private void OnLevelUpDragonSuccess(LevelUpDragonResponse answer)
    {
        Player.UpdateDragon(answer.Dragon, updateCache: true);
        // Unlike a release, this goes through SetResources, which notices when the player's own
        // level has risen.
        SetResources(answer.UpdatedResources);
        Player.ShopState = answer.ShopState;
    }

    private void ValidateTrainDragon(string dragonUid, Question training)
    {
        // Another device may have released it while the player was asked.
        if (!Player.Dragons.TryGetValue(dragonUid, out var dragon))
        {
            // Whoever waits for the training must get an end to it, even though nothing was sent.
            training.End(Hindrance.Lost);
            return;
        }

        var (resources, copies) = RankUpInfo.Of(dragon);
        // The resources stand behind a function, so they are asked for after the copies are
        // settled. A hindrance in either ends the training with the same reason.
        _events.LockUi.HoldDuring(Spend.CopiesOf(dragonUid, copies).And(() => Spend.All(resources)).Then(() => OnTrainDragon(dragon, training)).Otherwise(training.End));
    }

    private void OnTrainDragon(PlayerDragonData old, Question training)
    {
        var tellLevel = PrepareToTellLevel();
        Send(() => Backend.RankUpDragon(new() { Dragon = old.Uid }), OnTrainDragonSuccess).Otherwise(training.End).Then(() =>
        {
            var isShown = Celebrate(old, _events.BeginRankUpSequence);
            // Agreed before the level is told: tellLevel looks among the coming popups for the
            // dragon's star, and finds it if those who awaited the training have put it there by
            // then.
            training.Agree();
            if (!isShown)
            {
                tellLevel();
            }

            ApplicationFacade.GetEventBus<TrackingEventBus>().DragonTrain.Invoke();
        });
    }

    private void OnTrainDragonSuccess(RankUpDragonResponse answer)
    {
        SetResources(answer.UpdatedResources);
        Player.SetDragons(answer.Dragon);
        // Null means that the answer says nothing of the teams, and those the player has are kept.
        if (answer.Teams != null)
        {
            Player.TakeServerTeams(answer.Teams);
        }

        if (answer.DefenseTeam != null)
        {
            Player.ArenaData.Private?.DefensiveTeam = answer.DefenseTeam;
        }
    }

    /// <summary>Refused while another answer is awaited.</summary>
    /// <returns>Whether it is done and the player's state up to date, also when the answer was lost and the state had to be fetched.</returns>
    private Question Send<TAnswer>(Func<Promise<TAnswer, BackendError>> ask, Action<TAnswer> take)
    {
        var deed = new Question();
        if (_sending.IsHeld)
        {
            // Ends without calling ask, so no request goes out and the caller's Then does not run.
            deed.End(Hindrance.Refused);
        }
        else
        {
            Send(ask, take, deed);
        }

        return deed;
    }

    /// <summary>
    /// One attempt. A retry comes back here with the same deed and calls ask again for a new
    /// promise, so the caller goes on waiting for one Question however many attempts it takes.
    /// </summary>
    private void Send<TAnswer>(Func<Promise<TAnswer, BackendError>> ask, Action<TAnswer> take, Question deed)
    {
        // The server spares the members of the teams that it knows, and a battle that is being prepared may have a new one.
        ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
        // The switch must be free again by the time the deed is agreed, because a release may
        // start its level-up from there, and Send would refuse it.
        var promise = _sending.HoldUntilAnswered(ask());
        promise.AddFailed(error =>
        {
            NetworkUtil.HandleErrorWithRetry(error, () => Send(ask, take, deed), inBootstrap: false, whenDone: deed.Agree);
            // A server error is final and ends the deed. After other errors it stays open, until a
            // retry succeeds or the state has been fetched and whenDone agrees it.
            if (ErrorModel.IsServerError(error.ErrorType))
            {
                deed.End(Hindrance.Refused);
            }
        });
        promise.AddFulfilled(answer =>
        {
            // Taken before the deed is agreed, as the callers read the new dragon from the
            // player's state straight away.
            take(answer);
            deed.Agree();
        });
        // Locks these four parts of the UI until this attempt is answered; a retry has its own
        // promise and holds them anew.
        Array.ForEach(
            [_events.LockUi, NavigationEvents.EnableTopBannerNotifications, NavigationEvents.SetBottomBarInteractable, NavigationEvents.SetTopBarResourcesLocked],
            part => part.HoldDuring(promise));
    }
}
