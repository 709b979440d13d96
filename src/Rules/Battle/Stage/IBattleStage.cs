using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>Where the steps of a battle are played: the battle screen. A battle that nobody watches has none.</summary>
public interface IBattleStage
{
    /// <summary>Seconds of game time, which stands still while the game is paused.</summary>
    double GameTime { get; }

    Battle4EventBus EventBus { get; }

    IProjectilesLayer ProjectilesLayer { get; }

    bool IsPaused => false;

    /// <summary>Something lies over the battle, such as a dragon's card. The next move could make that untrue, so autoplay waits with it.</summary>
    bool IsPlayerReading => false;

    /// <summary>Whether the player sees a gem where it will come to rest.</summary>
    bool HasArrived(BaseTile tile) => true;

    /// <summary>Takes the actors of the last wave off the field.</summary>
    void ClearEnemies()
    {
    }

    /// <summary>Gives an enemy a new actor, at its place and not yet seen.</summary>
    void PlaceEnemy(BattleDragonModel dragon)
    {
    }
}
