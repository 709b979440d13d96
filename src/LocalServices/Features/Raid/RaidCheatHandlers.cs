/*
 * Lets a player change his guild's raids by command: wound the alpha, set its stars, move its time
 * window or replace the whole history. The handlers find the raids through RaidCheats.RaidsOf and
 * check the request with CheatGate.Require before they change anything. The window rule is shared
 * by the handlers that move a raid and that replace them all.
 */
namespace Kelvar.LocalServices.Features;

/// <summary>Wounds the running alpha in the name of a member of the player's guild.</summary>
internal sealed class CheatAddDamageWorldAlphaHandler : PlayerCommandHandler<CheatAddDamageWorldAlphaRequest, CheatAddDamageWorldAlphaResponse>
{
    protected override CheatAddDamageWorldAlphaResponse Handle(CheatAddDamageWorldAlphaRequest request, Player player)
    {
        var raids = RaidCheats.RaidsOf(player);
        // An account without a guild gives null here, which equals no guild id, so it is refused
        // as well.
        CheatGate.Require(player.World.Guilds.Of(request.AccountId)?.Id == raids.GuildId, $"{request.AccountId} is not in the player's guild.");
        CheatGate.Require(raids.Current.State != WorldAlphaState.UnAnnounced, "No raid is running.");
        CheatGate.Require(request.Damage > 0, "The damage must be above 0.");
        raids.Strike(raids.Current, request.AccountId, request.Damage);
        return new();
    }
}

/// <summary>Lets the guild's raid begin anew against an alpha of other stars.</summary>
internal sealed class CheatWorldAlphaLevelHandler : PlayerCommandHandler<CheatWorldAlphaLevelRequest, CheatWorldAlphaLevelResponse>
{
    protected override CheatWorldAlphaLevelResponse Handle(CheatWorldAlphaLevelRequest request, Player player)
    {
        CheatGate.Require(request.Level is >= 1 and <= WorldAlphaUtil.MostStars, $"An alpha has 1 to {WorldAlphaUtil.MostStars} stars.");
        // The range has been checked by now, so the cast to int can't change the level.
        RaidCheats.RaidsOf(player).SetStars((int)request.Level);
        return new();
    }
}

/// <summary>Moves the running or the next raid in time.</summary>
internal sealed class CheatWorldAlphaEndTimeHandler : PlayerCommandHandler<CheatWorldAlphaEndTimeRequest, CheatWorldAlphaEndTimeResponse>
{
    protected override CheatWorldAlphaEndTimeResponse Handle(CheatWorldAlphaEndTimeRequest request, Player player)
    {
        RaidCheats.RequireWindow(request.BeginTimestamp, request.EndTimestamp, player);
        RaidCheats.RaidsOf(player).SetWindow(request.BeginTimestamp, request.EndTimestamp);
        return new();
    }
}

/// <summary>Replaces all raids of the player's guild, unless they have changed since he saw them.</summary>
internal sealed class PostGuildSharedStorageHandler : PlayerCommandHandler<PostGuildSharedStorageRequest, PostGuildSharedStorageResponse>
{
    protected override PostGuildSharedStorageResponse Handle(PostGuildSharedStorageRequest request, Player player)
    {
        var (raids, history) = (RaidCheats.RaidsOf(player), request.Storage.BattleHistory);
        // A request made from an older version is refused, because Replace would overwrite
        // whatever has changed since.
        CheatGate.Require(request.Version == raids.Version, $"The raids are at version {raids.Version}.");
        // The pattern fails on a missing or empty history. It also asks for an id on the last
        // raid, since two missing ids would otherwise pass as equal.
        CheatGate.Require(history is [.., { Uuid: not null } last] && last.Uuid == request.Storage.CurrentBattleUuid, "The last raid must be the current one.");
        // Every raid is checked before Replace runs, so a single bad one leaves the present raids
        // untouched.
        foreach (var raid in history)
        {
            RaidCheats.RequireWindow(raid.BeginTimestamp, raid.EndTimestamp, player);
            // The health must fit an int, because RaidBattles.Plan casts it to one when an attack
            // starts.
            CheatGate.Require(
                WorldAlphaUtil.GetLookId(raid.AlphaId) != null && player.Content.Battles.GetBattleById(raid.AlphaId) != null && raid.AlphaHp is > 0 and <= int.MaxValue,
                $"\"{raid.AlphaId}\" with {raid.AlphaHp} health is no alpha of a raid.");
        }

        raids.Replace(history);
        return new();
    }
}

/// <summary>What the raid's cheats have in common.</summary>
internal static class RaidCheats
{
    public static GuildRaids RaidsOf(Player player) => GuildRaids.Of(player) ?? throw new CommandException("The player is in no guild.", CommandException.ServerError);

    /// <summary>
    /// The begin may lie in the past, as it must for a running raid, and so may the end, as for the
    /// finished raids of a history. Equal times are refused, and so is an end exactly 365 days from
    /// now.
    /// </summary>
    public static void RequireWindow(long begin, long end, Player player) => CheatGate.Require(
        begin > 0 && begin < end && end < player.Now + (365 * TimeSpan.MillisecondsPerDay), "A raid must end after it begins, and within a year.");
}
