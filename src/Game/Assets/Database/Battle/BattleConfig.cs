using Kelvar.Engine;

namespace Kelvar;

/// <summary>The pauses of a battle on the screen, in seconds, how the screen shakes, and from when on it may play by itself.</summary>
public sealed partial class BattleConfig : Component
{
    [Authored] private List<DragonShakeSettingsAsset.ShakeSetting> _shakeSettings = [];

    [Authored]
    public float EnemyAttackDelay { get; set; } = 1;

    /// <summary>By how much longer the next enemy waits when this one uses its ability.</summary>
    [Authored]
    public float AbilityPause { get; set; }

    /// <summary>Between the player's last hit and the ability of the first enemy who acts.</summary>
    [Authored]
    public float PauseBeforeAbility { get; set; }

    [Authored]
    public float GridSpawnDelay { get; set; } = 0.5f;

    [Authored]
    public float DragonSpawnDelay { get; set; } = 1;

    /// <summary>So many battles of the first region are the player's own, before autoplay fights for him.</summary>
    [Authored]
    public int BattlesWithoutAutoplay { get; set; }

    /// <summary>One for each length of a combo; longer ones take the last.</summary>
    public IReadOnlyList<DragonShakeSettingsAsset.ShakeSetting> ShakeSettings => _shakeSettings;
}
