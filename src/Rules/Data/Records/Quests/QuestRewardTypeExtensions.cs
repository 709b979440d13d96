namespace Kelvar.Data;

/// <summary>Tells the quests that are played for scales.</summary>
public static class QuestRewardTypeExtensions
{
    public static bool IsScale(this QuestRewardType type) => type is >= QuestRewardType.BlueScale and <= QuestRewardType.Special2;
}
