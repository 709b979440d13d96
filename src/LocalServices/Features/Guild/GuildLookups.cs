/*
 * Answers the questions of the web services about guilds: a player's own guild and pending
 * entries, the profile of one guild, a handful to choose from, and the points of several. Each
 * answer is put together afresh from the guilds of the world, and no guild is changed here. Two
 * lookups still have side effects: GetOwn may first have the player prepared, and Browse lets
 * GuildLife plan invitations. Find is also how GuildDoor turns an id or a name into a guild.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using OmbrelNet.WebServices;

namespace Kelvar.LocalServices.Features;

/// <summary>What the web services tell about guilds.</summary>
internal sealed class GuildLookups(ServiceWorld world) : IWebFeature
{
    private const string PointsKey = "alpha_pts";
    private const int Suggestions = 8;

    public void Offer(WebCommandTable commands)
    {
        commands.Add("accountGuildInfo", call => GetOwn(call.Player));
        // A missing or unreadable guildId becomes null, which makes Find go by the alias instead.
        commands.Add("guildProfile", call => GetProfile(call.Player.Id, ToId(call.Parameters.GetValueOrDefault("guildId")), call.Parameters.GetValueOrDefault("guildAlias")));
        commands.Add("browseRandomGuild", call => Browse(call.Player));
        // Ids that are no numbers become null and match no guild, so they are left out of the
        // answer without an error.
        commands.Add("guildOnlineStorages", call => GetStorages([.. call.ReadList("guildId").Select(ToId)], call.ReadList("key")));
    }

    public AccountGuildInfoResponse GetOwn(Account player)
    {
        // This is asked before the game is, and a prepared player may come with a guild.
        if (player.Player == null && world.Newcomer != null)
        {
            // The change itself is empty; what counts is that the player goes through
            // ChangePlayer. It must come before the guilds are read below, or the answer would
            // miss a guild that the player arrives with.
            world.ChangePlayer(player.Id, static _ => { });
        }

        var (all, own) = (world.Guilds.OpenAll(), world.Guilds.OpenOf(player.Id));
        // Without a guild this compares null with the id and gives false, so own is not null
        // wherever leads is true.
        var leads = own?.LeaderId == player.Id;
        // Invitations and requests are stored with the guilds and not with the player, so both
        // lists are gathered by going through all open guilds, oldest entry first. The requests to
        // the own guild are shown to its leader only; a plain member gets an empty list.
        return new()
        {
            GuildId = own?.Id,
            GuildInfo = own == null ? null : new() { IsGuildMaster = leads, GuildAlias = own.Alias.Text, GuildIconId = own.IconId },
            GuildInvitations =
            [
                .. from guild in all
                   from entry in guild.Invitations
                   where entry.AccountId == player.Id
                   orderby entry.SentAt
                   select new GuildInvitation
                   {
                       GuildId = guild.Id,
                       GuildAlias = guild.Alias.Text,
                       GuildIconId = guild.IconId,
                       AccountIdSender = entry.SenderId,
                       CreationDateTimeInMillis = entry.SentAt,
                       ExpirationDateInMillis = entry.ExpiresAt,
                   },
            ],
            GuildJoinRequests =
            [
                .. from entry in leads ? own!.Requests : []
                   select new JoinRequest { AccountIdSender = entry.AccountId, CreationDateTimeInMillis = entry.SentAt, ExpirationDateInMillis = entry.ExpiresAt },
            ],
            GuildJoinRequestSent =
            [
                .. from guild in all
                   from entry in guild.Requests
                   where entry.AccountId == player.Id
                   orderby entry.SentAt
                   select new RequestSent
                   {
                       GuildId = guild.Id,
                       GuildAlias = guild.Alias.Text,
                       GuildIconId = guild.IconId,
                       CreationDateTimeInMillis = entry.SentAt,
                       ExpirationDateInMillis = entry.ExpiresAt,
                   },
            ],
        };
    }

    /// <summary>That of an unknown guild has no id.</summary>
    public GuildProfileResponse GetProfile(long callerId, long? guildId, string? alias = null) => Find(world, guildId, alias) is not { } guild ? new() : new()
    {
        GuildId = guild.Id,
        Type = guild.Type,
        IsJoinRequestPending = guild.Requests.Exists(request => request.AccountId == callerId),
        GuildAlias = guild.Alias.Text,
        GuildDescription = GuildRegister.Translate(guild.Description.Text, world.Accounts.Find(callerId)?.Language ?? "en"),
        GuildIconId = guild.IconId,
        AliasInformation = new() { LastAliasPendingStatus = guild.Alias.State, NbrUpdatesRemaining = guild.NamesLeft },
        GuildMasterAccountId = guild.LeaderId,
        MembersAccountIds = [.. guild.MemberIds.Where(id => id != guild.LeaderId)],
        CreationDateTimeInMillis = guild.FoundedAt,
        GuildLocationCode = guild.Country,
    };

    /// <summary>Some that have a seat and a name. Those of real players come first, so that friends find each other, and of the others those that are open.</summary>
    public BrowseRandomGuildResponse Browse(Account player)
    {
        // An account without a player has no level to check, so it gets suggestions but no
        // courting.
        if (player.Player != null)
        {
            GuildLife.Court(new Player(player, world));
        }

        // Full guilds, nameless ones and the player's own are left out, so the answer can hold
        // fewer than eight or none.
        var choice = world.Guilds.All.Where(guild => guild is { IsFull: false, Alias.Text: not null } && !guild.Has(player.Id)).ToArray();
        // Has to come before the sorting. OrderBy is stable, so guilds that rank alike keep this
        // random order, and each call can offer others.
        world.Random.Shuffle(choice);
        // The sort before Take decides who is offered, the one after it only the order shown. With
        // 3 guilds led by players and 20 led by neighbours, all 3 are offered together with 5
        // random others, whether open or closed, and among those 5 the open ones then come first.
        // For guilds led by players the type makes no difference.
        return new()
        {
            Guilds =
            [
                .. from guild in choice.OrderBy(IsNeighbours).Take(Suggestions).OrderBy(IsNeighbours).ThenBy(guild => IsNeighbours(guild) && guild.Type == GuildType.Closed)
                   select new RandomGuild { GuildId = guild.Id, GuildAlias = guild.Alias.Text, GuildIconId = guild.IconId, NbrMembers = guild.Members.Count, Type = guild.Type },
            ],
        };
    }

    /// <summary>Of all that a guild stores, only its points are public.</summary>
    public GetGuildOnlineStoragesResponse GetStorages(List<long?> guildIds, string[] keys) => new()
    {
        CollectionData =
        [
            .. from guild in world.Guilds.All
               where guildIds.Contains(guild.Id)
               select new GuildOnlineCollectionData { GuildId = guild.Id, Storages = keys.Contains(PointsKey) ? [PointsOf(guild)] : [] },
        ],
    };

    /// <summary>By its id, or without one by its name in any case.</summary>
    internal static Guild? Find(ServiceWorld world, long? guildId, string? alias) => guildId != null || alias == null
        ? world.Guilds.TryOpen(guildId)
        : world.Guilds.OpenAll().Find(guild => alias.Equals(guild.Alias.Text, StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// Goes by the leader alone: a guild with players in it still counts as the neighbours' while
    /// one of them leads it.
    /// </summary>
    private static bool IsNeighbours(Guild guild) => Neighbourhood.IsNeighbour(guild.LeaderId);

    /// <summary>
    /// Null, empty and non-numeric text all give null and no exception.
    /// </summary>
    private static long? ToId(string? text) => long.TryParse(text, CultureInfo.InvariantCulture, out var id) ? id : null;

    /// <summary>
    /// The points serve as the version too, so the version changes whenever the total does. The
    /// content holds that total and the points of each member by account id.
    /// </summary>
    private static GuildOnlineStorageData PointsOf(Guild guild) => new()
    {
        Key = PointsKey,
        ContentVersion = guild.Points,
        Content = new JsonObject
        {
            ["gui_alpha_pts"] = guild.Points,
            ["ply_alpha_pts"] = new JsonArray([.. guild.Members.Select(member => new JsonObject { ["aid"] = member.AccountId, ["pnts"] = member.Points })]),
        },
    };
}
