using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>The dragon-care screen.</summary>
public sealed class NurturingEventBus : EventBus
{
    public readonly AnimationTriggerBus AnimationsBus = new();

    /// <summary>Payload: dragonGuid, removeLoading.</summary>
    public readonly BusEvent<string, bool> OpenNurturing = new();

    public readonly BusEvent LeaveNurturing = new();
    public readonly BusEvent DragonUpdated = new();

    /// <summary>Payload: dragonUid, selectedDragons.</summary>
    public readonly BusEvent<string, List<ConsumedDragonIds>> ReleaseDragons = new();

    /// <summary>Payload: dragonUid, card.</summary>
    public readonly BusEvent<string, DragonCardUI> DragonSelected = new();

    /// <summary>Payload: dragonUid.</summary>
    public readonly BusEvent<string> LevelUpDragon = new();

    /// <summary>Payload: dragonUid, training.</summary>
    public readonly BusEvent<string, Question> RankUpDragon = new();

    public readonly BusEvent OpenSelection = new();
    public readonly BusEvent CloseSelection = new();
    public readonly BusEvent BeginReleaseCardsSequence = new();
    public readonly BusEvent BeginRankUpSequence = new();
    public readonly BusEvent SequenceStarted = new();
    public readonly BusEvent SequenceComplete = new();

    /// <summary>Payload: dragonId, form.</summary>
    public readonly BusEvent<string, DragonForm> LoadNewTierModel = new();

    public readonly BusEvent NewTierModelLoadingComplete = new();

    /// <summary>Payload: animState, animEvent.</summary>
    public readonly BusEvent<string, string> SwapDragonModels = new();

    public readonly BusEvent StarAnimationComplete = new();
    public readonly BusEvent MaxSelectionReached = new();

    /// <summary>Payload: isLocked. Held from a press until its answer.</summary>
    public readonly LeasedSwitch LockUi = new();

    /// <summary>The turning points of the level-up and rank-up animations.</summary>
    public sealed class AnimationTriggerBus : EventBus
    {
        public readonly BusEvent LevelUpEvolve = new();
        public readonly BusEvent RankUpEvolve = new();
    }
}
