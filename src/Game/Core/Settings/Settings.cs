namespace Kelvar;

public enum AutomaticDownloadState
{
    NeverSeen = 0,
    Rejected = 1,
    Approved = 2,
}

/// <summary>What a player has set on this device.</summary>
public sealed class Settings
{
    public bool MusicEnabled { get; set; } = true;

    public bool SfxEnabled { get; set; } = true;

    /// <summary>Draws half as many frames.</summary>
    public bool PowerSaverEnabled { get; set; }

    public bool GeneralNotificationsEnabled { get; set; } = true;

    public bool PromotionsNotificationsEnabled { get; set; } = true;

    public bool ProgressNotificationsEnabled { get; set; } = true;

    /// <summary>Asks before many runes are spent.</summary>
    public bool RuneConfirmationEnabled { get; set; } = true;

    /// <summary>Whether the support may see the account.</summary>
    public bool SupportPrivacy { get; set; }

    /// <summary>Whether the player has answered the question about the support once.</summary>
    public bool FirstSetSupportPrivacy { get; set; }

    public bool AutomaticDownload { get; set; }

    public AutomaticDownloadState AutomaticDownloadEnum { get; set; }

    /// <summary>The version for which the player was last offered to download everything.</summary>
    public string? LastVersionsSeen { get; set; }

    /// <summary>The version whose content was downloaded completely.</summary>
    public string? LastVersionDownloaded { get; set; }

    /// <summary>Whether something changed since it was last reported.</summary>
    public bool HasChanged { get; set; } = true;
}
