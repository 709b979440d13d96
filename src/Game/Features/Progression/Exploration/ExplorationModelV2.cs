using System.Numerics;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Where the player is on the map, and where the server says to go next.</summary>
public sealed partial class ExplorationModelV2 : IModel
{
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

    /// <summary>The first step into the second mode is remembered: the home screen has something to say about it.</summary>
    public void ClearCurrent()
    {
        Destination = Destination == RegionDestination.FirstVuzezovidRegion ? Destination : RegionDestination.NoDestination;
        SceneTransitionState = ChapterTransitionState.NotTransitioning;
        CurrentDialogueData = null;
    }

    public void Clear()
    {
        ClearCurrent();
        ExplorationState = NextExplorationState = null;
    }
}
