using Kelvar.LocalServices.Accounts;

namespace Kelvar.LocalServices;

/// <summary>What all services share: the accounts, the time, chance, and the text that signatures are made with.</summary>
public sealed record ServiceWorld(AccountStore Accounts, TimeProvider Clock, Random Random, string IntegrityText)
{
    /// <summary>Who may use the web services.</summary>
    public SessionTokens Tokens { get; } = new();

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
