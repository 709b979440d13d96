using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar;

/// <summary>Requests for battles and their outcome.</summary>
public sealed class BattleEventBus : EventBus
{
    public readonly BusEvent InitializeTestBattle = new();
    public readonly BusEvent<GameState> InitializeReplayBattle = new();
    public readonly BusEvent GoToBattle = new();
    public readonly BusEvent GoToTutorialBattle = new();
    public readonly BusEvent BattleRequest = new();
    public readonly BusEvent TeardownBattle = new();

    /// <summary>Payload: isPlayerVictory, alphaDamageDealt.</summary>
    public readonly BusEvent<bool, int> TeamDefeated = new();

    public readonly BusEvent<BattleType> BattleFled = new();

    /// <summary>The player has the runes to go on after a defeat, and wants to.</summary>
    public readonly BusEvent PurchaseContinue = new();
    public readonly BusEvent PurchaseContinueAlpha = new();
    public readonly BusEvent ContinueAlphaPurchased = new();

    /// <summary>Payload: newRewards, oldResources, oldTrust.</summary>
    public readonly BusEvent<RewardPayload, IReadOnlyDictionary<ResourceType, int>, IReadOnlyDictionary<string, int>> PlayAutoCompleteQuestWinSequence = new();
}
