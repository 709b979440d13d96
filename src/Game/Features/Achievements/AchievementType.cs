namespace Kelvar;

/// <summary>The achievements. The server knows each by its name.</summary>
public enum AchievementType
{
    TestAchievementTypeA = 0,
    TestAchievementTypeB = 1,
}
