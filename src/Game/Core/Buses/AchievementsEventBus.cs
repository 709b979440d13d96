using Kelvar.Core;

namespace Kelvar;

/// <summary>Achievements of the device's game service.</summary>
public sealed class AchievementsEventBus : EventBus
{
    public readonly BusEvent LoadAchievements = new();
}
