using Kelvar.Core;
using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>
/// Connects one battle with its screen. Steps ask the screen through it for what the player shall see, and it answers.
/// </summary>
public sealed class Battle4EventBus : EventBus
{
    // The course of the battle
    public readonly BusEvent<int, List<EnemyArrival>> EnemiesSpawned = new();
    public readonly BusEvent<EnemyArrival> EnemySpawned = new();

    /// <summary>The arriving enemies can be seen.</summary>
    public readonly BusEvent EnemiesAppeared = new();
    public readonly BusEvent EnemyExhausted = new();
    public readonly BusEvent EnemyRevived = new();
    public readonly BusEvent PlayerTurnEnd = new();
    public readonly BusEvent NewTurn = new();
    public readonly BusEvent GridShuffled = new();

    /// <summary>The first wave stands and the board is filled; the first turn is about to begin.</summary>
    public readonly BusEvent BattleOpened = new();

    /// <summary>The board has begun to take moves.</summary>
    public readonly BusEvent GridReady = new();

    /// <summary>Something has been seen to its end, such as an ability while the board takes moves.</summary>
    public readonly BusEvent StepSeen = new();

    /// <summary>All that has been decided has been shown, and nothing is in the air.</summary>
    public readonly BusEvent CameToRest = new();

    /// <summary>The battle is over, with or without victory, and its end has been shown.</summary>
    public readonly BusEvent<bool> GameOverSequenceReady = new();
    public readonly BusEvent ContinuePurchased = new();

    /// <summary>The player has collected what an end screen shows.</summary>
    public readonly BusEvent MoveEndSequence = new();

    /// <summary>Asks the screen to close. Payload: loadHome.</summary>
    public readonly BusEvent<bool> OnLeaveBattle = new();

    /// <summary>The server has replaced the state of the battle.</summary>
    public readonly BusEvent StateReset = new();

    // What the player does
    public readonly BusEvent<BattleDragonModel> AbilityCast = new();

    /// <summary>Something keeps a dragon from using its ability, and the player wants to know what.</summary>
    public readonly BusEvent<BattleDragonModel> CastRefused = new();

    /// <summary>A sentence names a dragon, and no names stand on the field.</summary>
    public readonly BusEvent<BattleDragonModel> SpokenOf = new();
    public readonly BusEvent<AutoplayMode> AutoPlayStatusChanged = new();
    public readonly BusEvent<IBattleDragon?> FocusedDragonChanged = new();
    public readonly BusEvent FocusedDragonReset = new();

    // For the rest of the game
    public readonly BusEvent<BattleDragonModel> AbilityLaunched = new();
    public readonly BusEvent<BattleDragonModel, int> DamageDealt = new();
    public readonly BusEvent<DragonSpecies> DragonDefeated = new();
    public readonly BusEvent GridAction = new();
    public readonly BusEvent GridActionCompleted = new();
    public readonly BusEvent PlayerTurn = new();
    public readonly BusEvent WaveCompleted = new();

    /// <summary>One side is beaten: whether the player has won, and the damage dealt to alphas.</summary>
    public readonly BusEvent<bool, int> TeamDefeated = new();

    // Displays
    /// <summary>A short message over the battle, as the key of its text.</summary>
    public readonly BusEvent<string> ShowNotification = new();
    public readonly BusEvent<bool, Action> ToggleBoardFilter = new();
    public readonly BusEvent<bool, Action> ToggleAbilityFilter = new();

    public readonly BusEvent ResetCombo = new();
    public readonly BusEvent<int, float> ComboChanged = new();
    public readonly BusEvent<int> ChangeRemainingTurns = new();
    public readonly BusEvent RemainingTurnsChanged = new();
    public readonly BusEvent<int, bool> StunCountChanged = new();
    public readonly BusEvent<ResourceType, int> ResourcesGainChanged = new();

    // Loot
    /// <summary>A medal has reached its counter.</summary>
    public readonly BusEvent ResourceCollected = new();
    public readonly BusEvent<LootItem> LootReceived = new();
    public readonly BusEvent RequestLootBagContent = new();
    public readonly BusEvent<LootBagContent> RespondLootBagContent = new();

    // Effects to play; each is answered by the callbacks that come with it
    public readonly BusEvent<VfxParameters, bool> PlayAbilityVfx = new();
    public readonly BusEvent<VfxParameters> PlayAbilityChargeVfx = new();
    public readonly BusEvent<BattleAbility, TriggerType> PlayAbilityTriggerVfx = new();
    public readonly BusEvent<BehaviourVfx, IBattleDragon, Action, Action?> PlayAbilityEffectVfxOnDragon = new();
    public readonly BusEvent<BoardEffectArrival, Action, Action> PlayAbilityEffectVfxOnBoard = new();
    public readonly BusEvent<IBattleDragon, IBattleDragon, Action> PlayDrainEffect = new();
    public readonly BusEvent<IBattleDragon, IBattleDragon, Action> PlayStealEffect = new();
    public readonly BusEvent<IBattleDragon, IBattleDragon, DragonBehaviourType, Action> PlayDragonToDragonBehaviourTrailEffect = new();
}
