namespace Kelvar.Data.OnlineOptions;

/// <summary>Costs of names and guilds, and how often news appear.</summary>
[Record]
public partial class SocialConfig
{
    /// <summary>How many names a player can have in all.</summary>
    public const short GamerIds = 4;

    /// <summary>The first name and the first change are free.</summary>
    private const int PaidGamerIds = 2;

    [Field(1), Positive, Usual(100)] public partial int RenameGamerIdCost { get; set; }
    [Field(2), Positive, Usual(100)] public partial int CreateGuildCost { get; set; }
    [Field(3), Positive, Usual(3)] public partial int InterstitialQueueMaximum { get; set; }
    [Field(4), Refers(To.Nothing)] public partial string? ApplePopupUrl { get; set; }
    [Field(5), Refers(To.Nothing)] public partial string? AppleSettingUrl { get; set; }
    [Field(6), Usual(43200)] public partial int InterstitialRedisplaySeconds { get; set; }

    /// <param name="namesLeft">How many names the player can still have.</param>
    public int GetRenameCost(int namesLeft) => namesLeft <= PaidGamerIds ? RenameGamerIdCost : 0;
}
