namespace Kelvar.Battle;

/// <summary>The pauses between steps, in seconds. They change nothing but the look of a battle.</summary>
public sealed record BattleTimings(
    float EnemyAttackDelay = 0.35f, float GridSpawnDelay = 0.5f, float DragonSpawnDelay = 0.5f, float AbilityPause = 0.25f,
    float PauseBeforeAbility = 0.3f, float BlastDelay = 0.4f);
