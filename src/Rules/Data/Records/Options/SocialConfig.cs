namespace Kelvar.Data.OnlineOptions;

/// <summary>Costs of names and guilds, and how often news appear.</summary>
[Record]
public partial class SocialConfig
{
    [Field(1)] public partial int RenameGamerIdCost { get; set; }
    [Field(2)] public partial int CreateGuildCost { get; set; }
    [Field(3)] public partial int InterstitialQueueMaximum { get; set; }
    [Field(4)] public partial string? ApplePopupUrl { get; set; }
    [Field(5)] public partial string? AppleSettingUrl { get; set; }
    [Field(6)] public partial int InterstitialRedisplaySeconds { get; set; }
}
