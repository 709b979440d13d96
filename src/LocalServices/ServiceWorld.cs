namespace Kelvar.LocalServices;

/// <summary>What all services share: the accounts, the time, chance, and the text that signatures are made with.</summary>
public sealed record ServiceWorld(AccountStore Accounts, TimeProvider Clock, Random Random, string IntegrityText)
{
    /// <summary>Who may use the web services.</summary>
    public SessionTokens Tokens { get; } = new();

    /// <summary>The words that the web services have given for the tokens of providers.</summary>
    public Tickets<Credential> LoginCookies { get; } = new(Clock);

    /// <summary>The words that the game server has given for asking the web services about credentials.</summary>
    public Tickets<CredentialTicket> CredentialTickets { get; } = new(Clock);

    /// <summary>Where players find the content files; none while no web services run.</summary>
    public string? CdnUrl { get; set; }

    public WorldContent Content { get; } = new();

    /// <summary>The time as the protocols tell it: Unix milliseconds.</summary>
    public long Now => Clock.GetUtcNow().ToUnixTimeMilliseconds();

    /// <summary>A text that cannot be guessed.</summary>
    public string MakeSecret()
    {
        const int Size = 24;
        var bytes = new byte[Size];
        Random.NextBytes(bytes);
        return Convert.ToHexStringLower(bytes);
    }
}
