using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>What the player has to do with the guild.</summary>
public sealed class PlayerGuildData
{
    [SfcParameter("ccl")] public long CurrentChestLevel { get; set; }
    [SfcParameter("ecus", optional: true)] public List<WorldAlphaData.ClaimedUuidsData>? EventClaimUUIDs { get; set; }

    /// <summary>The server has not heard yet that the player ever joined a guild.</summary>
    [SfcParameter("virg")] public bool IsGuildVirgin { get; set; }

    public bool HasClaimed(long guildId, string? raidUuid) =>
        EventClaimUUIDs?.Find(entry => entry.GuildId == guildId)?.ClaimedUUIDs?.Contains(raidUuid ?? "") ?? false;

    /// <summary>Replaces all that is noted for that guild.</summary>
    public void SetClaimed(long guildId, List<string>? raidUuids) =>
        EventClaimUUIDs = [.. EventClaimUUIDs?.Where(entry => entry.GuildId != guildId) ?? [], new() { GuildId = guildId, ClaimedUUIDs = raidUuids }];
}
