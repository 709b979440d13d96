/*
 * Reads a status text as a state: "online" in any casing gives Online, anything else, null
 * included, Offline.
 */
namespace Social.Presence;

public static class PresenceStateExtensions
{
    /// <summary>Whatever isn't known is offline.</summary>
    public static PresenceState ToPresenceState(this string status) =>
        nameof(PresenceState.Online).Equals(status, StringComparison.InvariantCultureIgnoreCase) ? PresenceState.Online : PresenceState.Offline;
}
