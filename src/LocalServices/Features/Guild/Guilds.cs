using System.Globalization;
using OmbrelNet.WebServices;
using Social.Notification;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// Who is in which guild, and every way in and out. Whether somebody has the right to a change is for its caller to check.
/// The guilds that it gives are for looking only.
/// </summary>
public sealed class Guilds(ServiceWorld world)
{
    private const int JoinsOfADay = 5;

    private static readonly IGuildListener[] Listeners = Discovery.MakeAll<IGuildListener>();

    public IReadOnlyList<Guild> All => world.Shared.Read<GuildRegister>().Settle(world.Neighbours.All).Guilds;

    /// <summary>The time of what is done, where that isn't now: the neighbours catch up on what they had planned.</summary>
    internal long? Backdate { get; set; }

    internal long Now => Backdate ?? world.Now;

    private GuildRegister Register => world.Shared.Open<GuildRegister>().Settle(world.Neighbours.All);

    public Guild? Find(long guildId) => All.FirstOrDefault(guild => guild.Id == guildId);

    /// <summary>None for somebody who is in no guild.</summary>
    public Guild? Of(long accountId) => All.FirstOrDefault(guild => guild.Has(accountId));

    public bool AreTogether(long accountId, long otherId) => Of(accountId)?.Has(otherId) == true;

    /// <summary>Credits a member and his guild with points of a raid.</summary>
    public void AddPoints(long accountId, long points)
    {
        if (OpenOf(accountId) is { } guild)
        {
            guild.Points += points;
            guild.Members.Find(member => member.AccountId == accountId)!.Points += points;
        }
    }

    /// <summary>After a raid: a strict leader removes the players who were there from its start and have not fought.</summary>
    public void KickIdlers(long guildId, long raidStart, IEnumerable<long> fighterIds)
    {
        if (Find(guildId) is { Temper: GuildTemper.Strict } guild && Neighbourhood.IsNeighbour(guild.LeaderId))
        {
            var players = guild.Members.Where(member => !Neighbourhood.IsNeighbour(member.AccountId) && member.JoinedAt <= raidStart);
            players.Select(member => member.AccountId).Except(fighterIds).ToList().ForEach(Kick);
        }
    }

    public Guild Found(long leaderId, GuildType type)
    {
        var guild = new Guild { Id = ++Register.LastId, FoundedAt = Now, Type = type, LeaderId = leaderId, Members = [new(leaderId, Now)] };
        WithdrawEverywhere(leaderId);
        Register.Guilds.Add(guild);
        Tell(GuildChangeKind.Founded, guild, leaderId);
        return guild;
    }

    public void Dissolve(long guildId)
    {
        var guild = Open(guildId);
        Register.Guilds.Remove(guild);
        PushToMembers(guild, new GuildDeleted { GuildId = Text(guildId) });
        Tell(GuildChangeKind.Dissolved, guild, guild.LeaderId);
    }

    /// <summary>Also takes the player out of any other guild.</summary>
    public void Join(long guildId, long accountId)
    {
        Leave(accountId);
        WithdrawEverywhere(accountId);
        var (guild, news) = (Open(guildId), new GuildMemberJoined { NewMemberAccountId = Text(accountId) });
        PushToMembers(guild, news);
        guild.Members.Add(new(accountId, Now));
        world.Push(accountId, news);
        if (!Neighbourhood.IsNeighbour(accountId))
        {
            Register.Joins[accountId] = [.. RecentJoins(accountId), Now];
        }

        Tell(GuildChangeKind.Joined, guild, accountId);
    }

    /// <summary>Lets in somebody who has asked for it.</summary>
    public void Admit(long guildId, long accountId)
    {
        Join(guildId, accountId);
        world.Push(accountId, new GuildJoinRequestAccepted { GuildId = Text(guildId) });
    }

    public void Leave(long accountId) => Remove(accountId, GuildChangeKind.Left);

    public void Kick(long accountId)
    {
        if (Remove(accountId, GuildChangeKind.Kicked) is { } guild)
        {
            world.Push(accountId, new GuildMemberKicked { GuildId = Text(guild.Id) });
        }
    }

    /// <summary>Makes a member the leader of his guild.</summary>
    public void HandOver(long accountId)
    {
        var guild = OpenOf(accountId)!;
        guild.LeaderId = accountId;
        PushToMembers(guild, new GuildMastershipTransfered { GuildId = Text(guild.Id), AccountIdGuildMaster = Text(accountId) });
        Tell(GuildChangeKind.HandedOver, guild, accountId);
    }

    public void Invite(long guildId, long accountId, long senderId)
    {
        Open(guildId).Invitations.Add(new(accountId, senderId, Now));
        world.Push(accountId, new GuildInviteRequest { GuildId = Text(guildId), AccountIdSender = Text(senderId) });
    }

    public void Apply(long guildId, long accountId)
    {
        var guild = Open(guildId);
        guild.Requests.Add(new(accountId, accountId, Now));
        world.Push(guild.LeaderId, new GuildJoinRequest { AccountIdSender = Text(accountId) });
    }

    /// <summary>Nobody flits from guild to guild all day.</summary>
    internal bool MayJoinAgain(long accountId) => RecentJoins(accountId).Count() < JoinsOfADay;

    /// <summary>All guilds for changing, without the invitations and requests that have lapsed.</summary>
    internal List<Guild> OpenAll()
    {
        var guilds = Register.Guilds;
        foreach (var guild in guilds)
        {
            guild.Invitations.RemoveAll(entry => entry.ExpiresAt <= Now);
            guild.Requests.RemoveAll(entry => entry.ExpiresAt <= Now);
        }

        return guilds;
    }

    internal Guild? TryOpen(long? guildId) => OpenAll().Find(guild => guild.Id == guildId);

    internal Guild? OpenOf(long accountId) => OpenAll().Find(guild => guild.Has(accountId));

    private static string Text(long id) => id.ToString(CultureInfo.InvariantCulture);

    private Guild Open(long guildId) => TryOpen(guildId) ?? throw new KeyNotFoundException($"There is no guild {guildId}.");

    private IEnumerable<long> RecentJoins(long accountId) =>
        Register.Joins.GetValueOrDefault(accountId, []).Where(time => Now - time < TimeSpan.MillisecondsPerDay);

    private Guild? Remove(long accountId, GuildChangeKind how)
    {
        if (OpenOf(accountId) is not { } guild)
        {
            return null;
        }

        if (guild.LeaderId == accountId)
        {
            throw new InvalidOperationException($"{accountId} leads guild {guild.Id}, and can't go before handing it over.");
        }

        guild.Members.RemoveAll(member => member.AccountId == accountId);
        Tell(how, guild, accountId);
        return guild;
    }

    private void WithdrawEverywhere(long accountId)
    {
        foreach (var guild in Register.Guilds)
        {
            guild.Requests.RemoveAll(entry => entry.AccountId == accountId);
            guild.Invitations.RemoveAll(entry => entry.AccountId == accountId);
        }
    }

    private void PushToMembers(Guild guild, Message news) => guild.Members.ForEach(member => world.Push(member.AccountId, news, guild.Topic));

    private void Tell(GuildChangeKind kind, Guild guild, long accountId) =>
        Array.ForEach(Listeners, listener => listener.OnGuildChanged(new(kind, guild, accountId, Now), world));
}
