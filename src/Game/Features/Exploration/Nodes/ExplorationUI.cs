/*
 * Builds a button for each node of a chapter, lays it over the node's place and passes taps and
 * holds on to the event buses. SetupNodes creates the buttons hidden, and the event for the end of
 * the camera's idle animation shows them. The same bus starts the fades, which OnFrame moves on
 * frame by frame and whose end it reports there. The egg quest has a button of its own, which
 * leads through the payment of energy to a popup and from its answer to the quest bus.
 */
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>What lies over the scene of a chapter: its title, the buttons of its nodes, and the dark between two chapters.</summary>
public sealed partial class ExplorationUI : Component
{
    /// <summary>Whoever sends away the eggs that he has just won isn't ready to pay for more.</summary>
    private const double SecondsToLook = 1;

    private readonly BusConnections _connections = new();
    /// <summary>
    /// Holds the last node first, as they are created in that order. The quest's button isn't among
    /// them, so SetNodesActive leaves it alone.
    /// </summary>
    private readonly List<NodeButton> _nodeButtons = [];

    [Authored] private ExplorationNodeUI _nodeButtonTemplate;
    [Authored] private InfiniteQuestNodeUI _questNodeButtonTemplate;
    [Authored] private RectTransform _nodeButtonsContainer;
    [Authored] private AudioEvent _nodeSelectedSfx;
    [Authored] private GameObject _title;
    [Authored] private Label _regionName;
    [Authored] private Label _chapterName;
    [Authored] private CanvasGroup _fadeCanvas;
    [Authored] private CanvasGroup _clouds;
    [Authored] private float _cameraOutFadeToBlackDuration = 2;
    [Authored] private float _delayBetweenCameraOutAndFadeToBlack = 0.5f;
    [Authored] private float _leavingExplorationFadeToBlackDuration = 1;
    [Authored] private float _fadeFromBlackDuration = 0.5f;

    /// <summary>
    /// None while nothing fades. The darkness then stays as it was last set, which keeps the screen
    /// black between the two fades.
    /// </summary>
    private Fade? _fade;

    private static ExplorationEventBus Events => ApplicationFacade.GetEventBus<ExplorationEventBus>();

    /// <summary>
    /// Looked up afresh at each use, and null where there is no egg quest at the moment.
    /// </summary>
    private static TieredQuestEconomyData? EggQuest => ApplicationFacade.GetModel<TieredQuestsModel>().GetCurrentEggQuestEconomy();

    /// <summary>The buttons stay hidden until the camera has come to rest.</summary>
    public void SetupNodes(IReadOnlyList<ExplorationNode> nodes, InfiniteQuestNode? questNode)
    {
        Clear();

        // Whoever presses slowly there has to get into his first battles all the same.
        var isFirstLesson = ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

        // Nearer nodes lie over farther ones.
        foreach (var node in nodes.Reverse())
        {
            var ui = _nodeButtonTemplate.Instantiate(_nodeButtonsContainer);
            // Counts down while the list grows: of five nodes the first one made is node5 and the
            // last is node1. This needs the list to be empty at the start, which Clear sees to.
            ui.GameObject.Name = $"node{nodes.Count - _nodeButtons.Count}";
            node.Set2DNodeButton(ui);
            ui.NodeButton.Initialize(node.Transform);
            ui.NodeButton.Button.Click.AddListener(() => SelectNode(node));
            if (!isFirstLesson)
            {
                ui.NodeButton.Button.HoldEnter.AddListener(() => TellRewards(node));
                ui.Indicator.OnHold(() => TellRewards(node));
            }

            _nodeButtons.Add(ui.NodeButton);
        }

        if (questNode != null)
        {
            var ui = _questNodeButtonTemplate.Instantiate(_nodeButtonsContainer);
            questNode.Set2DNodeButton(ui);
            ui.NodeButton.Initialize(questNode.Transform);
            ui.NodeButton.Button.Click.AddListener(OnQuestNodePressed);
        }

        var (canvases, model) = (ApplicationFacade.GetManager<CanvasManager>(), ApplicationFacade.GetModel<ExplorationModelV2>());
        // Turned round again, so that listeners get the coordinates in the order of the path.
        Events.SetNodeCoordinates.Invoke([.. _nodeButtons.Select(button => canvases.FixViewportValue(button.ViewportPoint)).Reverse()]);
        SetNodesActive(false);
        _title.Active = true;
        _regionName.Text = LocalizationManager.GetLocalizedValue(model.GetCurrentRegionData()?.Name ?? "");
        _chapterName.Text = LocalizationManager.GetLocalizedValue(model.GetCurrentChapterData()?.NameLocKey ?? "");
    }

    /// <summary>
    /// The nodes aren't told. They find out by themselves that their buttons are no longer alive.
    /// </summary>
    public void Clear()
    {
        _nodeButtonsContainer.DestroyChildren();
        _nodeButtons.Clear();
        _title.Active = false;
    }

    /// <summary>Lays the clouds of the chapter before the dark, so that nobody sees an empty screen while the scenes change.</summary>
    public void KeepClouds(GameObject clouds)
    {
        // Clouds of an earlier change go first, so that there is one set at a time. The new ones
        // are a copy under this object, and so don't depend on the scene they came from.
        _clouds.Transform.DestroyChildren();
        clouds.Instantiate(_clouds.Transform, active: true);
    }

    public void ResetFade()
    {
        _fade = null;
        _clouds.Transform.DestroyChildren();
        SetDarkness(0);
    }

    protected override void OnCreated()
    {
        _connections.Connect(Events.ExplorationVisualEvent, OnExplorationVisualEvent);
        _connections.Connect(ApplicationFacade.GetEventBus<TieredQuestsEventBus>().AutoCompleteQuestCompleted, OfferQuestAgain);
    }

    protected override void OnFrame()
    {
        if (_fade is not { } fade)
        {
            return;
        }

        // Passed may start below zero, which the clamp turns into a wait. With a delay of 0.5 and
        // a duration of 2 the share stays 0 for half a second and reaches 1 after 2.5 seconds.
        fade.Passed += FrameTime.DeltaTime;
        var share = Math.Clamp(fade.Passed / fade.Seconds, 0, 1);
        SetDarkness(float.Lerp(fade.From, fade.To, share));
        if (share >= 1)
        {
            // The fade is dropped before its end is announced, so a listener can start the next
            // one at once without losing it here. After a fade to black the clouds stay, and after
            // one from black ResetFade removes them.
            if (fade.To > 0)
            {
                _fade = null;
            }
            else
            {
                ResetFade();
            }

            Events.ExplorationVisualEvent.Invoke(fade.To > 0 ? ExplorationVisualEventType.FadeToBlackEnd : ExplorationVisualEventType.FadeFromBlackEnd);
        }
    }

    protected override void OnDestroyed() => _connections.Dispose();

    private static void OnQuestNodePressed()
    {
        // The quest found at the press is the one that is paid for and offered, even if another
        // has become current by then.
        if (EggQuest is { } quest)
        {
            Spend.Some(ResourceType.PuzzleEnergy, quest.EnergyCost).Then(() =>
            {
                // Energy that had to be bought may come when the player has left the map.
                if (ApplicationFacade.GetModel<ExplorationModelV2>().IsInExplorationView)
                {
                    OfferQuest(quest);
                }
            });
        }
    }

    /// <summary>Nobody has asked this time, so nobody is asked to buy energy.</summary>
    private static void OfferQuestAgain()
    {
        var energy = ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.PuzzleEnergy);
        // Energy that just covers the cost is enough: at a cost of 10, 10 is offered and 9 is
        // passed over in silence.
        if (ApplicationFacade.GetModel<ExplorationModelV2>().IsInExplorationView && EggQuest is { } quest && energy >= quest.EnergyCost)
        {
            // CurrentPopup is read only when the opening has been fulfilled, as the popup has to
            // be there before its widgets can be renewed.
            ScreenGate.Offer(() => OfferQuest(quest).AddFulfilled(static _ =>
                Widget.RenewAll(ApplicationFacade.GetModel<KelvarNavigationModel>().CurrentPopup!.GameObject, SecondsToLook, isUnasked: true)));
        }
    }

    private static NavigationPromise OfferQuest(TieredQuestEconomyData quest)
    {
        var opening = ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ExplorationQuestAutoCompletePopupHandler>(out var popup);
        // The handler's OnShow reads the quest for the price and the choice of count, so it has to
        // be set before that runs.
        popup.TieredQuestEconomyData = quest;
        // Count is read when the question is answered, not now, and so holds the player's last
        // choice.
        popup.Question.Then(() => ApplicationFacade.GetEventBus<TieredQuestsEventBus>().AutoCompleteQuestExploration.Invoke(quest, popup.Count));
        return opening;
    }

    private void SelectNode(ExplorationNode node)
    {
        Events.NodeSelected.Invoke(node);
        AudioPlayer.PlayOnce(_nodeSelectedSfx);
    }

    /// <summary>The bubble has room for one reward only.</summary>
    private void TellRewards(ExplorationNode node)
    {
        var model = ApplicationFacade.GetModel<ExplorationModelV2>();
        // For a node that lies behind the player, or without a state, a hold does the same as a
        // tap.
        if (model.ExplorationState is not { } state || node.NodeIndex < state.CurrentNodeIndex)
        {
            SelectNode(node);
            return;
        }

        // Counts through all chapters and from 1: after 20 nodes in completed chapters, index 3 is
        // battle 24.
        var number = model.GetNbNodesInCompletedChapters(state) + node.NodeIndex + 1;
        ApplicationFacade.GetEventBus<TooltipEventBus>().ShowBattleRewardsTooltip.Invoke(number, model.GetNodeRewardData(node.NodeIndex).ConvertAll(static reward => reward.Guid!));
    }

    private void SetNodesActive(bool visible) => _nodeButtons.ForEach(button => button.GameObject.Active = visible);

    /// <summary>The clouds come before the dark does and go after it, which therefore never shows through them.</summary>
    private void SetDarkness(float darkness)
    {
        (_fadeCanvas.Alpha, _clouds.Alpha) = (darkness, Math.Min(darkness * 3, 1));
        // The clouds are three times as strong as the dark: at 0.2 they have 0.6, and from a third
        // on they are full. At 0 both objects are switched off.
        _fadeCanvas.GameObject.Active = _clouds.GameObject.Active = darkness > 0;
    }

    private void StartFadeToBlack(float duration, float delay = 0) => _fade = new Fade(0, 1, duration) { Passed = -delay };

    /// <summary>
    /// Begins at the darkness there is, so a fade to black that was cut short doesn't jump. The
    /// duration stays the same however little is left.
    /// </summary>
    private void StartFadeFromBlack() => _fade = new Fade(_fadeCanvas.Alpha, 0, _fadeFromBlackDuration);

    private void OnExplorationVisualEvent(ExplorationVisualEventType type)
    {
        // The ends of fades that OnFrame announces arrive here too, and like other types without a
        // case they change nothing.
        switch (type)
        {
            case ExplorationVisualEventType.CameraIdleAnimationEnd:
                SetNodesActive(true);
                break;
            case ExplorationVisualEventType.CameraOutAnimationStart:
                StartFadeToBlack(_cameraOutFadeToBlackDuration, _delayBetweenCameraOutAndFadeToBlack);
                break;
            case ExplorationVisualEventType.StartLeaveExplorationFadeToBlack:
                StartFadeToBlack(_leavingExplorationFadeToBlackDuration);
                break;
            case ExplorationVisualEventType.StartFadeFromBlack:
                StartFadeFromBlack();
                break;
        }
    }

    /// <summary>Not a routine, which would end when another screen covers the map and leave it dark.</summary>
    private sealed record Fade(float From, float To, float Seconds)
    {
        public float Passed { get; set; }
    }
}
