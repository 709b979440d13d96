/*
 * Sends guild commands to the local server as players of a small test world, then compares the
 * one-letter refusals, the JSON answers and the guilds themselves with what is expected. xUnit
 * builds a new instance for each test and each row of data, so a case begins with a world of its
 * own and Dispose ends it. A command goes through Try when its refusal matters, where an empty
 * string means success, and through Send when its answer does. Wait lets time go by, which
 * verdicts on names, the neighbours' replies and the lapsing of requests depend on.
 */
using System.Text.Json;
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.Web;
using OmbrelNet.WebServices;
using Social;

namespace Kelvar.Game.Tests.Guilding;

public sealed class GuildRuleTests : IDisposable
{
    private readonly TestWorld _test = new();
    private readonly GuildWorld _world;

    public GuildRuleTests() => _world = new(_test.World);

    private Guilds Guilds => _test.World.Guilds;

    public void Dispose() => _test.Dispose();

    /// <summary>The refusals are those of a stranger, an applicant, a member and the leader of a closed guild; "." is success.</summary>
    [Theory]
    [InlineData("editGuild", "{'guildId':GUILD,'guildAlias':'Other Name'}", "mmm.")]
    [InlineData("deleteGuild", "{'guildId':GUILD}", "nnmm")]
    [InlineData("createGuild", "{'guildAlias':'Guild CALLER'}", "..gg")]
    [InlineData("quitGuild", "{}", "nn.m")]
    [InlineData("quitJoinGuild", "{'guildId':GUILD}", "uu..")]
    [InlineData("quitJoinGuild", "{'exactGuildAlias':'egg sitters'}", "...m")]
    [InlineData("sendJoinGuildRequest", "{'guildId':GUILD}", ".jgg")]
    [InlineData("acceptJoinGuildRequest", "{'accountIdSenders':[APPLICANT]}", "rrr.")]
    [InlineData("refuseJoinGuildRequest", "{'accountIdSenders':[APPLICANT]}", "eee.")]
    [InlineData("kickGuildMember", "{'accountIds':[MEMBER]}", "mmm.")]
    [InlineData("kickGuildMember", "{'accountIds':[LEADER]}", "mmmm")]
    [InlineData("transferMastership", "{'accountId':MEMBER}", "mmm.")]
    [InlineData("transferMastership", "{'accountId':APPLICANT}", "mmmg")]
    [InlineData("sendGuildInvite", "{'accountIds':[100000CALLER]}", "ee..")]
    [InlineData("sendGuildInviteByGamerId", "{'gamerId':'rider#0001'}", "ee.x")]
    [InlineData("acceptGuildInvite", "{'guildId':GUILD,'accountIdSender':LEADER}", "iiii")]
    [InlineData("declineGuildInvite", "{'guildId':GUILD,'accountIdSender':LEADER}", "iiii")]
    [InlineData("guildChatRoom", "{}", "gg..")]
    [InlineData("guildLoopToken", "{}", "gg..")]
    public void Each_command_is_for_those_with_the_right_to_it(string command, string body, string expected)
    {
        var (callers, guild) = SetUpClosedGuild();
        // The ids are known only now, so the rows carry upper-case words for them. Replace minds
        // the case, which keeps "guildId" whole while GUILD becomes a number. CALLER waits for the
        // loop below, as it differs from caller to caller: for player 7, 100000CALLER becomes
        // 1000007.
        body = body.Replace("GUILD", $"{guild}").Replace("APPLICANT", $"{callers[1]}").Replace("MEMBER", $"{callers[2]}").Replace("LEADER", $"{callers[3]}");

        // The four act one after another in the same world, so a later caller meets whatever an
        // earlier success has changed.
        Assert.Equal(expected, string.Concat(callers.Select(caller =>
        {
            // A snapshot as text stays as it was even if the guild objects are changed in place,
            // so it also catches a refusal that comes halfway through the work.
            var before = JsonSerializer.Serialize(Guilds.All);
            var refusal = _world.Try(caller, command, body.Replace("CALLER", $"{caller}"));
            Assert.True(refusal == "" || before == JsonSerializer.Serialize(Guilds.All), $"The refused command of player {caller} has changed a guild.");
            return refusal == "" ? "." : refusal;
        })));
    }

    [Fact]
    public void Only_the_leader_sees_requests_and_verdicts_and_is_not_listed_twice()
    {
        var (callers, guild) = SetUpClosedGuild();

        Assert.Equal([0, 0, 0, 1], callers.Select(caller => _world.Send(caller, "accountGuildInfo")["guildJoinRequests"]!.AsArray().Count));
        Assert.Equal(["n", "n", "n", "v"], callers.Select(caller => (string?)_world.Send(caller, "currentGuildChangeState")["currentGuildAliasChangeState"]));
        Assert.Equal($"[{callers[2]}]", _world.Send(callers[0], "guildProfile", $"{{'guildId':{guild}}}")["membersAccountIds"]!.ToJsonString());
        Assert.Null(_world.Send(callers[0], "guildProfile", "{'guildId':'null','guildAlias':'No Such Guild'}")["guildId"]);
    }

    [Theory]
    [InlineData("{'guildAlias':'EMBERWATCH'}", "a")]
    [InlineData("{'guildAlias':'<b>Bold</b>'}", "c")]
    [InlineData("{'guildAlias':'Fine Name','guildDescription':'<size=900>'}", "d")]
    [InlineData("{'guildAlias':'Fine Name','guildLocationCode':'999'}", "l")]
    public void A_refused_founding_costs_nothing(string body, string refusal)
    {
        var founder = _world.AddPlayer();

        // A new player has 150 runes and a founding takes 100, so a purse still at 150 shows that
        // nothing was taken.
        Assert.Equal((refusal, 150), (_world.Try(founder, "createGuild", body), Runes(founder)));
    }

    [Fact]
    public void A_guild_takes_the_level_and_is_paid_as_it_is_founded()
    {
        var (young, poor, founder) = (_world.AddPlayer(level: 2), _world.AddPlayer(runes: 99), _world.AddPlayer());

        Assert.Throws<WebRefusal>(() => _world.Found(young, "Too Young"));
        Assert.Throws<WebRefusal>(() => _world.Try(young, "quitJoinGuild", "{'exactGuildAlias':'Egg Sitters'}"));
        Assert.Throws<WebRefusal>(() => _world.Found(poor, "Too Poor"));
        _world.Found(founder, "Just Right");

        Assert.Equal((13, 50), (Guilds.All.Count, Runes(founder)));
        Assert.Equal("a", _world.Try(_world.AddPlayer(), "createGuild", "{'guildAlias':'just right'}"));
    }

    [Fact]
    public void Only_names_that_pass_use_an_attempt_and_nobody_reads_one_before()
    {
        var leader = _world.AddPlayer();
        var guild = _world.Found(leader, "First Name");
        string Rename(string alias) => _world.Try(leader, "editGuild", $"{{'guildId':{guild},'guildAlias':'{alias}','guildDescription':'Hello'}}");
        // Straight after the founding the name has no verdict yet: readers get null, and a rename
        // is refused with "p" until the verdict is in.
        Assert.Equal((null, "p"), (Guilds.Find(guild)!.Alias.Text, Rename("Too Hasty")));

        // Three attempts are left once First Name has passed. Stupid Name fails, which leaves the
        // guild without a readable name but still with 3 attempts; the next three names pass and
        // bring the count to 2, 1 and 0. The wait before each rename keeps it from being refused
        // as too early.
        foreach (var (alias, shown, left) in new[] { ("Stupid Name", null, 3), ("Second Name", "Second Name", 2), ("Third Name", "Third Name", 1), ("Last Name", "Last Name", 0) })
        {
            Wait(seconds: 3);
            Assert.Equal("", Rename(alias));
            Wait(seconds: 3);
            Assert.Equal((shown, left), (Guilds.Find(guild)!.Alias.Text, Guilds.Find(guild)!.NamesLeft));
        }

        // With no attempts left a new name is refused, but an edit that keeps the present name
        // still passes.
        Assert.Equal(("o", ""), (Rename("One More"), Rename("Last Name")));
    }

    [Fact]
    public void Three_reporters_take_a_name_away_and_a_stale_report_is_refused()
    {
        var guild = _world.Named("Egg Sitters");
        var (first, second, third) = (_world.AddPlayer(), _world.AddPlayer(), _world.AddPlayer());
        string Report(long reporter) => _world.Try(reporter, "reportGuild", $"{{'offenderGuildId':{guild},'guildAlias':'Egg Sitters'}}");

        // The second report by the same player is accepted but doesn't count: if it did, the name
        // would fall with the second reporter and the third would already get "o". It falls with
        // the third, so the last report names an alias the guild no longer has.
        Assert.Equal(["", "", "", "", "o"], new[] { first, first, second, third, first }.Select(Report));
        Assert.Null(Guilds.Find(guild)!.Alias.Text);
    }

    [Fact]
    public void One_closed_guild_answers_and_one_lets_the_request_lapse()
    {
        var (patient, lucky) = (_world.AddPlayer(), _world.AddPlayer());
        var (deaf, friendly) = (_world.Named("Night Kites"), _world.Named("Order of the Acorn"));
        Array.ForEach([(patient, deaf), (lucky, deaf), (lucky, friendly)], wish => _world.Send(wish.Item1, "sendJoinGuildRequest", $"{{'guildId':{wish.Item2}}}"));
        int Waiting(long player) => _world.Send(player, "accountGuildInfo")["guildJoinRequestSent"]!.AsArray().Count;

        Wait(seconds: 120);
        // The friendly guild has let Lucky in, which also cleared his request to the other one,
        // while Patient's request still waits.
        Assert.Equal((friendly, 0, 1), (Guilds.Of(lucky)?.Id, Waiting(lucky), Waiting(patient)));
        Wait(seconds: 3 * 24 * 3600);
        Assert.Equal((null, 0), (Guilds.Of(patient), Waiting(patient)));
    }

    [Fact]
    public void A_player_without_a_guild_is_invited_twice_and_one_of_the_guilds_fills_a_day_later()
    {
        var player = _world.AddPlayer();
        _world.Send(player, "browseRandomGuild");
        Wait(seconds: 15 * 60);
        Assert.DoesNotContain(Guilds.All, guild => guild.IsFull && guild.Invitations.Exists(invitation => invitation.AccountId == player));

        Wait(seconds: 24 * 3600);
        // The list is turned round so that the full guild is tried first. The other way round the
        // first acceptance would succeed and, as the last line shows, leave no invitation to try.
        var invitations = _world.Send(player, "accountGuildInfo")["guildInvitations"]!.AsArray().Select(entry => (long)entry!["guildId"]!).Reverse().ToList();
        Assert.Equal(["h", ""], invitations.Select(guild => _world.Try(player, "acceptGuildInvite", $"{{'guildId':{guild}}}")));
        Assert.Empty(_world.Send(player, "accountGuildInfo")["guildInvitations"]!.AsArray());
    }

    [Fact]
    public void Nobody_joins_a_full_guild_or_a_sixth_in_a_day()
    {
        var player = _world.AddPlayer();
        string Join(string alias) => _world.Try(player, "quitJoinGuild", $"{{'exactGuildAlias':'{alias}'}}");

        Assert.Equal("h", Join("Stormbreakers"));
        // He moves between the two guilds without quitting in between. Turns 0 to 4 succeed and
        // turn 5 is refused; the earlier "h" from the full guild has not used up a join.
        Assert.Equal(["", "", "", "", "", "j"], Enumerable.Range(0, 6).Select(turn => Join(turn % 2 == 0 ? "Egg Sitters" : "Early Risers")));
        Assert.Single(Guilds.All, guild => guild.Has(player));
    }

    [Fact]
    public void Of_those_who_ask_one_joins_elsewhere()
    {
        var leader = _world.AddPlayer();
        var guild = _world.Found(leader, "Choosy Ones", isClosed: true);
        var seen = new HashSet<long>();
        for (var minute = 0; minute < 15; minute++)
        {
            Wait(seconds: 60);
            seen.UnionWith(Guilds.Find(guild)!.Requests.Select(request => request.AccountId));
        }

        // Distinct and Order make the result independent of how many asked and in which order: at
        // least one was let in, at least one already had another guild, and no other refusal came
        // up.
        Assert.Equal(["", "g"], seen.Select(id => _world.Try(leader, "acceptJoinGuildRequest", $"{{'accountIdSenders':[{id}]}}")).Distinct().Order());
    }

    [Fact]
    public void Over_a_month_members_come_and_go_and_the_best_player_gets_the_lead()
    {
        var (founder, star) = (_world.AddPlayer(), _world.AddPlayer());
        var (own, joined) = (_world.Found(founder, "Open Doors"), _world.Named("Early Risers"));
        var before = Guilds.Find(joined)!.MemberIds.ToList();
        _world.Send(star, "quitJoinGuild", $"{{'guildId':{joined}}}");
        _test.World.AsAWhole(() => Guilds.AddPoints(star, 5000));

        for (var day = 0; day < 30; day++)
        {
            Wait(seconds: 24 * 3600);
        }

        var everybody = Guilds.All.SelectMany(guild => guild.MemberIds).ToList();
        Assert.Equal(everybody.Count, everybody.Distinct().Count());
        Assert.All(Guilds.All, guild => Assert.True(guild.Has(guild.LeaderId) && guild.Members.Count <= GuildRules.Seats));
        // Both ends count. The open guild began with its founder alone, so it has grown by at
        // least five and still has two seats free.
        Assert.InRange(Guilds.Find(own)!.Members.Count, 6, GuildRules.Seats - 2);
        Assert.NotEmpty(before.Except(Guilds.Find(joined)!.MemberIds));
        Assert.Equal(star, Guilds.Find(joined)!.LeaderId);
    }

    /// <summary>
    /// The player is removed only if three things hold together: the guild is strict, the raid
    /// began after he joined, and he isn't among those who fought. Iron Talons is strict here and
    /// Early Risers isn't. The start is relative to the present: 1 is just after he joined, -1 just
    /// before, so that he could not have been there for the whole raid.
    /// </summary>
    [Theory]
    [InlineData("Iron Talons", 1, false, false)]
    [InlineData("Iron Talons", 1, true, true)]
    [InlineData("Iron Talons", -1, false, true)]
    [InlineData("Early Risers", 1, false, true)]
    public void A_strict_guild_removes_who_has_missed_a_whole_raid(string alias, int raidStartAfterJoining, bool hasFought, bool stays)
    {
        var (player, guild) = (_world.AddPlayer(), _world.Named(alias));
        _world.Send(player, "quitJoinGuild", $"{{'guildId':{guild}}}");

        _test.World.AsAWhole(() => Guilds.KickIdlers(guild, _test.World.Now + raidStartAfterJoining, hasFought ? [player] : []));

        Assert.Equal(stays, Guilds.Of(player) != null);
    }

    [Fact]
    public void The_neighbours_guilds_obey_the_rules_for_texts() => Assert.All(Guilds.All, guild =>
    {
        GuildValidators.IsAliasValid(guild.Alias.Text);
        Assert.All(["en", "de"], language => GuildValidators.IsDescriptionValid(GuildRegister.Translate(guild.Description.Text, language)));
        Assert.True(guild.Country == null || Social.GuildLocalizationKey.AvailableCountryCodes.Contains(guild.Country));
    });

    private void Wait(int seconds) => GuildWorld.Wait(_test, TimeSpan.FromSeconds(seconds));

    private int Runes(long player) => new LocalServices.Features.Player(_test.World.Accounts.Find(player)!, _test.World).Wallet[ResourceType.Rune];

    private (long[] Callers, long Guild) SetUpClosedGuild()
    {
        long[] callers = [_world.AddPlayer(), _world.AddPlayer(), _world.AddPlayer(), _world.AddPlayer()];
        var guild = _world.Found(callers[3], "Closed Circle", isClosed: true);
        // The end of a range is left out, so [1..3] means callers 1 and 2, the later applicant and
        // the later member.
        Array.ForEach(callers[1..3], applicant => _world.Send(applicant, "sendJoinGuildRequest", $"{{'guildId':{guild}}}"));
        _world.Send(callers[3], "acceptJoinGuildRequest", $"{{'accountIdSenders':[{callers[2]}]}}");
        // The guild's name needs its verdict first; a rename sent at once would be refused with
        // "p" instead of being judged by the caller's rights.
        Wait(seconds: 3);
        return (callers, guild);
    }
}
