namespace Social;

/// <summary>What the game shows of guilds and the services hold them to.</summary>
public static class GuildRules
{
    public const int Seats = 25;

    /// <summary>How many names a guild can have in all.</summary>
    public const int Names = 4;

    /// <summary>How long invitations and requests last, in milliseconds.</summary>
    public const long Validity = 3 * TimeSpan.MillisecondsPerDay;

    /// <summary>Characters of one line of the chat.</summary>
    public const int LongestMessage = 140;
}
