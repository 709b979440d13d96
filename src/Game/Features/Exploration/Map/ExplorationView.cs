/*
 * Animates one chapter of the map and keeps its nodes in step with the exploration state.
 * ParseNodes has to run before Initialize, which lays the path, sets up the nodes and hides path
 * and marker; the events connected in OnCreated then start the flights and steps. A flight or step
 * is an enumerator held in _animation, and OnFrame moves it on once a frame, so starting one
 * replaces the one before. How far it has got is told through ExplorationVisualEvent.
 */
using System.Collections;
using System.Numerics;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The scene of one chapter: its nodes, the path between them and the flight of the camera. It tells the controller when an animation is over.</summary>
public sealed partial class ExplorationView : Component
{
    /// <summary>Seconds for which a node that was reached is left to itself.</summary>
    private const float Pause = 0.5f;

    /// <summary>Where the path begins, counted in nodes.</summary>
    private const float Wayside = -1;

    /// <summary>From a node to the dragon that hovers beside it, on the side towards the middle.</summary>
    private static readonly Vector2 Perch = new(160, 100);

    private readonly BusConnections _connections = new();

    [Authored, AnimationNeeds(Parameters = ["in", "idle", "out"], States = ["in"])]
    private Animator _cameraAnimator;

    [Authored] private GameObject _clouds;
    [Authored] private RectTransform _marker;
    [Authored] private SidedFigure _heading;
    [Authored] private RegionalMusicPlayer _music;
    [Authored] private AudioEvent _pathSnakingSfx;
    [Authored] private float _pathProgressDuration = 0.33f;
    [Authored] private float _pathRevealDuration = 2;
    [Authored] private EasingType _pathProgressEasingType = EasingType.QuartEaseIn;
    [Authored] private EasingType _pathRevealEasingType = EasingType.QuartEaseIn;

    private PathRenderer _pathRenderer = null!;

    /// <summary>Stepped by hand: unlike a routine, it goes on when another screen has covered the map for a while.</summary>
    private IEnumerator? _animation;

    public IReadOnlyList<ExplorationNode> Nodes { get; private set; } = [];

    public InfiniteQuestNode? QuestNode { get; private set; }

    /// <summary>They close when the camera leaves the chapter, and part when it arrives.</summary>
    public GameObject Clouds => _clouds;

    /// <summary>The dragon that stands where the player has got to.</summary>
    public RectTransform Marker => _marker;

    private static ExplorationEventBus Events => ApplicationFacade.GetEventBus<ExplorationEventBus>();

    private static ExplorationModelV2 Model => ApplicationFacade.GetModel<ExplorationModelV2>();

    /// <summary>
    /// Nodes come in the order in which the parser meets them in the scene tree, and that order
    /// gives each its index. QuestNode stays null where the chapter has none.
    /// </summary>
    public void ParseNodes()
    {
        var parser = GetComponentInChildren<NodeParser>(includeInactive: true)!;
        parser.Parse();
        (Nodes, QuestNode) = (parser.ExplorationNodes, GetComponentInChildren<InfiniteQuestNode>(includeInactive: true));
    }

    /// <summary>Readies the scene for the current position. Path and nodes stay hidden until the camera is there.</summary>
    public void Initialize()
    {
        _animation = null;
        _pathRenderer = GetComponentInChildren<PathRenderer>(includeInactive: true)!;
        _pathRenderer.Lay([.. Nodes.Select(static node => node.Transform.AnchoredPosition)]);
        SetPathVisible(false);
        InitNodes(Model.ExplorationState!);
        _music.Play();
    }

    /// <summary>
    /// Dropping the animation leaves it unfinished: the events it had still to tell are not sent.
    /// </summary>
    public void Reset()
    {
        _animation = null;
        foreach (var node in Nodes)
        {
            node.Reset();
        }
    }

    protected override void OnCreated()
    {
        _connections.Connect(Events.ChapterTransition, OnEnterChapter);
        _connections.Connect(Events.SetCurrentNodeVisual, InitNodes);
        _connections.Connect(Events.ReadyRewardVisual, StartReadyRewardAnimation);
        _connections.Connect(Events.CompleteNodeVisual, StartCompleteNodeAnimation);
        _connections.Connect(Events.GoToNextNodeVisual, StartGoToNextNodeAnimation);
    }

    protected override void OnFrame()
    {
        // An animation can start another or call Reset while it is being stepped. The last
        // comparison comes after MoveNext, so an old one that ends doesn't wipe out the new one.
        if (_animation is { } running && !running.MoveNext() && running == _animation)
        {
            _animation = null;
        }
    }

    protected override void OnDestroyed() => _connections.Dispose();

    private static void Tell(ExplorationVisualEventType type) => Events.ExplorationVisualEvent.Invoke(type);

    /// <summary>The eased share of a span of time, once a frame and up to 1.</summary>
    private static IEnumerable<float> Over(float seconds, EasingType easing = default)
    {
        // Half a second at 0.2 seconds a frame gives 0, 0.4 and 0.8 before easing, and then the 1
        // below. That 1 comes whatever the frame rate, so callers end exactly at their target;
        // zero seconds give only the 1.
        for (var passed = 0f; passed < seconds; passed += FrameTime.DeltaTime)
        {
            yield return Easing.GetEasingFunction(easing)(passed / seconds);
        }

        yield return 1;
    }

    private static IEnumerator Wait(float seconds) => Over(seconds).Select(static _ => (object?)null).GetEnumerator();

    /// <summary>
    /// OnFrame only calls MoveNext and ignores what is yielded, so nested enumerators such as Wait
    /// rely on ToRecursive to be stepped.
    /// </summary>
    private void Play(IEnumerator animation) => _animation = animation.ToRecursive();

    private void StartReadyRewardAnimation(ExplorationState state) => Nodes.ElementAtOrDefault(state.CurrentNodeIndex)?.StartNodeRewardActivationAnimation();

    private void StartCompleteNodeAnimation(ExplorationState state) => Nodes.ElementAtOrDefault(state.CurrentNodeIndex)?.StartNodeCompletionAnimation();

    private void StartGoToNextNodeAnimation(ExplorationState state) => Play(ProgressPath(state));

    private void InitNodes(ExplorationState state)
    {
        // Numbers run on across chapters: with 12 nodes in the completed ones, the node at index 0
        // is number 13.
        var (current, before) = (state.CurrentNodeIndex, Model.GetNbNodesInCompletedChapters(state));
        foreach (var (index, node) in Nodes.Index())
        {
            // The index goes first, as IsAhead and At read it for the reward and the alpha dragon.
            node.NodeIndex = index;
            node.SetNodeNumber(before + index + 1);
            SetupNodeReward(node, state);
            node.SetNodeStatus(index < current ? NodeState.Complete : index == current ? NodeState.Started : NodeState.NotStarted);
            SetupAlphaNode(node, state);
        }

        SetupQuestNode();
        SetInitialPathState(current);
    }

    /// <summary>
    /// Only the index is changed, and on a copy, so the index in the player's own state stays as it
    /// is. The copy keeps the CurrentNodeState of the current node.
    /// </summary>
    private static ExplorationState At(ExplorationNode node, ExplorationState state)
    {
        var there = state.GetCopy();
        there.CurrentNodeIndex = node.NodeIndex;
        return there;
    }

    /// <summary>
    /// With the player at index 3, node 4 is ahead and node 2 isn't; node 3 counts as ahead until
    /// its state reaches BattleWon.
    /// </summary>
    private static bool IsAhead(ExplorationNode node, ExplorationState state) =>
        node.NodeIndex > state.CurrentNodeIndex || (node.NodeIndex == state.CurrentNodeIndex && state.CurrentNodeState < NodeState.BattleWon);

    /// <summary>What has been won is no longer shown.</summary>
    private static void SetupNodeReward(ExplorationNode node, ExplorationState state)
    {
        var isAhead = IsAhead(node, state);
        node.SetNodeReward(isAhead ? Model.GetNodeVisibleRewardData(At(node, state)) : null);
        if (isAhead)
        {
            node.SetAllRewards(Model.GetNodeRewardData(node.NodeIndex));
        }
    }

    private static void SetupAlphaNode(ExplorationNode node, ExplorationState state)
    {
        if (!node.IsAlphaNode || Model.GetCurrentNodeBattleData(At(node, state)) is not { Bosses: [var boss, ..] } battle)
        {
            return;
        }

        node.SetAlphaDragon(DragonDatabase.Get().GetDragonById(boss.EnemyGuid), isWon: !IsAhead(node, state));
        if (state.CurrentNodeIndex >= node.NodeIndex && state.CurrentNodeState <= NodeState.PreBattleDialogueSeen)
        {
            node.SetAlphaProgress(battle, state.AlphaDamageDealt);
        }
    }

    private void SetupQuestNode()
    {
        var quest = ApplicationFacade.GetModel<TieredQuestsModel>().GetCurrentEggQuestEconomy();
        QuestNode?.MustHide = quest == null;
        QuestNode?.SetNodeReward(RewardsDatabase.Get().GetEntityByName(quest?.RewardId));
        QuestNode?.Show(false);
    }

    private void SetInitialPathState(int current)
    {
        // Nodes.Count lies beyond the last stone, so the whole path is seen, and the stones before
        // the current node count as walked.
        _pathRenderer.SetMask(Nodes.Count, current);
        MoveMarker(current, current, 1);
        LiftVeils(current, isAnimated: false);
    }

    private void SetPathVisible(bool visible) => _pathRenderer.GameObject.Active = _marker.GameObject.Active = visible;

    private void OnEnterChapter(ChapterTransitionState transitionState, EnterChapterCircumstance circumstance)
    {
        if (transitionState == ChapterTransitionState.InCurrentChapter)
        {
            // What is offered here would be paid for in the next chapter.
            QuestNode?.Show(false);
            ApplicationFacade.GetManager<KelvarNavigationManager>().ClosePopups();
            Play(FlyOut());
        }
        else if (transitionState == ChapterTransitionState.GoingToNewChapter || circumstance == EnterChapterCircumstance.Beginning)
        {
            ApplicationFacade.GetModel<KelvarNavigationModel>().ScreenFade?.SlowDown();
            _cameraAnimator.SetTrigger("in");
            Tell(ExplorationVisualEventType.StartFadeFromBlack);
            Play(FlyIn());
        }
        else
        {
            // No flight here: the nodes are set up anew from the state as it is now, and the end
            // of the idle animation is told at once.
            _animation = null;
            _cameraAnimator.SetTrigger("idle");
            InitNodes(Model.ExplorationState!);
            SetPathVisible(true);
            QuestNode?.Show(true);
            Tell(ExplorationVisualEventType.CameraIdleAnimationEnd);
        }
    }

    private IEnumerator FlyOut()
    {
        yield return Wait(Pause);
        _cameraAnimator.SetTrigger("out");
        SetPathVisible(false);
        // Reset drops this routine from _animation too. The line below still runs because no yield
        // stands between; a yield after this one would never be resumed.
        Reset();
        Tell(ExplorationVisualEventType.CameraOutAnimationStart);
    }

    private IEnumerator FlyIn()
    {
        SetPathVisible(false);
        yield return Wait(_cameraAnimator.Controller!.FindState("in")!.Duration);
        Tell(ExplorationVisualEventType.CameraInAnimationEnd);
        yield return RevealPath();
    }

    private IEnumerator RevealPath()
    {
        var (first, shown) = (Nodes[0], 0);
        // The reveal takes the first node for the current one: the path counts as walked up to 0
        // and the marker lands there. InitNodes may have made it Started, so it is set back until
        // its activation plays below.
        first.SetNodeStatus(NodeState.NotStarted);
        _pathRenderer.GameObject.Active = true;
        AudioPlayer.PlayOnce(_pathSnakingSfx);
        foreach (var share in Over(_pathRevealDuration, _pathRevealEasingType))
        {
            // Runs from -1 to the last index. With 11 nodes a share of 0.1 gives 0.1, so the first
            // node appears; a long frame can bring up several at once.
            var reached = float.Lerp(Wayside, Nodes.Count - 1, share);
            _pathRenderer.SetMask(reached, 0);
            for (; shown <= reached; shown++)
            {
                Nodes[shown].ShowNode();
            }

            yield return null;
        }

        // The loop below begins with a share of 0, so the marker goes to its starting place in the
        // same step that makes it visible.
        _marker.GameObject.Active = true;
        QuestNode?.Show(true, introAnimation: true);
        first.StartNodeActivationAnimation();
        foreach (var share in Over(Pause, EasingType.QuadEaseOut))
        {
            MoveMarker((int)Wayside, 0, share);
            yield return null;
        }

        Tell(ExplorationVisualEventType.PathRevealEnd);
    }

    private IEnumerator ProgressPath(ExplorationState state)
    {
        var target = state.CurrentNodeIndex;
        LiftVeils(target, isAnimated: true);
        // The player is held so that the release goes to the one that began the sound, even if
        // Current changes. The number needs a value first because the callback captures it before
        // the call has returned.
        var (audio, sound) = (AudioPlayer.Current, 0);
        sound = audio?.PlayAudioEvent(AudioEvents.Exploration.GetSnakePath(), done: () => audio.Release(sound)) ?? 0;
        foreach (var share in Over(_pathProgressDuration, _pathProgressEasingType))
        {
            _pathRenderer.SetMask(Nodes.Count, target - 1 + share);
            MoveMarker(target - 1, target, share);
            yield return null;
        }

        audio?.Release(sound);
        Nodes[target].StartNodeActivationAnimation();
        // As long as the node lay beyond the current one it was given no progress, so it is set up
        // again on arrival.
        SetupAlphaNode(Nodes[target], state);
        yield return Wait(Pause);
        Tell(ExplorationVisualEventType.PathProgressEnd);

        // The free draw opens here.
        if (state is { CurrentExplorationMode: ExplorationMode.Normal, CurrentRegionNumber: 1, CurrentChapterIndex: 1, CurrentNodeIndex: 1 })
        {
            ApplicationFacade.GetEventBus<NotificationEventBus>().RefreshNotificationBadges.Invoke();
        }
    }

    private void LiftVeils(int reachedNode, bool isAnimated)
    {
        var height = Nodes[reachedNode].Transform.AnchoredPosition.Y;
        // Lifted veils have switched themselves off, so the inactive ones are needed too, to be
        // covered again if the node lies below them.
        foreach (var veil in GetComponentsInChildren<MapMasker>(includeInactive: true))
        {
            if (height < veil.LiftsAt)
            {
                veil.UpdateBurnAmount(0);
            }
            else if (isAnimated)
            {
                veil.ShowMapWithAnimation();
            }
            else
            {
                veil.ShowMapDirectly();
            }
        }
    }

    /// <summary>The dragon looks where it flies, and at its node once it is there.</summary>
    private void MoveMarker(int from, int to, float share)
    {
        var (start, end) = (PerchOf(from), PerchOf(to));
        // At a share of 1 both perches no longer matter for the direction: it runs from the end
        // perch to the node, so the dragon turns to face it.
        var ahead = share < 1 ? end.X - start.X : Nodes[to].Transform.AnchoredPosition.X - end.X;
        _marker.AnchoredPosition = Vector2.Lerp(start, end, share);
        _heading.Face(left: ahead < 0);
    }

    private Vector2 PerchOf(int index)
    {
        if (index < 0)
        {
            return new Vector2(0, -StageSpace.Size.Y / 2);
        }

        var node = Nodes[index].Transform.AnchoredPosition;
        // Nodes right of the middle get the dragon on their left and the rest, 0 included, on
        // their right: X 50 gives -110, X -50 gives 110.
        return node + (node.X > 0 ? Perch with { X = -Perch.X } : Perch);
    }
}
