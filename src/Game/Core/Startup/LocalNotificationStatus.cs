namespace Kelvar;

/// <summary>Whether the system lets the game remind the player of things.</summary>
public enum LocalNotificationStatus
{
    Authorized = 0,
    Denied = 1,
    NotDetermined = 2,
}
