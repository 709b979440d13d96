using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The player's achievements as the server has last told them.</summary>
public sealed class AchievementsModel : IModel
{
    /// <summary>None until they are loaded.</summary>
    public List<Achievement>? Achievements { get; set; }

    public Achievement? GetAchievement(AchievementType type) => GetAchievement(type.ToString());

    public Achievement? GetAchievement(string key) => Achievements?.Find(achievement => achievement.Key == key);

    public void Clear() => Achievements = null;
}
