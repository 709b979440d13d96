namespace Kelvar.Battle;

/// <summary>Where the steps of a battle are played: the battle screen. A battle that nobody watches has none.</summary>
public interface IBattleStage
{
    /// <summary>Seconds of game time, which stands still while the game is paused.</summary>
    double GameTime { get; }

    Battle4EventBus EventBus { get; }

    IProjectilesLayer ProjectilesLayer { get; }
}
