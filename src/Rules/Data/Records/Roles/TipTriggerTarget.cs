namespace Kelvar.Data;

/// <summary>What a condition looks at.</summary>
public enum TipTriggerTarget
{
    Allies = 0,
    PreviewEnemies = 1,
    Enemies = 2,
    FirstDefeated = 3,
    BattleMode = 4,
}
