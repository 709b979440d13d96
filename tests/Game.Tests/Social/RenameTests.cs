/*
 * Checks that a name, a guild and a picture come out right when the server's answers are spoilt or
 * its services are down. TamperingWeb hands each command to the Answer hook, whose text takes the
 * place of the server's answer, so the hook does the server's work itself where the work is to
 * count. Each test attaches the web before arriving, breaks the answers, sets Answer back to null,
 * and then looks at both the game and the world.
 */
using Kelvar.Data;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using OmbrelNet.WebServices;
using Social;
using Social.GamerId;

namespace Kelvar.Game.Tests.People;

public sealed class RenameTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");
    private readonly TamperingWeb _web = new();

    /// <summary>
    /// Read anew at each call, so that Until sees the amount fall.
    /// </summary>
    private static int Runes => Tourist.Player.GetResourceAmount(ResourceType.Rune);

    public void Dispose()
    {
        _web.Dispose();
        _tourist.Dispose();
    }

    /// <summary>It can't be known at first, and he tries again.</summary>
    [Fact]
    public void A_new_name_whose_answer_was_lost_is_paid_once()
    {
        _web.Attach(_tourist.Game);
        _tourist.Arrive();
        var world = _tourist.World;
        world.Accounts.Change(1, static account => account.GamerIdChangesLeft = 2);
        var (runes, answers) = (Runes, new List<string>());

        // The rename is carried out in the world and its answer then cut to a lone "{", which is
        // no complete JSON. The question for the current name is spoilt as well, so the game can't
        // find out that way that it worked.
        _web.Answer = command =>
        {
            if (command == "changeAccountGamerId")
            {
                world.AsAWhole(() => new GamerIds(world).Change(world.Accounts.Find(1)!, new() { Alias = "Robin" }));
            }

            return command is "changeAccountGamerId" or "accountGamerId" ? "{" : null;
        };
        Rename();
        _web.Answer = null;
        Rename();

        // The first attempt ends in the second callback and the retry in the first, with the state
        // Validated.
        Assert.Equal(["nameless", "named Validated"], answers);
        // One price is 100: from 500 runes the amount has to come to 400, while two payments would
        // make it 300.
        _tourist.Until(() => Runes == runes - 100);

        void Rename()
        {
            // Counted before the request, so that the wait ends with the answer to this attempt.
            // At the second call it goes from 1 to 2.
            var count = answers.Count;
            SocialManager.Instance.GetManager<GamerIdManager>().ChangeGamerId("Robin", paidRename: true, (_, state) => answers.Add($"named {state}"), _ => answers.Add("nameless"));
            _tourist.Until(() => answers.Count > count);
        }
    }

    [Fact]
    public void What_others_are_to_see_of_a_player_outlasts_a_broken_connection()
    {
        _web.Attach(_tourist.Game);
        _tourist.Arrive();
        var (guild, answers) = (SocialManager.Instance.GetModel<GuildModel>(), new List<string>());
        _tourist.World.AsAWhole(() =>
        {
            // Another member gets the lead before account 1 is thrown out, so the guild still has
            // a master. The game must then have noticed, as founding needs a player without a
            // guild.
            _tourist.World.Guilds.HandOver(guild.GuildInfo!.Members!.First(static member => member.AccountId != 1).AccountId);
            _tourist.World.Guilds.Kick(1);
        });
        _tourist.Until(() => !guild.IsGuilded);

        var (wish, isFounded) = (new CreateGuildBody { GuildAlias = "Cloud Chasers", GuildDescription = "", GuildIconId = 1, Type = GuildType.Open }, false);
        // Each command gets a broken answer, but createGuild is carried out first. The guild
        // therefore exists in the world while the game doesn't know it, and the new picture has
        // not been stored at all.
        _web.Answer = command =>
        {
            if (command == "createGuild")
            {
                _tourist.World.AsAWhole(() => new GuildOffice(_tourist.World).Create(1, wish));
                isFounded = true;
            }

            return "{";
        };
        SocialManager.Instance.GetManager<GuildManager>().CreateGuild(wish, () => answers.Add("founded"), code => answers.Add($"not founded {code}"));
        SocialManager.Instance.GetManager<GamerIdManager>().ChangeGamerIcon(7);
        _tourist.Game.RunUntil(() => isFounded);
        // The services go down first and the ten seconds are counted from then, on the stage's
        // clock rather than the real one.
        var (revive, end) = (_tourist.Game.KillServices(), _tourist.Stage.Clock.GetUtcNow().AddSeconds(10));
        _tourist.Game.RunUntil(() => _tourist.Stage.Clock.GetUtcNow() > end, pace: 8);
        // Taken away before the services come back, so that the first request after that gets a
        // true answer.
        _web.Answer = null;
        revive();

        _tourist.Until(() => answers.Count > 0 && _tourist.World.Accounts.Find(1)!.GamerIconId == 7);
        _tourist.Settle();
        // Single also fails on a second callback, such as "not founded" next to "founded"; Settle
        // has given a late one time to come.
        Assert.Equal(("founded", 7), (answers.Single(), SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo.IconId));
    }
}
