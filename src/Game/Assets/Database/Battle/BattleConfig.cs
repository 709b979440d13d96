using Kelvar.Engine;

namespace Kelvar;

/// <summary>The pauses of a battle on the screen, in seconds, and how the screen shakes.</summary>
public sealed partial class BattleConfig : Component
{
    [Authored] private List<DragonShakeSettingsAsset.ShakeSetting> _shakeSettings = [];

    [Authored]
    public float EnemyAttackDelay { get; set; } = 1;

    [Authored]
    public float GridSpawnDelay { get; set; } = 0.5f;

    [Authored]
    public float DragonSpawnDelay { get; set; } = 1;

    /// <summary>One for each length of a combo; longer ones take the last.</summary>
    public IReadOnlyList<DragonShakeSettingsAsset.ShakeSetting> ShakeSettings => _shakeSettings;
}
