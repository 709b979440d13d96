/*
 * Plays two games in one world: Wren's in this process and Ben's in the process behind
 * SecondPlayer. What is passed to _ben.Do or _ben.Ask runs over there as an errand, so statics
 * such as SocialManager.Instance, Log and Conversation speak of Ben's game inside those lambdas
 * and of Wren's outside. Only plain variables go along, and answers return as JSON, so an errand
 * can't use _wren or _ben. Each test starts with Join, takes turns between the two, and waits with
 * Until wherever one has to learn what the other did.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Arena;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Guilding;
using Kelvar.Game.Tests.People;
using Kelvar.Game.Tests.Raid;
using Kelvar.LocalServices.Features;
using OmbrelNet.Chat;
using Social;
using Social.Chat;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Together;

/// <summary>Two real games in one world.</summary>
public sealed class TwoPlayersTests : IClassFixture<SecondPlayer>, IDisposable
{
    /// <summary>
    /// Account ids in their common world: the veteran has 1 and the newcomer gets 2. Being
    /// constants, they are part of the code and can be used in errands without being carried along.
    /// </summary>
    private const long Wren = 1, Ben = 2;

    private readonly Tourist _wren = new("veteran");
    /// <summary>
    /// One process serves all tests of the class, as the fixture is made once. Wren's game is new
    /// for each test, so Ben has to join again each time.
    /// </summary>
    private readonly SecondPlayer _ben;

    public TwoPlayersTests(SecondPlayer ben)
    {
        _ben = ben;
        _wren.Arrive();
    }

    public void Dispose()
    {
        // Ben goes first: his game lives on the services of hers, and SecondPlayer waits for his
        // reply by letting her game run on.
        _ben.Leave();
        _wren.Dispose();
    }

    [Fact]
    public void They_see_each_other_come_talk_report_mute_and_go()
    {
        _ben.Join(_wren);
        OpenChat(_wren);
        // Has to be a lambda. Errand.Of takes the class from the delegate's Target, which is null
        // for a static method passed by its name.
        _ben.Do(game => OpenChat(game));
        _wren.Until(() => PlayerInfo.GetPlayer(Ben).PresenceInfo.State == PresenceState.Online);
        _ben.Do(game => game.Until(() => PlayerInfo.GetPlayer(Wren).PresenceInfo.State == PresenceState.Online, "Wren to be online"));

        ChatWalks.Write(_wren, "one");
        _ben.Do(game => ChatWalks.Write(game, "two"));
        // Ben is cut off while "three" is written, so he can only get it by catching up after
        // Connect. It must then stand in its right place, after his own line.
        _ben.Do(_ => ApplicationFacade.GetService<ChatClient>()!.Disconnect());
        ChatWalks.Write(_wren, "three");
        _ben.Do(_ => SocialManager.Instance.GetManager<ChatManager>().Connect());
        _ben.Do(game => game.Until(() => Conversation().Count == 3, "what was said meanwhile"));
        _wren.Until(() => Conversation().Count == 3);
        Assert.Equal(["1: one", "2: two", "1: three"], Conversation());
        Assert.Equal(["1: one", "2: two", "1: three"], _ben.Ask(_ => Conversation()));

        _ben.Do(game =>
        {
            // The first option reports the line, with a reason, and the second mutes its writer.
            // The report shows in the server's log, the muting in Ben's conversation, from which
            // all of Wren's lines vanish.
            ChatWalks.OpenOptions(game, "three");
            game.Tap("options/first");
            ChatWalks.ChooseReason(game);
            game.Tap("confirm/button");
            game.Agree();
            ChatWalks.OpenOptions(game, "three");
            game.Tap("options/second");
            game.Agree();
        });
        Assert.Equal([Ben], _wren.World.Shared.Read<ChatLog>(_wren.World.Guilds.Of(Wren)!.Id).Lines.Single(static line => line.Text == "three").ReportedBy);
        ChatWalks.Write(_wren, "four");
        _ben.Do(game => ChatWalks.Write(game, "five"));
        Assert.Equal(["2: two", "2: five"], _ben.Ask(_ => Conversation()));

        _ben.Do(game => game.Leave());
        _wren.Until(() => PlayerInfo.GetPlayer(Ben).PresenceInfo.State == PresenceState.Offline);
        ChatWalks.Write(_wren, "six");
        _ben.Do(game =>
        {
            game.Restart();
            game.OpenGuild();
            game.Until(() => Conversation().Count > 0, "what was said before");
        });
        // The muting outlasts the restart, and it covers "six" as well, which was written while he
        // was away.
        Assert.Equal(["2: two", "2: five"], _ben.Ask(_ => Conversation()));
    }

    [Fact]
    public void One_founds_a_guild_lets_the_other_in_hands_over_to_him_and_is_thrown_out_and_invited_again()
    {
        _ben.Join(_wren);
        LoseGuild();
        _wren.Tap("create");
        _wren.WaitFor<EditGuildView>();
        _wren.Write("EditGuildView/name", "Cloud Chasers");
        // A closed guild takes nobody in directly, which is why Ben sends a request and Wren has
        // to admit him.
        _wren.Tap("closed");
        _wren.Tap("EditGuildView/confirm");
        _wren.Tap("ConfirmationButtonBlock/button");
        _wren.WaitForPopup<GuildCreationConfirmationPopupHandler>();
        _wren.Tap("confirm/button");
        // The pattern needs a loaded guild with a known master and no alias pending; while
        // GuildInfo is null it doesn't match.
        _wren.Until(() => GuildWalks.Model.GuildInfo?.GuildMasterInfo is { PendingAlias: null });

        _ben.Do(game =>
        {
            game.Tap("search");
            game.WaitForPopup<FindGuildPopupHandler>();
            // In small letters, so the search must find "Cloud Chasers" regardless of case.
            game.Write("panel/input", "cloud chasers");
            game.Tap("confirm/button");
            game.Tap("profile/join");
            game.WaitForPopup<RequestJoinGuildPopupHandler>();
            game.Tap("yes");
            game.Agree();
        });
        _wren.Admit(Ben);
        // The model can know the new member before the screen shows him, so both are waited for.
        _ben.Do(game => game.Until(() => GuildWalks.Model.GuildInfo?.GetMember(Wren) != null && game.FindAll("profile/quit").Count > 0, "the new member's profile"));

        // He is away when he gets the lead.
        _ben.Do(game => game.Leave());
        _wren.OpenMember(Ben);
        _wren.Tap("promote");
        _wren.Agree();
        _wren.Until(() => GuildWalks.Model.GuildInfo is { IsGuildMaster: false });
        _wren.ClosePopups();

        // Turns "Marigold#1234" into "Marigold" and "1234" for the two fields of the invitation.
        // It is worked out here because the errand can't reach _wren; the array of strings goes
        // along.
        var name = _wren.World.Accounts.Find(Wren)!.GamerId!.Split('#');
        _ben.Do(game =>
        {
            game.Restart();
            game.OpenGuildHall();
            game.OpenMember(Wren);
            game.Tap("leading/kick");
            game.Agree();
            game.ClosePopups();
        });
        _wren.Agree();
        _wren.Until(() => _wren.FindAll("suggestions").Count > 0);
        _ben.Do(game =>
        {
            game.Tap("invite");
            game.WaitForPopup<InviteMemberPopupHandler>();
            game.Write("panel/name", name[0]);
            game.Write("panel/tag", name[1]);
            game.Tap("confirm/button");
            game.Agree();
        });
        _wren.FollowInvitation("Cloud Chasers");
        _ben.Do(game => game.Until(() => GuildWalks.Model.GuildInfo?.GetMember(Wren) != null, "Wren to be back"));
        // Checks more than her return: the guild has two members, and the lead is still with Ben.
        _wren.Until(() => GuildWalks.Model.GuildInfo is { MemberCount: 2, Master.AccountId: Ben });
    }

    [Fact]
    public void They_attack_each_other_online_and_away_and_both_logs_agree()
    {
        _ben.Join(_wren);
        _ben.Do(game => game.Leave());
        foreach (var id in new[] { Wren, Ben })
        {
            // Both defend with a single dragon of tier 1 and level 1, so that an attack played to
            // its end is won. First throws if a player owns no such dragon.
            _wren.World.ChangePlayer(id, player => player.Arena.SetDefence([new() { Uid = player.Game.Dragons.First(dragon => dragon is { Tier: 1, Level: 1 }).Uid }]));
        }

        // Real players are offered before neighbours.
        _wren.OpenArena();
        _wren.Tap("find");
        // One reroll is allowed. If the second offer isn't Ben either, the assertion below ends
        // the test.
        if (ArenaWalks.WaitForOpponent(_wren).OpponentId != Ben)
        {
            _wren.Tap("reroll");
        }

        Assert.Equal(Ben, ArenaWalks.WaitForOpponent(_wren).OpponentId);
        BattleWalks.Begin(_wren).Play();
        BattleWalks.WaitForResult<BattleArenaEndScreen>(_wren);
        _wren.Tap("continue");
        ArenaWalks.Rest(_wren);

        // He finds it in his log, flees from his revenge, and tries again.
        _ben.Do(game =>
        {
            game.Restart();
            game.OpenArena();
            // The newest row is Wren's attack this time. After the flight it is his own lost
            // attack, and the second call starts from that one.
            FightAgain(game);
            ArenaWalks.Flee(game);
            game.WaitForPopup<FleePopupHandler>();
            game.Tap("button");
            BattleWalks.WaitForResult<BattleArenaEndScreen>(game);
            game.Tap("continue");
            // Comes up after the lost fight and lies in the way of the next one; it is declined
            // through its handler.
            game.WaitForPopup<ArenaWinStreakUpsellPopupHandler>().OnNoButtonPressed();
            ArenaWalks.Rest(game);
            FightAgain(game).Play();
            BattleWalks.WaitForResult<BattleArenaEndScreen>(game);
        });

        // She would learn of his attacks at the next refresh. The arena shows what they have cost her before it takes another tap.
        ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.Arena);
        _wren.Until(() => Log().Count == 3);
        ArenaWalks.Rest(_wren);
        _wren.Tap("log");
        // The list on the screen holds the neighbours' duels too, so it has more rows than the
        // three that Log leaves.
        _wren.Until(() => _wren.FindAll<ArenaBattleLogPanel>().Count > 3);
        // From the newest back: Ben's win, the attack he fled from, which counts as lost, and
        // Wren's first win.
        Assert.Equal([(Ben, true), (Ben, false), (Wren, true)], Log().Select(row => (row.Attacker, row.HasWon)));
        // Each game records a duel from its own side. Log turns both into the same form, and
        // records compare by value, so the lists can be equal.
        Assert.Equal(Log(), _ben.Ask(_ => Log()));
        // The newest row holds the trophies after the last duel, so it has to match what each game
        // shows now.
        Assert.Equal((ArenaModel.Trophies, _ben.Ask(_ => ArenaModel.Trophies)), (Log()[0].TrophiesOfWren, Log()[0].TrophiesOfBen));
    }

    [Fact]
    public void They_fight_one_alpha_at_once_and_every_blow_counts_once()
    {
        _ben.Join(_wren);
        RaidWalks.OpenTab(_wren);
        // A neighbour strikes off all that is above the given health. With 200,000 in all, 30,000
        // done and 50,000 to be left, the blow is 120,000. Less than that must not be left
        // already, or the blow would be negative.
        LeaveAlpha(50_000);
        var damage = _ben.Ask(game =>
        {
            RaidWalks.OpenTab(game);
            var fight = Attack(game);
            fight.Play();
            CollectKeys(game);
            // Only the number comes back. The fight itself belongs to Ben's process and can't be
            // sent as an answer.
            return fight.Battle.Model.GuildAlphaBattleEndData!.DamageDealt;
        });
        // His one fight makes three entries in the log, and its damage stands in the last.
        _wren.Until(() => BlowsOf(Ben).Count == 3);
        Assert.Equal(damage, BlowsOf(Ben)[^1].Damage);

        // The next time he is still fighting when she kills it.
        LeaveAlpha(6000);
        // After one move the errand ends with the battle still open, so Wren can kill the alpha in
        // between.
        _ben.Do(game => Attack(game).Play(moves: 1));
        Attack(_wren).Play();
        CollectKeys(_wren);
        Assert.Equal(WorldAlphaData.LogEventType.LastBlow, BlowsOf(Wren)[^1].Type);
        damage = _ben.Ask(game =>
        {
            // Takes up the battle that the earlier errand left open, since its Fight was a local
            // there and is gone.
            var fight = new Fight(game);
            fight.Play();
            CollectKeys(game);
            return fight.Battle.Model.GuildAlphaBattleEndData!.DamageDealt;
        });
        _wren.Until(() => BlowsOf(Ben).Count == 4);
        // Ben's battle still knows the 6000 that were left when it began, so his blow is logged
        // with all of it although the alpha is already dead.
        Assert.Equal((6000, 6000), (damage, BlowsOf(Ben)[^1].Damage));
        var raid = RaidWalks.Raids.GetLatestBattle()!;
        // The late blow doesn't push the total above the alpha's health.
        Assert.Equal((WorldAlphaState.Defeated, raid.AlphaHp, 3), (raid.State, raid.TotalDamage, BlowsOf(Wren).Count));
        // The damage kept per entry and the log are summed apart from that total, and a blow lost
        // or counted twice in one of them would make them differ.
        Assert.Equal(raid.Damage.Sum(entry => entry.Damage), raid.LogEvents!.Sum(blow => blow.Damage));
    }

    /// <summary>The newest in the log is fought again.</summary>
    private static Fight FightAgain(Tourist tourist)
    {
        // Returns a fight that has begun but has not been played, so the caller decides whether to
        // flee or to play it out.
        tourist.Tap("log");
        tourist.WaitFor<ArenaLogsView>();
        tourist.Tap("details");
        tourist.WaitForPopup<ArenaLogInfoPopupHandler>();
        tourist.Tap("again");
        ArenaWalks.WaitForOpponent(tourist);
        return BattleWalks.Begin(tourist);
    }

    /// <summary>What the neighbours of the guild have to do for that.</summary>
    private void LeaveAlpha(int health) => RaidWalks.OnServer(_wren, raids =>
        raids.Strike(raids.Current, _wren.World.Guilds.Of(Wren)!.MemberIds.First(Neighbourhood.IsNeighbour), raids.Current.AlphaHp - raids.Current.TotalDamage - health));

    /// <summary>
    /// Gives an empty list while there is no raid or no log yet, so a wait can count its entries
    /// from the start. The newest entry is last.
    /// </summary>
    private static List<WorldAlphaData.LogEventData> BlowsOf(long accountId) => RaidWalks.Raids.GetLatestBattle()?.LogEvents?.FindAll(blow => blow.AccountId == accountId) ?? [];

    /// <summary>
    /// Ends in the guild view, from which Attack can set out again.
    /// </summary>
    private static void CollectKeys(Tourist tourist)
    {
        BattleWalks.WaitForResult<BattleGuildAlphaEndScreen>(tourist);
        tourist.Tap("collect");
        tourist.WaitFor<GuildView>();
    }

    private static Fight Attack(Tourist tourist)
    {
        RaidWalks.OpenTeamScreen(tourist);
        var fight = BattleWalks.Begin(tourist);
        // The rules come up before some fights only, and they keep the battle from taking a move.
        // Whichever shows first ends the wait, and closing popups does no harm if there is none.
        tourist.Until(() => fight.Battle.Interactable || Tourist.Screen.CurrentPopup != null, "the alpha's rules, or the first move");
        tourist.ClosePopups();
        return fight;
    }

    /// <summary>The real players' duels, newest first.</summary>
    private static List<Duel> Log() =>
    [
        .. from row in ArenaModel.Shared.BattleHistory
           where !Neighbourhood.IsNeighbour(row.OpponentId)
           let isWren = row.OpponentId == Ben
           let isAttack = row.IsOffensiveBattle()
           let own = row.TotalPlayerTrophies + row.TrophiesPlayer
           let others = row.TotalOpponentTrophies + row.TrophiesOpponent
           select new Duel(row.LoopUuid!, isWren == isAttack ? Wren : Ben, row.PlayerWon == isAttack, isWren ? own : others, isWren ? others : own),
    ];

    private void LoseGuild()
    {
        _wren.World.AsAWhole(() =>
        {
            var guilds = _wren.World.Guilds;
            // The lead goes to a neighbour before the two are thrown out, so the guild is left
            // with a master. Both games open the browser only after that.
            guilds.HandOver(guilds.Of(Wren)!.MemberIds.First(Neighbourhood.IsNeighbour));
            guilds.Kick(Wren);
            guilds.Kick(Ben);
        });
        OpenBrowser(_wren);
        _ben.Do(game => OpenBrowser(game));
    }

    private static void OpenBrowser(Tourist tourist)
    {
        tourist.OpenGuild();
        tourist.Agree();
        tourist.Until(() => tourist.FindAll("suggestions").Count > 0);
    }

    /// <summary>
    /// The agreement is tapped at the first visit only; after his restart Ben gets to the chat
    /// through OpenGuild alone.
    /// </summary>
    private static void OpenChat(Tourist tourist)
    {
        tourist.OpenGuild();
        tourist.Tap("agree");
    }

    /// <summary>
    /// Reads the game it runs in. "is var" is true for any value and just gives the model a name
    /// within the expression. A missing channel counts as empty, and neighbours' lines, other kinds
    /// of content and lines hidden by a report or muting are left out.
    /// </summary>
    private static List<string> Conversation() =>
    [
        .. from message in SocialManager.Instance.GetModel<ChatModel>() is var chat ? chat.GetChannel(chat.GuildChannelId)?.Messages ?? [] : []
           let text = message.Content as UserContent
           where text != null && !Neighbourhood.IsNeighbour(text.Sender) && ChatUtility.IsVisible(message)
           select $"{text.Sender}: {text.Text}",
    ];

    /// <summary>
    /// A duel told the same way by both games. When Wren attacks and wins, her row is an attack won
    /// (true, true) and Ben's a defence lost (false, false); the two values are equal in both, so
    /// HasWon, which is the attacker's, is true in either. The trophies are the total in the row
    /// plus the change, hence those after the duel.
    /// </summary>
    private sealed record Duel(string Loop, long Attacker, bool HasWon, int TrophiesOfWren, int TrophiesOfBen);
}
