/*
 * Declares the exploration map's signals and adds no logic of its own; ExplorationModelV2 gets the
 * bus through ApplicationFacade to announce a replaced position.
 */
using System.Numerics;
using Kelvar.Core;

namespace Kelvar;

/// <summary>The exploration map.</summary>
public sealed class ExplorationEventBus : EventBus
{
    public readonly BusEvent Exit = new();
    public readonly BusEvent GoToExploration = new();

    /// <summary>To the map and on to the team screen of its next battle.</summary>
    public readonly BusEvent ReturnToBattle = new();
    public readonly BusEvent<object> OnExplorationLoaded = new();
    public readonly BusEvent ChangeExplorationScene = new();
    public readonly BusEvent OnExplorationSceneChanged = new();
    public readonly BusEvent InitData = new();
    public readonly BusEvent<ExplorationNode> NodeSelected = new();
    public readonly BusEvent BattleRefused = new();
    public readonly BusEvent<ExplorationVisualEventType> ExplorationVisualEvent = new();
    public readonly BusEvent<IReadOnlyList<Vector2>> SetNodeCoordinates = new();

    /// <summary>
    /// ExplorationUtil.GetGraphicSetting derives such a value from a state: region 5 gives Day,
    /// region 6 Dusk, and Vuzezovid mode Night whatever the region.
    /// </summary>
    public readonly BusEvent<DifficultyGraphicSetting> SetDifficultyGraphicSettings = new();
    public readonly BusEvent ResetDifficultyGraphicSettings = new();
    /// <summary>
    /// The model raises it after storing each new state, even within the same region, so handlers
    /// read the new position but must compare regions themselves.
    /// </summary>
    public readonly BusEvent CurrentRegionChanged = new();
    public readonly BusEvent UpdateLoadingScreen = new();
    /// <summary>
    /// The payload is mutable, and SetCurrentNodeState changes the model's instance in place, so
    /// keep a GetCopy for later use.
    /// </summary>
    public readonly BusEvent<ExplorationState> SetCurrentNodeVisual = new();
    public readonly BusEvent<ExplorationState> ReadyRewardVisual = new();
    public readonly BusEvent<ExplorationState> CompleteNodeVisual = new();
    public readonly BusEvent<ExplorationState> GoToNextNodeVisual = new();

    /// <summary>Payload: transitionState, circumstance.</summary>
    public readonly BusEvent<ChapterTransitionState, EnterChapterCircumstance> ChapterTransition = new();
}
