namespace Social.Chat;

/// <summary>What can be done about a message, in the order of the tooltip's buttons.</summary>
public enum ChatTooltipOption
{
    Report = 0,
    Mute = 1,
    Unmute = 2,
}
