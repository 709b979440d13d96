using System.Collections.Concurrent;
using OmbrelNet.WebServices;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// The way into a raid: the web services give a member a token, for which the game server seats him in his guild's loop.
/// Neither is kept on disk; a game that has lost them asks again.
/// </summary>
public sealed class RaidLoops(ServiceWorld world)
{
    private const long TokenLife = 2 * TimeSpan.MillisecondsPerMinute;

    /// <summary>For whoever has lost his connection in the middle of a battle, and is on his way back.</summary>
    private const long Patience = 2 * TimeSpan.MillisecondsPerMinute;

    private readonly ConcurrentDictionary<long, Pass> _passes = new();
    private readonly ConcurrentDictionary<long, Seat> _seats = new();
    private readonly ConcurrentDictionary<long, long> _cutOffAt = new();

    /// <summary>What comes of showing a token.</summary>
    public enum Verdict
    {
        Admitted,
        Expired,
        Refused,
    }

    /// <summary>Takes the place of the member's earlier token.</summary>
    public GetGuildLoopTokenResponse IssueToken(long accountId)
    {
        if (world.Guilds.Of(accountId) is not { } guild)
        {
            return new() { FailureReason = GetGuildLoopTokenResponse.FailureReasonCode.NotInGuild };
        }

        var pass = _passes[accountId] = new Pass(ServiceWorld.MakeSecret(), guild.Id, world.ClockTime + TokenLife);
        var state = _seats.Values.Any(seat => seat.GuildId == guild.Id) ? GuildLoopState.Running : GuildLoopState.New;

        // The status token only chooses among servers, and here there is one.
        return new() { GuildLoopInfo = new() { LoopToken = pass.Token, StatusToken = ServiceWorld.MakeSecret(), LoopState = state } };
    }

    public Verdict Check(long accountId, string token)
    {
        var (owner, pass) = _passes.FirstOrDefault(entry => entry.Value.Token == token);
        return world.Guilds.Of(accountId) is not { } guild || (pass != null && owner != accountId) ? Verdict.Refused
            : pass == null || pass.GuildId != guild.Id || pass.ExpiresAt < world.ClockTime ? Verdict.Expired
            : Verdict.Admitted;
    }

    /// <summary>Seats a member for as long as his session lasts.</summary>
    /// <returns>The id of the loop.</returns>
    public string Join(Session session)
    {
        var accountId = session.AccountId!.Value;
        var guildId = world.Guilds.Of(accountId)!.Id;
        var loop = _seats.Values.FirstOrDefault(seat => seat.GuildId == guildId)?.LoopUuid ?? ServiceWorld.MakeSecret();
        var seat = _seats[accountId] = new Seat(loop, guildId, session);
        session.Closed += () => OnCutOff(accountId, seat);
        return loop;
    }

    /// <summary>None for somebody who is in no loop, or no longer in its guild.</summary>
    public string? FindLoop(long accountId) =>
        _seats.GetValueOrDefault(accountId) is { } seat && seat.GuildId == world.Guilds.Of(accountId)?.Id ? seat.LoopUuid : null;

    /// <summary>Whether the member is in a loop, or was until a moment ago and hasn't left it by himself.</summary>
    public bool IsAwaited(long accountId) =>
        FindLoop(accountId) != null || (_cutOffAt.TryGetValue(accountId, out var time) && world.ClockTime - time < Patience);

    public void Leave(long accountId)
    {
        _seats.TryRemove(accountId, out _);
        _cutOffAt.TryRemove(accountId, out _);
    }

    private void OnCutOff(long accountId, Seat seat)
    {
        if (_seats.TryRemove(KeyValuePair.Create(accountId, seat)))
        {
            _cutOffAt[accountId] = world.ClockTime;
        }
    }

    private sealed record Pass(string Token, long GuildId, long ExpiresAt);

    private sealed record Seat(string LoopUuid, long GuildId, Session Session);
}

/// <summary>Offers the tokens of the raid loops.</summary>
internal sealed class RaidWebCommands(ServiceWorld world) : IWebFeature
{
    public void Offer(WebCommandTable commands) => commands.Add("guildLoopToken", call => world.RaidLoops.IssueToken(call.Player.Id));
}
