/*
 * Reports the guild's name and id as user properties. GuildModel calls it on every OnChanged,
 * which is far more often than either value changes, so each is compared with the last one sent.
 */
using System.Globalization;

namespace Social;

/// <summary>Keeps the player's guild in the game's reports.</summary>
public sealed class SocialTracking
{
    public const string GuildId = "current_guild_id";
    public const string GuildName = "current_guild_name";
    public const string NotAvailable = "NA";

    private string _cachedGuildName = "";
    private string _cachedGuildId = "";

    public static ITrackingImplementation? TrackingImplementation { get; set; }

    public void OnGuildModelChanged(GuildInfo? guild)
    {
        Send(GuildName, guild?.Alias, ref _cachedGuildName);
        Send(GuildId, guild?.Id.ToString(CultureInfo.InvariantCulture), ref _cachedGuildId);
    }

    private static void Send(string property, string? value, ref string sent)
    {
        // No guild counts as NotAvailable, so leaving one is reported once and further changes
        // without a guild send nothing.
        if ((value ?? NotAvailable) != sent)
        {
            sent = value ?? NotAvailable;
            TrackingImplementation?.SetUserProperty(property, sent);
        }
    }
}
