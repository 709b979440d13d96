namespace Kelvar.LocalServices.Features;

/// <summary>What is kept of one guild's chat. Times are Unix milliseconds.</summary>
internal sealed class ChatLog
{
    /// <summary>The oldest first.</summary>
    public List<ChatLine> Lines { get; set; } = [];

    /// <summary>What neighbours are still typing.</summary>
    public List<ChatLine> Answers { get; set; } = [];

    /// <summary>Up to when the neighbours have had their say.</summary>
    public long TalkedUntil { get; set; }

    /// <summary>Of the last real player who has written.</summary>
    public string? Language { get; set; }
}

/// <param name="AccountId">Who has written it, or whom the system speaks of.</param>
/// <param name="Text">Of a line of the system, its type.</param>
internal sealed record ChatLine(long Time, long AccountId, string Text, bool IsFromSystem = false)
{
    public Guid Id { get; init; } = Guid.NewGuid();

    public HashSet<long> ReportedBy { get; init; } = [];
}
