using Kelvar.Core;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Plays the short messages that float over every screen, any number of them at a time.</summary>
public sealed class FloatingNotificationController : IController
{
    private const string TemplateName = "prefab_floating_message";

    private readonly FloatingNotificationModel _model = ApplicationFacade.GetModel<FloatingNotificationModel>();
    private readonly FloatingNotificationEventBus _eventBus = ApplicationFacade.GetEventBus<FloatingNotificationEventBus>();
    private readonly BusConnections _connections = new();
    private bool _isAsking;

    /// <summary>Was open when the latest news came, which may be about it.</summary>
    private object? _popupOfNews;

    public FloatingNotificationController()
    {
        _model.NotificationPool = new GenericPool<FloatingNotification>(
            () => _model.NotificationTemplate!.Instantiate(_model.NotificationRoot, active: false), taken => taken.Transform.SetAsLastSibling(), null, 0);
        _connections.Connect(_eventBus.ShowNotification, OnAddNotification);
        _connections.Connect(_eventBus.ClearNotifications, OnClearNotifications);
        _connections.Connect(ApplicationFacade.GetEventBus<TutorialsEventBus>().FtueViewLoaded, MakeRoom);
    }

    private static KelvarNavigationModel Navigation => ApplicationFacade.GetModel<KelvarNavigationModel>();

    private static object? CurrentPopup => Navigation.CurrentPopup?.CurrentHandler;

    /// <summary>Who fights or chooses a team looks at the enemies, who opens rewards at those, and who draws at what he may win. The quests leave no room between them.</summary>
    private bool IsSomethingElseToRead => Navigation.CurrentTopBanner is { GameObject.Active: true }
        || Navigation.CurrentView is BattleView or BattleInfoView or EditDefenseTeamView or RewardSequenceView or TieredQuestView or ShopGachaView or GachaView or DraftBoxView
        || Navigation.IsViewLoaded<DialogueView>()
        || IsTalkAboutToBegin
        || CorePopup.OpenCount > 0
        || (CurrentPopup is { } popup && popup != _popupOfNews);

    /// <summary>Whoever comes to the map sees his way there first. News would only flash up until somebody speaks.</summary>
    private static bool IsTalkAboutToBegin => Navigation.CurrentView is RootExplorationView
        && ApplicationFacade.GetModel<ExplorationModelV2>() is var map
        && (map.GetVictoryTalk() != null || map.IsTalkAhead());

    /// <summary>A step of the boot.</summary>
    public static void CreateNotificationRoot()
    {
        var root = new GameObject("FloatingNotification", ApplicationFacade.GetModel<KelvarNavigationModel>().ContextRoot) { Layer = RenderLayers.Of("UI") };
        var canvas = root.AddComponent<Canvas>();
        (canvas.SortingLayer, canvas.SortingOrder) = (SortingLayer.FloatingNotifications, 101);
        var model = ApplicationFacade.GetModel<FloatingNotificationModel>();
        model.NotificationRoot = root.Transform;
        model.NotificationTemplate = AssetManager.GetAssetSync<FloatingNotification>(TemplateName, "ui/core");
    }

    public void Update()
    {
        if (Stage.Current.Pointer.WentDown)
        {
            // A quick hand may have its answer in the very frame of its touch. And who strokes a dragon on and on still reads what that has brought.
            MakeRoom(static job => job is { IsSeen: true, Parameters.IsBelowDragon: false });
        }

        GiveWayToTooltip();
        if (_model.NotificationJobs.Count > 0)
        {
            LeaveWithScreen();
            MakeNewsWait();
        }

        for (var i = _model.NotificationJobs.Count - 1; i >= 0; i--)
        {
            if (!_model.NotificationJobs[i].MoveNext())
            {
                _model.NotificationJobs.RemoveAt(i);
            }
        }

        ShowNews();
    }

    public void Dispose() => _connections.Dispose();

    private void OnAddNotification(FloatingNotification.Parameters parameters)
    {
        if (parameters.IsNews && Navigation.CurrentView is BattleView)
        {
            (_model.WaitingNews, _popupOfNews) = (parameters, CurrentPopup);
            return;
        }

        if (parameters.InterruptOthers)
        {
            SetNewsAside();
            _eventBus.ClearNotifications.Invoke();
        }

        if (parameters is { IsInSky: true, IsNews: false })
        {
            // The lesson that may stand there has been followed, or the player has asked about something else.
            ApplicationFacade.GetEventBus<TutorialsEventBus>().LookedAround.Invoke();
        }

        if (parameters.IsNews)
        {
            (_model.WaitingNews, _popupOfNews) = (parameters, CurrentPopup);
            ShowNews();
        }
        else
        {
            Play(parameters);
        }
    }

    private void Play(FloatingNotification.Parameters parameters)
    {
        if (_model.NotificationTemplate != null)
        {
            _model.NotificationJobs.Add(new FloatingNotificationModel.Job(parameters, _model.NotificationPool!));
        }
    }

    private void ShowNews()
    {
        if (_model.WaitingNews is { } news && _model.NotificationJobs.Count == 0 && Navigation.NavigationQueue.Count == 0 && !IsSomethingElseToRead)
        {
            _model.WaitingNews = null;
            Play(news);
        }
    }

    /// <summary>They come again when what takes their place is gone, unless there was time enough to read them.</summary>
    private void SetNewsAside() =>
        _model.WaitingNews ??= _model.NotificationJobs.Find(static job => job is { Parameters.IsNews: true, IsRead: false, IsLeaving: false })?.SetAside();

    /// <summary>Whoever goes on has read it, and may have put right by now what it is about. News stay, for they are told nowhere else.</summary>
    private void MakeRoom() => MakeRoom(static _ => true);

    private void MakeRoom(Predicate<FloatingNotificationModel.Job> isOld) =>
        _model.NotificationJobs.FindAll(job => !job.Parameters.IsNews && isOld(job)).ForEach(static job => job.GiveWay());

    /// <summary>Whoever asks about something wants to read all of the answer.</summary>
    private void GiveWayToTooltip()
    {
        var isAsking = Navigation.IsToolTipDisplayed();
        if (isAsking && !_isAsking)
        {
            MakeRoom();
        }

        _isAsking = isAsking;
    }

    /// <summary>Whatever stayed would cover what the player looks at next. Only news come again, at a place that suits the new screen.</summary>
    private void LeaveWithScreen()
    {
        var navigation = Navigation;
        var place = CorePopup.Topmost ?? (object?)navigation.CurrentPopup ?? navigation.ViewStack.FirstOrDefault(static view => view.TakesFocus);
        foreach (var job in _model.NotificationJobs)
        {
            if (job.Place != null && job.Place != place)
            {
                if (job.Parameters is { IsNews: true, IsTip: false })
                {
                    SetNewsAside();
                    job.Leave();
                }
                else
                {
                    job.GiveWay();
                }
            }
            else if (navigation.NavigationQueue.Count == 0 && job.Place != place)
            {
                job.Place = place;
                job.NotificationInstance.Arrange();
            }
        }
    }

    private void MakeNewsWait()
    {
        if (IsSomethingElseToRead)
        {
            SetNewsAside();
            _model.NotificationJobs.FindAll(static job => job.Parameters.IsNews).ForEach(static job => job.Leave());
        }
    }

    private void OnClearNotifications()
    {
        _model.NotificationJobs.ForEach(job => job.Interrupt());
        _model.NotificationJobs.Clear();
    }
}
