/*
 * Plays the client against a world in which other players act on the same guild. The player has
 * account 1. A test changes the world directly, sends a command as another player or pushes news,
 * and then waits with Until for the client's Model or the screen to follow; in the other direction
 * it taps or calls Manager and looks at the world. TamperingWeb stands between the two where an
 * answer has to get lost or a service has to fail. It is attached before the tourist arrives, and
 * changes of several steps go through AsAWhole.
 */
using System.Numerics;
using Kelvar.Engine;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using OmbrelNet.WebServices;
using Social;
using Social.Chat;
using Social.GamerId;
using Social.Notification;
using static Kelvar.Game.Tests.Guilding.GuildWalks;

namespace Kelvar.Game.Tests.Guilding;

/// <summary>The real game, while others change its guild.</summary>
public sealed class GuildPlayTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    private static GuildManager Manager => SocialManager.Instance.GetManager<GuildManager>();

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void What_another_player_does_arrives_without_asking()
    {
        _tourist.Arrive();
        var others = new GuildWorld(_tourist.World);
        // Kept now, because the player is thrown out further below and the model then no longer
        // holds his guild.
        var (friend, guild, name) = (others.AddPlayer(), Model.GuildInfo!.Id, Model.GuildInfo.Alias);
        _tourist.OpenGuildHall();

        others.Send(friend, "sendJoinGuildRequest", $"{{'guildId':{guild}}}");
        _tourist.Until(() => _tourist.Shows("applicants", "Rider"));
        _tourist.Admit(friend);
        _tourist.Until(() => Model.GuildInfo?.GetMember(friend) != null);
        // The callback gets the error, so Assert.Null fails the test if the promotion is refused.
        Manager.Promote(friend, Assert.Null);
        _tourist.Until(() => _tourist.FindAll("profile/quit").Count > 0);

        // The lead comes back without the player having asked. The buttons for editing and the
        // applicants must return by themselves.
        others.Send(friend, "transferMastership", "{'accountId':1}");
        _tourist.Until(() => _tourist.FindAll("profile/edit").Count > 0 && _tourist.FindAll("applicants").Count > 0);
        // Hands the lead over once more, so that it is the friend who leads when he sends the
        // kick.
        Manager.Promote(friend, Assert.Null);
        _tourist.Until(() => Model.GuildInfo is { IsGuildMaster: false });

        others.Send(friend, "kickGuildMember", "{'accountIds':[1]}");
        _tourist.Agree();
        // Tells the model of the removal a second time, after the player has agreed to the first
        // notice. It must not open another popup.
        Model.KickFromGuild(1);
        _tourist.Settle();
        Assert.Null(Tourist.Screen.CurrentPopup);
        // The player's own entry must lose its guild too, not only the guild model.
        Assert.Null(PlayerInfo.GetPlayer(1).GuildMemberInfo);

        others.Send(friend, "sendGuildInviteByGamerId", $"{{'gamerId':'{_tourist.World.Accounts.Find(1)!.GamerId}'}}");
        _tourist.FollowInvitation(name);
        _tourist.Until(() => Model.GuildInfo?.Master?.AccountId == friend);

        // This removal is from guild 7, not the player's. The arrival of 77 is sent after it, so
        // once that shows, the removal has been handled and has neither emptied the model nor
        // stopped later news.
        _tourist.World.Push(1, new GuildMemberKicked { GuildId = "7" });
        _tourist.World.Push(1, new GuildMemberJoined { NewMemberAccountId = "77" });
        _tourist.Until(() => Model.GuildInfo?.GetMember(77) != null, "the news after a removal from another guild");
        Assert.Empty(_tourist.Game.TakeErrors());
    }

    [Fact]
    public void An_invitation_that_has_lapsed_while_the_machine_slept_leaves_the_list()
    {
        _tourist.Arrive();
        var (guilds, own) = (_tourist.World.Guilds, Model.GuildInfo!.Id);
        // The player leads the guild, so he hands it over before he is removed. The leader is read
        // again for the invitation, since it is another member by then.
        _tourist.World.AsAWhole(() =>
        {
            guilds.HandOver(guilds.Find(own)!.MemberIds.First(Neighbourhood.IsNeighbour));
            guilds.Kick(1);
            guilds.Invite(own, 1, guilds.Find(own)!.LeaderId);
        });
        _tourist.Until(() => Model is { IsGuilded: false, Invitation.Count: 1 });
        // The invitation is known by its end and not by the length of the list, so a new one that
        // comes in meanwhile doesn't disturb the check.
        var end = Model.Invitation[0].ExpirationDateInMillis;

        // The clock jumps instead of running, as on a machine that sleeps. The list has to notice
        // the lapse after waking.
        _tourist.Stage.Clock.Sleep(TimeSpan.FromDays(4));
        _tourist.Until(() => !Model.Invitation.Exists(entry => entry.ExpirationDateInMillis == end), "the list without it");
    }

    /// <summary>
    /// Both questions make sense only while the player leads, and both must go when the news of his
    /// removal comes.
    /// </summary>
    [Theory]
    [InlineData("kick")]
    [InlineData("promote")]
    public void A_question_that_only_a_leader_is_asked_ends_with_his_lead(string question)
    {
        _tourist.Arrive();
        _tourist.OpenGuildHall();
        _tourist.OpenOtherMember();
        _tourist.Tap($"leading/{question}");
        var popup = _tourist.WaitForPopup<ConfirmationPopupHandler>();

        _tourist.World.Push(1, new GuildMemberKicked { GuildId = $"{Model.GuildInfo!.Id}" });

        // Being dismissed is not enough: the popup must also have left the screen, where a notice
        // about the removal may stand in its place.
        _tourist.Until(() => popup.IsDismissed && Tourist.Screen.CurrentPopup?.CurrentHandler != popup, "the question to go");
    }

    [Fact]
    public void The_next_profile_begins_with_nothing_of_the_last()
    {
        _tourist.Arrive();
        _tourist.OpenGuildHall();
        var first = _tourist.OpenOtherMember();
        _tourist.Settle();
        // The last dot turns the last team panel away from its first team, which gives the next
        // profile something it could wrongly take over.
        _tourist.Tap(_tourist.FindAll<TeamPanel>()[^1].GetComponentsInChildren<PageDot>()[^1]);
        _tourist.Settle();
        _tourist.ClosePopups();
        _tourist.Settle();

        // Somebody other than the player and the member seen before; the highest score makes the
        // choice definite.
        _tourist.OpenMember(_tourist.FindAll<GuildMemberEntryPanel>().Select(static row => row.Data.PlayerInfo)
            .Where(member => member.AccountId != 1 && member != first).MaxBy(static member => member.PlayerScore)!.AccountId);
        _tourist.Settle();

        Assert.Equal(0, _tourist.FindAll<TeamPanel>()[^1].SelectedTeamIndex);
    }

    [Fact]
    public void A_removal_that_comes_while_the_guild_is_being_read_is_not_lost()
    {
        _tourist.Arrive();
        var (guild, isRead) = (Model.GuildInfo!.Id, false);
        // Emptied first, so that the model can get the guild only from the reading that starts
        // here.
        Model.ClearGuild();
        _tourist.Settle();
        Manager.RefreshCurrentGuild(_ => isRead = true);
        // Runs the game only until its request is out. Going on would let it take in the answer
        // before the removal is made.
        while (!_tourist.IsAnswerDue)
        {
            _tourist.Stage.Run();
        }

        // The first answer is here, and the game has yet to look at it.
        Assert.True(SpinWait.SpinUntil(() => !_tourist.IsAnswerDue, TimeSpan.FromSeconds(20)));
        // The waiting answer still lists the player, while the world and the news already say that
        // he is out. If the answer were simply taken over after the news, he would stay in a guild
        // that has removed him.
        _tourist.World.AsAWhole(() => _tourist.World.Guilds.OpenOf(1)!.Members.RemoveAll(member => member.AccountId == 1));
        _tourist.World.Push(1, new GuildMemberKicked { GuildId = $"{guild}" });

        // Both conditions are needed: before the reading has ended the model is empty anyway, and
        // that would prove nothing.
        _tourist.Until(() => isRead && !Model.IsGuilded, "the player to be out of the guild");
    }

    [Fact]
    public void A_search_that_the_player_has_given_up_opens_no_guild()
    {
        _tourist.Arrive();
        _tourist.BeginWithoutGuild();
        var found = 0;
        SocialManager.Instance.GetEventBus<GuildEventBus>().GuildFound.Connect(_ => found++);
        // The first pass closes the popup right after asking and must find nothing. The second one
        // lets the same search finish, which shows that the first would have found the guild.
        foreach (var givesUp in new[] { true, false })
        {
            SocialManager.Instance.GetEventBus<GuildViewEventBus>().ShowFindGuildView.Invoke();
            _tourist.WaitForPopup<FindGuildPopupHandler>();
            _tourist.Write("panel/input", "Egg Sitters");
            _tourist.FindAll<ConfirmationButtonBlock>().Single().GetComponentInChildren<Button>()!.Click.Invoke();
            if (givesUp)
            {
                Tourist.Screen.CurrentPopup!.CurrentHandler!.Close();
            }

            _tourist.Settle();
            // The count runs over both passes, so 1 after the second also means that the answer
            // given up in the first has not come late.
            Assert.Equal(givesUp ? 0 : 1, found);
        }
    }

    [Fact]
    public void A_search_for_a_name_that_no_guild_can_have_finds_none()
    {
        _tourist.Arrive();
        _tourist.BeginWithoutGuild();
        _tourist.Write("browser/name", "ä");
        _tourist.Tap("refresh");
        _tourist.Until(() => _tourist.FindAll<Label>().Exists(static label => label.Text.StartsWith("There is no such guild", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_search_whose_answer_is_lost_calls_no_guild_unknown()
    {
        using var web = new TamperingWeb();
        web.Attach(_tourist.Game);
        _tourist.Arrive();
        LeaveGuild();
        _tourist.OpenGuild();
        _tourist.Agree();
        _tourist.Until(() => _tourist.FindAll("suggestions").Count > 0);
        _tourist.Write("browser/name", "No Such Guild");
        _tourist.Tap("refresh");
        // First a real miss, so that the two messages can be told apart: this one says that the
        // guild doesn't exist.
        _tourist.Until(() => Warnings("There is no such guild") == 1);

        // An opening brace alone is not valid JSON, so the client can't read the answer. Null lets
        // every other command through unchanged.
        web.Answer = static command => command == "guildProfile" ? "{" : null;
        _tourist.Write("browser/name", "Egg Sitters");
        _tourist.Tap("refresh");
        _tourist.Until(() => Warnings("The guilds can't be reached") == 1);

        _tourist.Tap("search");
        _tourist.WaitForPopup<FindGuildPopupHandler>();
        _tourist.Write("panel/input", "Egg Sitters");
        _tourist.FindAll<ConfirmationButtonBlock>().Single().GetComponentInChildren<Button>()!.Click.Invoke();
        // The browser's message still stands below the popup, so the popup's own makes two.
        _tourist.Until(() => Warnings("The guilds can't be reached") == 2);

        web.Answer = null;
        // The same popup must still take the question, without the name being written again.
        _tourist.FindAll<ConfirmationButtonBlock>().Single().GetComponentInChildren<Button>()!.Click.Invoke();
        _tourist.Until(() => _tourist.FindAll("profile/join").Count > 0, "the guild");

        // Counts the labels on screen that begin with the text, so a message shown in two places
        // counts twice.
        int Warnings(string text) => _tourist.FindAll<Label>().Count(label => label.Text.StartsWith(text, StringComparison.Ordinal));
    }

    /// <summary>
    /// Either the search popup is open or the question whether to join Egg Sitters. Both lose their
    /// sense when Night Kites lets the player in.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_who_is_let_in_meanwhile_is_asked_about_no_other_guild(bool isStillSearching)
    {
        _tourist.Arrive();
        _tourist.BeginWithoutGuild();
        if (isStillSearching)
        {
            _tourist.Tap("search");
            _tourist.WaitForPopup<FindGuildPopupHandler>();
        }
        else
        {
            _tourist.Write("browser/name", "Egg Sitters");
            _tourist.Tap("refresh");
            // The pattern asks for exactly one row, so that the tap below can't hit a guild that
            // was listed before the search.
            _tourist.Until(() => _tourist.FindAll<GuildEntryPanel>() is [{ Data.Guild.Alias: "Egg Sitters" }]);
            _tourist.Tap(_tourist.FindAll<GuildEntryPanel>()[0]);
            _tourist.Tap("profile/join");
            _tourist.WaitForPopup<RequestJoinGuildPopupHandler>();
        }

        // Admitted by the world alone. The client has done nothing for it and has to learn it from
        // the news.
        _tourist.World.AsAWhole(() => _tourist.World.Guilds.Admit(_tourist.World.Guilds.All.Single(guild => guild.Alias.Text == "Night Kites").Id, 1));
        _tourist.Until(() => Model.IsGuilded);
        _tourist.Settle();

        Assert.Null(Tourist.Screen.CurrentPopup);
        Assert.NotEmpty(_tourist.FindAll("profile/quit"));
    }

    [Fact]
    public void A_player_who_joins_another_guild_from_elsewhere_reads_its_chat_and_writes_nothing_there_that_was_for_the_last()
    {
        _tourist.Arrive();
        _tourist.OpenGuild();
        _tourist.Tap("agree");
        // The text is typed but not sent. It was meant for the old guild and must not wait in the
        // input of the new one.
        _tourist.Tap("write/input");
        _tourist.Type("Only between us");
        _tourist.World.AsAWhole(() =>
        {
            var guilds = _tourist.World.Guilds;
            // The lead has to go to somebody else before the player joins another guild.
            guilds.HandOver(guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour));
            guilds.Join(guilds.All.Single(guild => guild.Alias.Text == "Egg Sitters").Id, 1);
        });

        var chat = SocialManager.Instance.GetModel<ChatModel>();
        // The chat follows the guild with a delay, so the guild's name alone doesn't show that its
        // messages are there.
        _tourist.Until(() => Model.GuildInfo?.Alias == "Egg Sitters" && chat.GetChannel(chat.GuildChannelId)?.DisplayedMessages.Count > 0, "the other guild's chat");
        _tourist.Until(() => _tourist.FindAll<ChatPanel>().Count > 0);
        Assert.Equal("", _tourist.FindAll("write/input").Single().GetComponent<InputField>()!.Text);
    }

    [Fact]
    public void A_chat_that_can_be_reached_only_once_another_screen_lies_over_it_is_there_when_the_player_comes_back()
    {
        // Without a readable chat room the guild screen shows the panel for a disabled chat.
        using var web = new TamperingWeb { Answer = static command => command == "guildChatRoom" ? "{" : null };
        web.Attach(_tourist.Game);
        _tourist.Arrive();
        _tourist.OpenGuild();
        _tourist.Until(() => _tourist.FindAll<ChatDisabledPanel>().Count > 0);
        // Opens the profile over the guild, so the chat connects while its panel is covered.
        // Coming back must show the messages and not the disabled panel again.
        _tourist.Tap("level");
        _tourist.WaitFor<KelvarPlayerProfileView>();

        web.Answer = null;
        SocialManager.Instance.GetManager<ChatManager>().Connect();
        var chat = SocialManager.Instance.GetModel<ChatModel>();
        // Waits for the data and only then goes back, since a chat that connected after the return
        // would check something else.
        _tourist.Until(() => chat.GetChannel(chat.GuildChannelId)?.Messages.Count > 0, "the chat");
        _tourist.Back();

        _tourist.Until(() => _tourist.FindAll<ChatGuildMemberMessagePanel>().Count > 0, "what was said");
    }

    [Fact]
    public void The_popup_about_a_stale_guild_repairs_it()
    {
        _tourist.Arrive();
        _tourist.OpenGuildHall();
        // The player gives up the lead first, so that he can quit without any further question
        // about a successor.
        Manager.Promote(Model.GuildInfo!.Members![1].AccountId, Assert.Null);
        _tourist.Until(() => Model.GuildInfo is { IsGuildMaster: false });
        // Taken out of the world without any news, so the client still believes in its guild. Its
        // request to quit then runs into the difference.
        _tourist.World.AsAWhole(() => _tourist.World.Guilds.OpenOf(1)!.Members.RemoveAll(member => member.AccountId == 1));

        _tourist.Tap("profile/quit");
        _tourist.Agree();

        // Looked for in the whole stack, because another popup may lie over it.
        _tourist.Until(() => Tourist.Screen.PopupStack.Any(popup => popup.CurrentHandler is ActionPopupHandler { MessageKey: "global_guild_error_outofsync_success" }));
        _tourist.Until(() => !Model.IsGuilded && _tourist.FindAll("suggestions").Count > 0);
    }

    /// <summary>
    /// Takes the deeds one after the other. In most of them the world does what was asked and then
    /// the answer is made unreadable, so the client must find out for itself that it worked. Every
    /// callback adds one entry to the answers, and waiting for the next count keeps the deeds
    /// apart.
    /// </summary>
    [Fact]
    public void A_refused_edit_is_taken_back_whole_and_a_deed_counts_when_only_its_answer_is_lost()
    {
        using var web = new TamperingWeb();
        web.Attach(_tourist.Game);
        _tourist.Arrive();
        var (world, guild, answers) = (_tourist.World, Model.GuildInfo!, new List<string>());
        Manager.EditGuild(new() { GuildAlias = "Night Kites", GuildIconId = 9, GuildLocationCode = "008" }, () => Assert.Fail("The name is taken."), code => answers.Add($"{code}"));
        _tourist.Until(() => answers.Count == 1);
        // The name was refused, so the icon and the location sent with it must fall back too, and
        // the refusal uses up none of the attempts to rename.
        Assert.Equal(("Emberwatch", 1, null, 3), (guild.Alias, guild.IconId, guild.LocationCode, guild.GuildMasterInfo!.AliasRemainingAttempts));

        var change = new EditGuildBody { GuildId = guild.Id, GuildAlias = "Emberwing", GuildIconId = 9 };
        // The edit is done, and the answer to the next one gets lost as well. The client has to
        // cope with two broken answers in a row and still report "renamed".
        LoseAnswer("editGuild", () =>
        {
            new GuildOffice(world).Edit(1, change);
            LoseAnswer("editGuild", static () => { });
        });
        Manager.EditGuild(change, () => answers.Add("renamed"), code => answers.Add($"not renamed {code}"));
        _tourist.Until(() => answers.Count == 2);

        // After the answer to the change, the next answer to accountGamerId is spoiled too, so one
        // failed look at the name must not be taken for a failed change.
        LoseAnswer("changeAccountGamerId", () =>
        {
            new GamerIds(world).Change(world.Accounts.Find(1)!, new() { Alias = "Robin" });
            LoseAnswer("accountGamerId", static () => { });
        });
        SocialManager.Instance.GetManager<GamerIdManager>().ChangeGamerId("Robin", paidRename: true, (_, state) => answers.Add($"named {state}"), _ => answers.Add("nameless"));
        _tourist.Until(() => answers.Count == 3);

        // Here the world does nothing. The icon can become 7 only if the client sends its wish
        // again.
        LoseAnswer("changeAccountGamerIdIconId", static () => { });
        SocialManager.Instance.GetManager<GamerIdManager>().ChangeGamerIcon(7);
        _tourist.Until(() => world.Accounts.Find(1)!.GamerIconId == 7);

        var applicant = guild.GuildMasterInfo!.JoinRequests[0].PlayerInfo.AccountId;
        LoseAnswer("acceptJoinGuildRequest", () => world.Guilds.Join(guild.Id, applicant));
        Manager.AcceptJoinGuild(applicant, (_, code) => answers.Add($"let in {code}"));
        _tourist.Until(() => answers.Count == 4);

        // The first and the last of the others. They have to be two different members, since the
        // one sent away can't take over the guild afterwards.
        var (mate, heir) = (guild.Members!.First(member => member.AccountId != 1).AccountId, guild.Members!.Last(member => member.AccountId != 1).AccountId);
        LoseAnswer("kickGuildMember", () => world.Guilds.Kick(mate));
        Manager.Kick(mate, error => answers.Add($"sent away {error}"));
        _tourist.Until(() => answers.Count == 5);
        LoseAnswer("transferMastership", () => world.Guilds.HandOver(heir));
        Manager.Promote(heir, error => answers.Add($"handed over {error}"));
        _tourist.Until(() => answers.Count == 6);

        // Both are found while the player still has his guild and kept for the requests below: one
        // is open and lets him in, the other is closed and takes an application.
        var (open, closed) = ((PublicGuildInfo?)null, (PublicGuildInfo?)null);
        Manager.FindGuild("Egg Sitters", found => open = found);
        Manager.FindGuild("Night Kites", found => closed = found);
        world.AsAWhole(() =>
        {
            world.Guilds.Kick(1);
        });
        // Waits for both guilds and for the removal, because the next request is one that a player
        // without a guild makes.
        _tourist.Until(() => (open, closed) is (not null, not null) && !Model.IsGuilded);
        // The first callback is for an application, the second for being in at once. An open guild
        // must end in the second, and a closed one further below in the first.
        LoseAnswer("quitJoinGuild", () => world.Guilds.Join(open!.Id, 1));
        Manager.RequestJoinGuild(open!, _ => Assert.Fail("The guild is open."), code => answers.Add($"joined {code}"));
        _tourist.Until(() => answers.Count == 7);

        LoseAnswer("quitGuild", () => world.Guilds.Leave(1));
        Manager.QuitGuild(code => answers.Add($"left {code}"));
        _tourist.Until(() => answers.Count == 8);

        LoseAnswer("sendJoinGuildRequest", () => world.Guilds.Apply(closed!.Id, 1));
        Manager.RequestJoinGuild(closed!, code => answers.Add($"asked {code}"), _ => Assert.Fail("The guild is closed."));
        _tourist.Until(() => answers.Count == 9);

        var wish = new CreateGuildBody { GuildAlias = "Cloud Chasers", GuildDescription = "", GuildIconId = 1, Type = GuildType.Open };
        // The guild is founded, and the next answer about the account's guild gets lost too. The
        // callback reads the name from the model, so the client must have read its new guild
        // before it reports success.
        LoseAnswer("createGuild", () =>
        {
            new GuildOffice(world).Create(1, wish);
            LoseAnswer("accountGuildInfo", static () => { });
        });
        Manager.CreateGuild(wish, () => answers.Add($"founded {Model.GuildInfo!.Alias}"), code => answers.Add($"not founded {code}"));
        _tourist.Until(() => answers.Count == 10);

        LoseAnswer("deleteGuild", () => world.Guilds.Dissolve(Model.GuildInfo!.Id));
        Manager.DeleteGuild(error => answers.Add($"closed {error}"));
        _tourist.Until(() => answers.Count == 11);
        // Dissolving has left him without a guild, so he is put into one again for the last deed.
        world.AsAWhole(() => world.Guilds.Join(closed!.Id, 1));
        _tourist.Until(() => Model.IsGuilded);

        // From here on every answer is broken and the world does nothing. This quit fails, so the
        // player must stay in his guild.
        web.Answer = static _ => "{";
        Manager.QuitGuild(code => answers.Add($"left{code}"));
        _tourist.Until(() => answers.Count == 12);
        // For a code, "None" means success, and for an error an empty end does. The bare "left" at
        // the end comes from a quit that got no code at all, in contrast to "left None" before it.
        Assert.Equal(["AliasAlreadyExists", "renamed", "named Validated", "let in None", "sent away ", "handed over ", "joined None", "left None", "asked None", "founded Cloud Chasers", "closed ", "left"], answers);
        Assert.True(Model.IsGuilded);

        // Spoils the next answer to one command, after doing in the world what the command asked
        // for. Other commands pass, and so does a repetition of the same one, unless the deed
        // arranges another loss.
        void LoseAnswer(string lost, Action deed) => web.Answer = command =>
        {
            if (command != lost)
            {
                return null;
            }

            // Cleared before the deed runs, because a deed may call LoseAnswer itself. In the
            // other order the second loss would be wiped out.
            web.Answer = null;
            world.AsAWhole(deed);
            return "{";
        };
    }

    /// <summary>
    /// Three lost answers have to be made good without further waiting, twelve after five more
    /// minutes have passed.
    /// </summary>
    [Theory]
    [InlineData(3, 0)]
    [InlineData(12, 300)]
    public void A_player_who_is_let_in_finds_himself_in_the_guild_also_when_the_first_answers_about_it_are_lost(int answers, float seconds)
    {
        using var web = new TamperingWeb();
        web.Attach(_tourist.Game);
        _tourist.Arrive();
        LeaveGuild();
        var lost = 0;
        // The counter rises only for accountGuildInfo, since the first condition is checked before
        // it. With 3, the calls that find 0, 1 and 2 are spoiled and the fourth gets through.
        web.Answer = command => command == "accountGuildInfo" && lost++ < answers ? "{" : null;

        _tourist.World.AsAWhole(() => _tourist.World.Guilds.Admit(_tourist.World.Guilds.All.Single(guild => guild.Alias.Text == "Night Kites").Id, 1));
        _tourist.Pass(seconds);

        _tourist.Until(static () => Model.GuildInfo?.Alias == "Night Kites");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_player_hears_that_a_guild_he_has_asked_has_let_him_in(bool isAway)
    {
        _tourist.Arrive();
        _tourist.BeginWithoutGuild();
        var hasAsked = false;
        // Emberwatch must answer with an application and not with entry at once, since the test is
        // about being let in later.
        Manager.FindGuild("Emberwatch", guild => Manager.RequestJoinGuild(guild!, _ => hasAsked = true, _ => Assert.Fail("The guild is closed.")));
        _tourist.Until(() => hasAsked);
        if (isAway)
        {
            // Five minutes go by while the game is closed, in which the guild can decide.
            _tourist.Restart(TimeSpan.FromMinutes(5), arrives: false);
            _tourist.Game.Start();

            // He closes the game again before it has opened.
            _tourist.Game.RunUntil(static () => Model.IsGuilded);
            Assert.True(SplashScreenView.IsShown);
            // The game is closed at this point. Having loaded the guild must not count as having
            // told the player.
            _tourist.Restart(arrives: false);
            _tourist.Game.Start();
        }
        else
        {
            _tourist.LetNeighboursAct(TimeSpan.FromMinutes(2));
        }

        _tourist.Until(() => Tourist.Screen.CurrentPopup != null && _tourist.Read().Contains("Emberwatch has taken you in"));
        _tourist.ClosePopups();
        // Once he has closed the notice, a further start must not bring it again.
        _tourist.Restart();
        _tourist.Settle();
        Assert.Null(Tourist.Screen.CurrentPopup);
    }

    /// <summary>Such as on a full disk. After some failures in a row the services would let him wait for a minute.</summary>
    [Fact]
    public void A_leader_hears_soon_that_the_services_could_not_keep_his_change()
    {
        using var web = new TamperingWeb();
        web.Attach(_tourist.Game);
        _tourist.Arrive();
        // Taken from the stage's clock, because the limit below is in the game's time and not in
        // that of the machine running the test.
        var (guild, begin, hasFailed) = (Model.GuildInfo!, _tourist.Stage.Clock.GetTimestamp(), false);

        web.Failing = "editGuild";
        Manager.EditGuild(new() { GuildAlias = guild.Alias, GuildIconId = 9 }, () => Assert.Fail("Nobody has kept it."), _ => hasFailed = true);
        _tourist.Until(() => hasFailed);

        // Ten seconds leave room for some repeated attempts but not for the minute's wait.
        Assert.True(_tourist.Stage.Clock.GetElapsedTime(begin) < TimeSpan.FromSeconds(10));
        // The icon was to become 9. A change that nobody has kept must be taken back to 1.
        Assert.Equal(1, guild.IconId);
    }

    [Fact]
    public void Looking_for_guilds_again_tells_also_whether_the_one_that_invites_has_room()
    {
        _tourist.Arrive();
        _tourist.BeginWithoutGuild();
        var host = _tourist.World.Guilds.All.Single(static guild => guild.Alias.Text == "Egg Sitters");
        _tourist.World.AsAWhole(() => _tourist.World.Guilds.Invite(host.Id, 1, host.MemberIds.First()));
        // A number taken now, since the host's member list changes with the departure below.
        var members = host.Members.Count;
        _tourist.Until(() => Shown() == members);

        // The member leaves without the player being told, so the smaller number can come only
        // from the refresh.
        _tourist.World.AsAWhole(() => _tourist.World.Guilds.Leave(host.MemberIds.Last()));
        _tourist.Tap("refresh");
        _tourist.Until(() => Shown() == members - 1);

        // Null while the row of the inviting guild isn't there, which equals no count and lets
        // Until go on waiting.
        int? Shown() => _tourist.FindAll<GuildEntryPanel>().Find(static entry => entry.Data is { Type: GuildEntryType.Invited, Guild.Alias: "Egg Sitters" })?.Data.Guild.MemberCount;
    }

    [Fact]
    public void An_invitation_tells_how_many_have_joined_only_when_that_is_known()
    {
        _tourist.Arrive();
        var host = _tourist.World.Guilds.All.Single(static guild => guild.Alias.Text == "Egg Sitters");
        // Done while the game is closed, so the invitation is already there at the next start and
        // its guild has not been read before.
        _tourist.Restart(arrives: false, meanwhile: player =>
        {
            var guilds = player.World.Guilds;
            guilds.HandOver(guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour));
            guilds.Kick(1);
            guilds.Invite(host.Id, 1, host.MemberIds.First());
        });
        using var web = new TamperingWeb { Failing = "guildProfile" };
        web.Attach(_tourist.Game);
        _tourist.Arrive();
        _tourist.OpenGuild();
        _tourist.Agree();
        _tourist.Until(() => Shown() != null);
        _tourist.Settle();
        // The row is there but its number is empty. An unknown count must not look like a guild
        // without members.
        Assert.Equal("", Shown());

        web.Failing = null;
        _tourist.Tap("refresh");
        _tourist.Until(() => Shown() == $"{host.Members.Count}/25");

        // Null means that there is no row yet, and an empty text that the row doesn't know its
        // number. The waiting above relies on the difference.
        string? Shown() => _tourist.FindAll<GuildEntryPanel>().Find(static entry => entry.Data is { Type: GuildEntryType.Invited, Guild.Alias: "Egg Sitters" })
            ?.GetComponentsInChildren<Label>().Single(static label => label.GameObject.Name == "members").Text;
    }

    [Fact]
    public void A_player_without_a_name_chooses_one_before_joining()
    {
        _tourist.Arrive();
        // The name is taken away in the world, and only the restart below lets the client read the
        // account without it.
        _tourist.World.Accounts.Change(1, account => account.GamerId = null);
        _tourist.World.AsAWhole(() =>
        {
            _tourist.World.Guilds.HandOver(_tourist.World.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour));
            _tourist.World.Guilds.Leave(1);
        });
        // The client's own memory of the last guild is cleared as well, so that it starts like
        // that of a player who had none.
        GuildModel.RememberGuild(0);
        _tourist.Restart();
        _tourist.OpenGuild();
        _tourist.Write("browser/name", "Egg Sitters");
        _tourist.Tap("refresh");
        _tourist.Until(() => _tourist.FindAll<GuildEntryPanel>() is [{ Data.Guild.Alias: "Egg Sitters" }]);
        _tourist.Tap(_tourist.FindAll<GuildEntryPanel>()[0]);

        _tourist.Tap("profile/join");
        _tourist.Until(() => _tourist.FindAll("panel/input").Count > 0);
        _tourist.Settle();
        // Closes the question without choosing a name. The join must then end with an explanation
        // instead of going on in silence.
        _tourist.ClosePopups();
        _tourist.Until(() => _tourist.Shows("FloatingNotification", "you need a name"));

        _tourist.Tap("profile/join");
        _tourist.Write("panel/input", "Robin");
        _tourist.Tap("confirm/button");
        // After the name is confirmed the join goes on by itself, without another tap on the
        // profile.
        _tourist.WaitForPopup<RequestJoinGuildPopupHandler>();
        _tourist.Tap("yes");

        // Being in the guild is not enough: the player's own guild data must have been set up too,
        // with a chest level and no claimed events.
        _tourist.Until(() => _tourist.FindAll("profile/quit").Count > 0 && Tourist.Player.GuildData is { IsGuildVirgin: false, CurrentChestLevel: > 0, EventClaimUUIDs: [] });
        Assert.NotEmpty(_tourist.FindAll("ZazAvadadBottomBar/guild"));
    }

    [Fact]
    public void Who_goes_on_a_raid_without_a_guild_hears_why_he_is_shown_guilds()
    {
        _tourist.Arrive();
        _tourist.BeginWithoutGuild();
        RaidDisplay.OpenTab();
        _tourist.Until(() => _tourist.Shows("FloatingNotification", "Guilds go on raids"));
    }

    [Fact]
    public void A_list_that_is_folded_away_shows_that_there_is_more()
    {
        _tourist.Arrive();
        _tourist.BeginWithoutGuild();
        // The arrow's turn with the list open. Folding must change it, or nothing would show that
        // rows are hidden.
        var open = Turn();
        _tourist.Tap("suggestions/header");
        _tourist.Until(() => _tourist.FindAll("suggestions/rows").Count == 0);
        Assert.NotEqual(open, Turn());
        _tourist.Tap("suggestions/header");
        _tourist.Until(() => _tourist.FindAll("suggestions/rows").Count == 1);

        System.Numerics.Quaternion Turn() => _tourist.FindAll("suggestions/arrow").Single().Transform.LocalRotation;
    }

    [Fact]
    public void A_child_reads_nothing_that_others_have_typed_and_writes_nothing()
    {
        // Must be set before the start, because the question about the age is asked while the game
        // opens.
        _tourist.World.AgeLaw = "COPPA";
        _tourist.Game.Start(acceptTerms: false);
        _tourist.Until(() => _tourist.FindAll<CoppaPopupHandler>().Count > 0);
        // The first button gives the child's answer, and accepting comes after it. The terms were
        // not accepted by Start, so the test does it by hand.
        _tourist.Tap(_tourist.FindAll<MultiButtonBlock>()[0].GetComponentsInChildren<Button>()[0]);
        _tourist.Tap("accept");
        _tourist.Until(() => Tourist.Screen.CurrentView is HomeView && !SplashScreenView.IsShown);
        _tourist.Settle();
        _tourist.ClosePopups();

        _tourist.OpenGuild();
        Assert.Equal(GuildView.Tabs.Guild, _tourist.WaitFor<GuildView>().ActiveTab);
        // The guild's name and its description were both typed by players, so neither may appear.
        Assert.DoesNotMatch("Emberwatch|We fly at dawn", _tourist.Read());
        Assert.Empty(_tourist.FindAll("profile/invite"));
        _tourist.Tap("profile/edit");
        _tourist.WaitFor<EditGuildView>();
        // The screen for editing can be opened, but without a way to confirm nothing leaves it.
        Assert.Empty(_tourist.FindAll("EditGuildView/confirm"));
        _tourist.Back();

        _tourist.World.AsAWhole(() =>
        {
            _tourist.World.Guilds.HandOver(_tourist.World.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour));
            _tourist.World.Guilds.Kick(1);
        });
        _tourist.Agree();
        _tourist.Until(() => _tourist.FindAll<GuildEntryPanel>().Count > 0);
        // Checked for every guild of the world, while rows are on the screen, so the names must be
        // missing from the rows themselves.
        Assert.All(_tourist.World.Guilds.All, guild => Assert.DoesNotContain(guild.Alias.Text!, _tourist.Read()));
        Assert.Empty(_tourist.FindAll("browser/create").Concat(_tourist.FindAll("browser/search")));
    }

    [Fact]
    public void The_options_of_a_message_go_when_the_wheel_goes_on_through_the_chat()
    {
        _tourist.Arrive();
        _tourist.OpenGuild();
        _tourist.Tap("agree");
        _tourist.Tap(_tourist.FindAll<ChatMessagePanelBase>()[2]);
        var options = Assert.Single(_tourist.FindAll<SocialTooltip>());
        var list = _tourist.FindAll<ChatListPanel>().Single().GetComponent<ScrollView>()!;
        // The place in the chat before the wheel turns, against which both halves of the test
        // compare.
        var place = list.VerticalNormalizedPosition;

        // Over the options' last button the wheel must move nothing: the options stay and the chat
        // keeps its place.
        _tourist.Stage.Hands.MoveTo(StageSpace.ToStage(options.GetComponentsInChildren<Button>()[^1].Transform.Position));
        _tourist.Stage.Hands.TurnWheel(Vector2.UnitY);
        _tourist.Pass(0.3f);
        Assert.Equal((true, place), (options.GameObject.Active, list.VerticalNormalizedPosition));

        // Away from the options the same turn reaches the chat, which scrolls and thereby closes
        // them.
        _tourist.Stage.Hands.MoveTo(new Vector2(-400, 0));
        _tourist.Stage.Hands.TurnWheel(Vector2.UnitY);
        _tourist.Pass(0.3f);
        Assert.False(options.GameObject.Active);
        Assert.NotEqual(place, list.VerticalNormalizedPosition);
    }

    [Fact]
    public void What_is_written_into_a_full_text_pushes_out_nothing_behind_it()
    {
        _tourist.Arrive();
        _tourist.OpenGuildHall();
        _tourist.Tap("profile/edit");
        var name = _tourist.WaitFor<EditGuildView>().GetComponentsInChildren<InputField>()[0];
        // This name has 23 characters and the field takes 25, so there is room for two more.
        name.Text = "Riders of the North Sea";
        name.Focus();
        // Four steps to the left, one for each character of " Sea", put the cursor right behind
        // "North".
        Array.ForEach(" Sea".ToCharArray(), _ => _tourist.Stage.Press(Key.Left));

        // "e" and "r" fill the field to 25. The "n" is refused, where cutting the text to its
        // length would have dropped the last "a".
        _tourist.Type("ern");
        Assert.Equal("Riders of the Norther Sea", name.Text);
        Assert.True(_tourist.Shows("EditGuildView", "That is too long."));
        // Removes the "r" before the cursor, which shows that the refused letter has not moved the
        // cursor.
        _tourist.Stage.Press(Key.Backspace);
        Assert.Equal("Riders of the Northe Sea", name.Text);
    }

    /// <summary>
    /// Takes the player out in the world and waits until the client has noticed. He must be in a
    /// guild with at least one neighbour, to whom the lead goes before the kick.
    /// </summary>
    private void LeaveGuild()
    {
        _tourist.World.AsAWhole(() =>
        {
            _tourist.World.Guilds.HandOver(_tourist.World.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour));
            _tourist.World.Guilds.Kick(1);
        });
        _tourist.Until(static () => !Model.IsGuilded);
    }
}
