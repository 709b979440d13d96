namespace Kelvar;

/// <summary>Whether a battle could drop something rare, and what came of it.</summary>
public sealed class RareDropAnalyticsData
{
    public string? RareDropId { get; set; }
    public bool BagDisplaysRareDrop { get; set; }
    public bool BattleCouldHaveRareDrop { get; set; }
}
