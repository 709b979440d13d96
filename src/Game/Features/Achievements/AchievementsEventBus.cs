using Kelvar.Core;

namespace Kelvar;

/// <summary>Achievements of the device's game service.</summary>
public sealed class AchievementsEventBus : EventBus
{
    public readonly BusEvent LoadAchievements = new();

    /// <summary>Payload: type, increment.</summary>
    public readonly BusEvent<AchievementType, int> IncrementAchievement = new();
}
