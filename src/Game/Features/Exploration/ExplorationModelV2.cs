using System.Numerics;
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Where the player is on the map, and where the server says to go next.</summary>
public sealed class ExplorationModelV2 : IModel
{
    private const string Heard = "Heard talk";

    private (ExplorationMode, int, int, int)? _lostAt;

    /// <summary>None before the server has told it.</summary>
    public ExplorationState? ExplorationState { get; private set; }

    /// <summary>The server's answer to a finished node, until the player has got there.</summary>
    public ExplorationState? NextExplorationState { get; private set; }

    /// <summary>Where the pending answer leads.</summary>
    public RegionDestination Destination { get; set; }

    public ChapterTransitionState SceneTransitionState { get; private set; }

    /// <summary>What the dialogue screen shows next.</summary>
    public DialogueData? CurrentDialogueData { get; set; }

    /// <summary>Where the nodes' buttons are on the screen, in the order of the nodes.</summary>
    public IReadOnlyList<Vector2>? CurrentExplorationNodeCoordinates { get; set; }

    public bool IsInExplorationView { get; set; }

    /// <summary>
    /// The player has lost the battle that comes next. What those behind it bring is out of reach until he has won it, be it on another device.
    /// </summary>
    public bool IsBarred
    {
        get => _lostAt != null && ExplorationState is { CurrentNodeState: < NodeState.BattleWon } state && _lostAt == PlaceOf(state);
        set => _lostAt = value && ExplorationState is { } state ? PlaceOf(state) : null;
    }

    public static (ExplorationMode Mode, int Region, int Chapter, int Node) PlaceOf(ExplorationState state) =>
        (state.CurrentExplorationMode, state.CurrentRegionNumber, state.CurrentChapterIndex, state.CurrentNodeIndex);

    /// <summary>The model keeps a copy of its own.</summary>
    public void SetCurrentExplorationState(ExplorationState state)
    {
        ExplorationState = state.GetCopy();
        ApplicationFacade.GetEventBus<ExplorationEventBus>().CurrentRegionChanged.Invoke();
    }

    public void SetNextExplorationStates(ExplorationState state) => NextExplorationState = state;

    public void UpdateCurrentExplorationState()
    {
        if (NextExplorationState is { } next)
        {
            SetCurrentExplorationState(next);
            NextExplorationState = null;
        }
    }

    public void SetCurrentNodeState(NodeState nodeState) => ExplorationState!.CurrentNodeState = nodeState;

    /// <summary>A change of chapter only ever goes on.</summary>
    public void IncrementTransitionState(ChapterTransitionState newState)
    {
        if (SceneTransitionState < newState && Destination is RegionDestination.NewChapter or RegionDestination.NewRegion)
        {
            SceneTransitionState = newState;
        }
    }

    public void ResetTransitionAndDestination()
    {
        Destination = RegionDestination.NoDestination;
        SceneTransitionState = ChapterTransitionState.NotTransitioning;
    }

    public void ExitExploration() => ClearCurrent();

    public void ClearCurrent()
    {
        ResetTransitionAndDestination();
        CurrentDialogueData = null;
    }

    public void Clear()
    {
        ClearCurrent();
        ExplorationState = NextExplorationState = null;
        IsBarred = false;
    }

    public RegionData? GetCurrentRegionData() => GetRegionData(ExplorationState);

    public RegionData? GetNextRegionData() => GetRegionData(NextExplorationState);

    public Chapter? GetCurrentChapterData() => GetChapterData(ExplorationState);

    public Chapter? GetNextChapterData() => GetChapterData(NextExplorationState);

    public Node? GetCurrentNode() => ExplorationState is { } state ? GetCurrentNode(state) : null;

    /// <summary>The state's node in the chapter where the player is.</summary>
    public Node? GetCurrentNode(ExplorationState state) => GetCurrentChapterData()?.Nodes?.ElementAtOrDefault(state.CurrentNodeIndex);

    public BattleData? GetCurrentNodeBattleData() => ExplorationState is { } state ? GetCurrentNodeBattleData(state) : null;

    public BattleData? GetCurrentNodeBattleData(ExplorationState state) =>
        BattleDatabase.Get().GetBattleByNodeIdAndMode(GetCurrentNode(state)?.Id, state.CurrentExplorationMode);

    public int GetCurrentEnergyCost() => GetCurrentNode()?.EnergyCost ?? 0;

    /// <summary>The last node of the region's last chapter.</summary>
    public bool IsCurrentNodeAlpha() =>
        GetCurrentChapterData() is { } chapter
        && chapter.Id == GetCurrentRegionData()?.Chapters?.LastOrDefault()?.Id
        && ExplorationState!.CurrentNodeIndex + 1 == chapter.Nodes?.Count;

    public static int GetChapterNumber(ExplorationState state) => ExplorationUtil.ExtractChapterNumber(GetChapterData(state)?.Id ?? "");

    /// <returns>None where nobody speaks, and where the player has heard it all before the game was closed.</returns>
    public DialogueData? GetDialogueData(ExplorationState state, DialogueTiming timing)
    {
        var talk = FindTalk(state, timing);

        // Lessons go on when a talk ends, and may have missed that end.
        return IsHeard(talk) && !ApplicationFacade.GetModel<TutorialsModel>().IsTutorialActive() ? null : talk;
    }

    /// <summary>
    /// What is said at home between the two modes. It is due for as long as nothing was heard since the end of the first, as the game may have been
    /// closed on the way home. The second mode has such waits too, but nothing new to tell.
    /// </summary>
    public DialogueData? GetTalkAtHome()
    {
        if (ExplorationState == null || CanEnterExploration())
        {
            return null;
        }

        var end = ExplorationState.GetCopy();
        end.CurrentExplorationMode = ExplorationMode.Normal;
        return FindTalk(end, DialogueTiming.AfterBattle) is { } last && IsHeard(last) ? DialoguesDatabase.Get().GetDialogueById("FTUEA") : null;
    }

    /// <summary>The server only knows of battles. Of all talks, just the last one could come again.</summary>
    public void NoteHeard()
    {
        if (CurrentDialogueData is { DialogueParts.Count: > 0, Id: { } talk })
        {
            SocialManager.Services.SetPreference(Heard, talk);
            SocialManager.Services.SavePreferences();
        }
    }

    /// <summary>What somebody has yet to say about the victory that the player has just won.</summary>
    public DialogueData? GetVictoryTalk() => ExplorationState is { CurrentNodeState: NodeState.BattleWon } state
        && GetDialogueData(state, DialogueTiming.AfterBattle) is { DialogueParts.Count: > 0 } talk ? talk : null;

    /// <summary>Whether somebody speaks as soon as the player has been shown where he is, or where he goes next.</summary>
    public bool IsTalkAhead()
    {
        if (ExplorationState is not { CurrentNodeState: not NodeState.PreBattleDialogueSeen } state)
        {
            return false;
        }

        var next = state.GetCopy();
        next.CurrentNodeIndex += state.CurrentNodeState >= NodeState.BattleWon ? 1 : 0;
        return GetDialogueData(next, DialogueTiming.BeforeBattle) is { DialogueParts.Count: > 0 };
    }

    public Entity? GetNodeVisibleRewardData(ExplorationState state) => RewardsDatabase.Get().GetVisibleNodeReward(
        state.CurrentRegionNumber, GetChapterNumber(state), state.CurrentNodeIndex + 1, state.CurrentExplorationMode);

    public List<Entity> GetCurrentNodeRewardData() => GetNodeRewardData(ExplorationState!.CurrentNodeIndex);

    /// <summary>What a win at a node of the current chapter gives: its own rewards, and those of its chapter and region unless it replaces them.</summary>
    public List<Entity> GetNodeRewardData(int nodeIndex)
    {
        var (state, rewards) = (ExplorationState!, RewardsDatabase.Get());
        var (region, chapter, mode) = (state.CurrentRegionNumber, GetChapterNumber(state), state.CurrentExplorationMode);
        var own = rewards.GetAllNodeRewards(region, chapter, nodeIndex + 1, mode);
        return GetCurrentChapterData()?.Nodes?.ElementAtOrDefault(nodeIndex)?.NodeRewardOverride == true
            ? own
            : [.. rewards.GetAllRegionRewards(region, mode), .. rewards.GetAllChapterRewards(region, chapter, mode), .. own];
    }

    private static bool IsHeard(DialogueData? talk) => talk?.Id == SocialManager.Services.GetPreference<string>(Heard);

    private static DialogueData? FindTalk(ExplorationState state, DialogueTiming timing) => DialoguesDatabase.Get().GetDialogue(
        state.CurrentRegionNumber, GetChapterNumber(state), state.CurrentNodeIndex + 1, state.CurrentExplorationMode, timing);

    private static RegionData? GetRegionData(ExplorationState? state) =>
        state == null ? null : ExplorationDatabase.Get().GetRegion(state);

    private static Chapter? GetChapterData(ExplorationState? state) =>
        GetRegionData(state)?.Chapters?.ElementAtOrDefault(state!.CurrentChapterIndex);

    /// <summary>What kind of step it is from the current position to another.</summary>
    public RegionDestination GoneTo(ExplorationState newState)
    {
        var current = ExplorationState!;
        if (newState.CurrentExplorationMode == ExplorationMode.Vuzezovid && current.CurrentExplorationMode == ExplorationMode.Normal)
        {
            return RegionDestination.FirstVuzezovidRegion;
        }

        if (current.CurrentExplorationMode == ExplorationMode.Vuzezovid && newState.CurrentRegionNumber != current.CurrentRegionNumber)
        {
            return RegionDestination.NewVuzezovidRegion;
        }

        return newState.CurrentRegionNumber > current.CurrentRegionNumber ? RegionDestination.NewRegion
            : newState.CurrentChapterIndex > current.CurrentChapterIndex ? RegionDestination.NewChapter
            : newState.CurrentNodeIndex > current.CurrentNodeIndex ? RegionDestination.NewNode
            : RegionDestination.NoDestination;
    }

    /// <summary>Whether the player is at that place or past it.</summary>
    public bool HasReachedNode(ExplorationMode mode, int regionNumber, int chapterIndex, int nodeIndex, NodeState nodeState)
    {
        if (ExplorationState is not { } current)
        {
            return false;
        }

        return mode != current.CurrentExplorationMode
            ? current.CurrentExplorationMode > mode
            : (current.CurrentRegionNumber, current.CurrentChapterIndex, current.CurrentNodeIndex, current.CurrentNodeState)
                .CompareTo((regionNumber, chapterIndex, nodeIndex, nodeState)) >= 0;
    }

    /// <summary>Counts the regions of the first mode, whatever the current one.</summary>
    public bool HasReachedRegion(int regionNumber) => ExplorationState?.ExplorationModeStates[0].CurrentRegionNumber >= regionNumber;

    public bool IsReadyForNextRegion() => NextExplorationState != null;

    public bool IsReadyForVuzezovid() =>
        ExplorationState is { CurrentExplorationMode: ExplorationMode.Vuzezovid } state
        && state.VuzezovidStartTimestamp < ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public bool CanEnterExploration() => ExplorationState?.CurrentExplorationMode == ExplorationMode.Normal || IsReadyForVuzezovid();

    public bool IsBeginningOfRegion() => ExplorationState is
    {
        CurrentChapterIndex: 0, CurrentNodeIndex: 0, CurrentNodeState: NodeState.NotStarted or NodeState.Started,
    };

    public EnterChapterCircumstance GetEnterChapterCircumstances() =>
        IsBeginningOfRegion() ? EnterChapterCircumstance.Beginning
        : ExplorationState?.CurrentNodeState == NodeState.BattleWon ? EnterChapterCircumstance.WonBattle
        : EnterChapterCircumstance.Normal;

    /// <summary>Nodes behind the player, and all nodes of the region.</summary>
    public void GetRegionProgress(out int currentNode, out int nodeNb)
    {
        var state = ExplorationState!;
        nodeNb = GetCurrentRegionData()?.Chapters?.Sum(chapter => chapter.Nodes?.Count ?? 0) ?? 0;
        currentNode = GetNbNodesInCompletedChapters(state) + state.CurrentNodeIndex + (state.CurrentNodeState == NodeState.Complete ? 1 : 0);
    }

    /// <summary>In the player's region. The last one counts as soon as it is won, when the player hasn't gone on yet.</summary>
    public int CountVictories()
    {
        GetRegionProgress(out var behind, out _);
        return behind + (ExplorationState?.CurrentNodeState == NodeState.BattleWon ? 1 : 0);
    }

    /// <summary>The number of the next battle of the region that gives a resource, counted as on the map. None when there is no such battle ahead.</summary>
    public (int Battle, Entity Reward)? FindNextBattleWith(Predicate<Entity> isWanted)
    {
        if (ExplorationState is not { } state)
        {
            return null;
        }

        var rewards = RewardsDatabase.Get();
        var battles = (GetCurrentRegionData()?.Chapters ?? []).SelectMany(static chapter =>
            Enumerable.Range(1, chapter.Nodes?.Count ?? 0).Select(node => (Chapter: ExplorationUtil.ExtractChapterNumber(chapter.Id ?? ""), Node: node)));
        return battles.Index().Skip(CountVictories())
            .Select(battle => (battle.Index + 1, Reward: rewards.GetAllNodeRewards(state.CurrentRegionNumber, battle.Item.Chapter, battle.Item.Node, state.CurrentExplorationMode)
                .Find(isWanted)))
            .Where(static battle => battle.Reward != null)
            .Cast<(int, Entity)?>()
            .FirstOrDefault();
    }

    public int GetNbNodesInCompletedChapters(ExplorationState state) =>
        GetRegionData(state)?.Chapters?.Take(state.CurrentChapterIndex).Sum(chapter => chapter.Nodes?.Count ?? 0) ?? 0;
}
