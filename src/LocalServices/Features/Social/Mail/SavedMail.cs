using System.Globalization;
using System.Text.Json.Serialization;
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>All that is kept of a player's mailbox. Times are Unix milliseconds.</summary>
public sealed class SavedMail
{
    /// <summary>When the player first looked; 0 before.</summary>
    public long Since { get; set; }

    public long LastId { get; set; }

    public List<Mail> Mails { get; set; } = [];

    /// <summary>The letters that the player has had already, by name.</summary>
    public HashSet<string> LettersSent { get; set; } = [];

    /// <summary>The ids of mails, news and interstitials that the player has seen.</summary>
    public HashSet<string> Seen { get; set; } = [];

    /// <summary>The ids of the events whose gifts are taken.</summary>
    public HashSet<string> Claimed { get; set; } = [];

    /// <summary>When interstitials may come again, by their ids.</summary>
    public Dictionary<string, long> RepeatTimes { get; set; } = [];
}

/// <summary>A letter, something that is kept for the player, or a notice.</summary>
public sealed class Mail
{
    public long Id { get; set; }

    public long Sent { get; set; }

    public long Expires { get; set; }

    /// <summary>The name of a letter of the content.</summary>
    public string? Letter { get; set; }

    public Gift? Kept { get; set; }

    public RewardSource Reason { get; set; }

    /// <summary>The key of a text of the game, as is the next. Without them the game has its own.</summary>
    public string? Title { get; set; }

    public string? Text { get; set; }

    [JsonIgnore]
    public string Key => Id.ToString(CultureInfo.InvariantCulture);
}

/// <summary>So much of one thing: a resource, a kind of dragon, or the trust of one.</summary>
public sealed record Gift
{
    public ResourceType? Resource { get; set; }

    [Refers(To.Dragon)] public string? Dragon { get; set; }

    [Refers(To.Dragon)] public string? Trust { get; set; }

    [Positive] public int Amount { get; set; } = 1;
}
