using OmbrelNet.WebServices;

namespace Social;

/// <summary>The player's own name, and how its last change stands.</summary>
public sealed class GamerInfo() : PublicGamerInfo(null, DefaultIconId)
{
    /// <summary>A name that waits for the moderators is shown to its owner already.</summary>
    public override string GamerId => PendingGamerId ?? StoredGamerId;

    public string? PendingGamerId { get; set; }

    public GamerIdState State { get; set; }

    public short RemainingAttempts { get; set; } = DefaultRemainingAttempts;

    /// <summary>Whether the change that is under way costs runes.</summary>
    public bool PaidRename { get; set; }
}
