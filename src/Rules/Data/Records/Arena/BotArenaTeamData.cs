namespace Kelvar.Data;

/// <summary>The team of an arena opponent who is no player.</summary>
[Record]
public partial class BotArenaTeamData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial int TrophyCount { get; set; }
    [Field(4), Refers(To.Dragon)] public partial List<string>? DragonInfo { get; set; }

    public void SetupFields() => DragonInfo = [];
}
