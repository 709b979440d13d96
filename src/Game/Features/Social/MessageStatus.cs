namespace Kelvar;

/// <summary>What the player has done about a mail, a piece of news or an interstitial.</summary>
public enum MessageStatus
{
    Unset = -1,
    Consumed = 0,
    Read = 1,
    Unread = 2,
    Claiming = 3,
}
