/*
 * Compares positions on the map: what kind of step lies between two of them, whether a place has
 * been reached and how much of a region is done. The methods work on ExplorationState, except that
 * IsReadyForNextRegion looks at the pending answer. While the current state is null the checks on
 * it answer false, but GoneTo and GetRegionProgress need it to be set.
 */
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>How far the player has come.</content>
public sealed partial class ExplorationModelV2
{
    /// <summary>What kind of step it is from the current position to another.</summary>
    public RegionDestination GoneTo(ExplorationState newState)
    {
        var current = ExplorationState!;
        if (newState.CurrentExplorationMode == ExplorationMode.Vuzezovid && current.CurrentExplorationMode == ExplorationMode.Normal)
        {
            return RegionDestination.FirstVuzezovidRegion;
        }

        // In this mode any other region number counts as new, even a lower one, so this comes
        // before the general rule, which asks for a higher number.
        if (current.CurrentExplorationMode == ExplorationMode.Vuzezovid && newState.CurrentRegionNumber != current.CurrentRegionNumber)
        {
            return RegionDestination.NewVuzezovidRegion;
        }

        // The largest unit decides first: from region 2, chapter 3 to region 3, chapter 0 is a new
        // region, although the chapter index falls. A change of node state alone is no
        // destination.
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

        // Different modes are decided by the order of the enum values alone. Within one mode the
        // tuples compare from left to right: (2, 1, 5) is past (2, 1, 4) whatever the node states,
        // which matter only on the same node.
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
        // Once the first node's battle is won, this is no longer the beginning.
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
        // With chapters of 5, 6 and 4 nodes, chapter index 1 and node index 2, this is 5 + 2 = 7
        // of 15, or 8 once the node is complete.
        currentNode = GetNbNodesInCompletedChapters(state) + state.CurrentNodeIndex + (state.CurrentNodeState == NodeState.Complete ? 1 : 0);
    }

    public int GetNbNodesInCompletedChapters(ExplorationState state) =>
        GetRegionData(state)?.Chapters?.Take(state.CurrentChapterIndex).Sum(chapter => chapter.Nodes?.Count ?? 0) ?? 0;
}
