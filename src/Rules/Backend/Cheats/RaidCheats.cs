using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Wounds the alpha of the guild's raid in the name of a member.</summary>
[SfcRequest("n.cheat.guild_add_damage_alpha")]
public sealed class CheatAddDamageWorldAlphaRequest : BackendRequest<CheatAddDamageWorldAlphaResponse>
{
    [SfcParameter("accountId")] public long AccountId { get; set; }
    [SfcParameter("damage")] public long Damage { get; set; }
}

[SfcResponse("n.cheat.guild_add_damage_alpha")]
public sealed class CheatAddDamageWorldAlphaResponse : BackendResponse;

/// <summary>Sets the stars of the guild's raid.</summary>
[SfcRequest("n.cheat.guild_world_alpha_level")]
public sealed class CheatWorldAlphaLevelRequest : BackendRequest<CheatWorldAlphaLevelResponse>
{
    [SfcParameter("lvl")] public long Level { get; set; }
}

[SfcResponse("n.cheat.guild_world_alpha_level")]
public sealed class CheatWorldAlphaLevelResponse : BackendResponse;

/// <summary>Moves the guild's raid in time.</summary>
[SfcRequest("n.cheat.guild_world_alpha_end_time")]
public sealed class CheatWorldAlphaEndTimeRequest : BackendRequest<CheatWorldAlphaEndTimeResponse>
{
    [SfcParameter("begin_timestamp")] public long BeginTimestamp { get; set; }
    [SfcParameter("end_timestamp")] public long EndTimestamp { get; set; }
}

[SfcResponse("n.cheat.guild_world_alpha_end_time")]
public sealed class CheatWorldAlphaEndTimeResponse : BackendResponse;
