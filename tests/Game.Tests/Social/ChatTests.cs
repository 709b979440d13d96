/*
 * Runs the chat client in a simulated game as account 1 and checks order, reconnection, access
 * keys, moderation and history against the chat room of the same test world. The constructor waits
 * for the guild channel's first page of history, so tests can use the channel from their first
 * line. Messages come in three ways: Say goes through the client's manager, SayAsNeighbour posts
 * straight into the room, and Send and Ask use a raw line that Connect has opened for a second
 * account. Such a line moves on while Until runs the game and ticks it, so whatever depends on one
 * has to be awaited with Until and not with the tourist's own method.
 */
using System.Collections;
using Kelvar.Game.Tests.Guilding;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Accounts;
using Kelvar.LocalServices.Features;
using Ombrel.Tasks;
using OmbrelNet.Authentication;
using OmbrelNet.Chat;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Presence;
using Social;
using Social.Chat;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.People;

/// <summary>The real game in a guild, and a second member on connections of his own.</summary>
public sealed class ChatTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");
    /// <summary>
    /// Connect adds each line here before it waits for it. Until ticks the lines in this list and
    /// Dispose releases them.
    /// </summary>
    private readonly List<ISfcEndpoint> _endpoints = [];

    public ChatTests()
    {
        _tourist.Arrive();
        // The channel can still be null in the first frames, hence the null check inside the
        // condition.
        _tourist.Until(() => Channel?.LastRetrievedPage != null);
    }

    private static ChatModel Chat => SocialManager.Instance.GetModel<ChatModel>();

    private static ChatManager Manager => SocialManager.Instance.GetManager<ChatManager>();

    /// <summary>
    /// Looked up at each use, so it also finds a channel that was cleared and joined anew. It is
    /// null while the model has none under the guild's id.
    /// </summary>
    private static ChannelModel? Channel => Chat.GetChannel(Chat.GuildChannelId);

    private long GuildId => _tourist.World.Guilds.Of(1)!.Id;

    private ChatLog Log => _tourist.World.Shared.Read<ChatLog>(GuildId);

    public void Dispose()
    {
        // The lines come from a factory of the running game, so they go before the game does.
        _endpoints.ForEach(endpoint => endpoint.Dispose());
        _tourist.Dispose();
    }

    [Fact]
    public void Two_members_see_each_other_come_talk_in_order_and_go_also_across_a_reconnection()
    {
        // Ben has to be in the guild before a key is issued to him. A key for an account outside
        // it is answered with MissingRights, as a later test shows.
        var (ben, line) = Connect(joinsGuild: true);
        var key = _tourist.World.ChatKeys.Issue(ben, GuildId).Key;
        var heard = new List<UserMessageEvent>();
        // Registered before the subscription, so that no message can arrive between the two and go
        // unheard.
        line.RegisterEventCallback<UserMessageEvent>(heard.Add);
        // One useless token stands beside the good one. Ask demands that the request succeeds, and
        // Ben has to hear the guild all the same.
        Ask(line, new SubscribeToChannelRequest { Tokens = ["of a former guild", key] });
        Ask(line, new SetPresenceStatusRequest { Status = "Online" });
        Until(() => PlayerInfo.GetPlayer(ben).PresenceInfo.State == PresenceState.Online);

        Ask(line, new PostMessageRequest { ChannelToken = key, Message = "one" });
        Assert.Equal(MessageState.Approved, Chat.Messages[Say("two")]);
        // With automatic reconnection the client might be back before "three" is posted. Switched
        // off, it stays away until Manager.Connect below, and "three" falls into the gap for
        // certain.
        ApplicationFacade.GetService<ChatClient>()!.AutoReconnectOnError = false;
        // Ben has a subscription too, so the side is picked by account. A bare Single would throw
        // on the two.
        _tourist.World.Online.SidesWith<ChatRoom.Subscription>().Single(side => side.Session.AccountId == 1).Session.Close();
        Until(() => !Manager.IsConnected());
        Ask(line, new PostMessageRequest { ChannelToken = key, Message = "three" });
        Manager.Connect();

        // "three" was posted while the client was away, so it has to be fetched after the
        // reconnection. Waiting for the count first keeps the comparison from running on a
        // half-filled list.
        Until(() => TextsOfRealPlayers().Count == 3);
        Assert.Equal(["one", "two", "three"], TextsOfRealPlayers());
        // Neighbours may talk at any moment, so their messages are left out on Ben's side as well.
        Assert.Equal(["one", "two", "three"], heard.Where(message => !Neighbourhood.IsNeighbour(message.Sender)).Select(message => message.Text));
        line.Disconnect();
        Until(() => PlayerInfo.GetPlayer(ben).PresenceInfo.State == PresenceState.Offline);
    }

    [Fact]
    public void A_message_stands_where_the_service_has_put_it_and_not_where_the_players_clock_would()
    {
        var (own, now) = (Guid.NewGuid(), _tourist.Stage.Clock.GetUtcNow());
        // By the player's clock "first" stands at +9 s, so "second" at +7 s goes before it. Then
        // the service returns the same identifier with +6 s: the message has to move ahead of
        // "second" and must not appear twice.
        Channel!.AddMessage(new ChatMessage(own, now.AddSeconds(9), new UserContent(1, "first")), MessageState.Received);
        Channel.AddMessage(new ChatMessage(Guid.NewGuid(), now.AddSeconds(7), new UserContent(2, "second")), MessageState.Approved);
        Channel.AddMessage(new ChatMessage(own, now.AddSeconds(6), new UserContent(1, "first")), MessageState.Approved);
        Assert.Equal(["first", "second"], TextsOfRealPlayers());
    }

    [Fact]
    public void A_connection_that_breaks_comes_back_by_itself()
    {
        // Here the game holds the one subscription there is, so Single needs no account.
        var old = _tourist.World.Online.SidesWith<ChatRoom.Subscription>().Single().Session;
        old.Close();
        var missed = SayAsNeighbour("Anybody there?");

        // IsConnected alone could still be true from before the break was noticed. A session other
        // than the old one, with at least one key in its note, proves that the client has
        // connected and also subscribed again.
        Until(() => _tourist.World.Online.SidesWith<ChatRoom.Subscription>().Any(side => side.Session != old && side.Note.Keys.Count > 0) && Manager.IsConnected());
        Assert.Equal(MessageState.Approved, Chat.Messages[Say("back again")]);
        // It was said after the session had been closed, so it shows that the gap is filled and
        // not just the connection restored.
        Until(() => Channel?.Messages.Any(message => message.Identifier == missed) == true);
    }

    [Fact]
    public void A_connection_that_does_not_come_back_by_itself_is_made_again_with_the_next_look_at_the_guild()
    {
        var (chat, presence) = (ApplicationFacade.GetService<ChatClient>()!, ApplicationFacade.GetService<PresenceClient>()!);
        // Both clients are kept from mending themselves, so a connection seen further down must
        // have been made by something else in the game.
        chat.AutoReconnectOnError = presence.AutoReconnectOnError = false;
        _tourist.World.Online.SidesWith<ChatRoom.Subscription>().Single().Session.Close();
        _tourist.World.Online.SidesWith<Presence.Watch>().Single().Session.Close();
        // Both must have noticed the break first, otherwise the wait after the leap would be met
        // by the old connections.
        Until(() => !chat.IsConnected && !presence.IsConnected);

        _tourist.Leap(TimeSpan.FromMinutes(6));
        Until(() => chat.IsConnected && presence.IsConnected);
        // Said after the reconnection: it arrives only if the channel is joined again, for which
        // an open connection isn't enough.
        var said = SayAsNeighbour("There you are!");
        Until(() => Channel?.Messages.Any(message => message.Identifier == said) == true);
    }

    [Fact]
    public void A_channel_whose_key_is_refused_once_is_joined_anew_and_what_was_said_meanwhile_is_read()
    {
        _tourist.OpenGuild();
        // isReported has three states: null until the callback has run, then whether the report
        // has arrived.
        var (keys, isRefused, isReported) = (new Queue<ChatToken>(), false, (bool?)null);
        // The queue holds a single key. The first call of GetKey hands it out, and each later one
        // is refused, so the channel that is there in the end can't have got its key from GetKey.
        keys.Enqueue(new(Channel!.Id, _tourist.World.ChatKeys.Issue(1, GuildId).Key, CanWrite: true, _tourist.Stage.Clock.GetUtcNow().AddMinutes(4)));
        ApplicationFacade.GetService<ChatClient>()!.ClearChannels();
        // The channels have just been cleared, so the report can't arrive. The callback still has
        // to come, with false, or the wait below doesn't end.
        Manager.ReportMessage(Channel.Id, new(), hasArrived => isReported = hasArrived);
        Until(() => isReported == false);
        Manager.JoinChannel(GetKey, joined => Assert.Null(joined.Error));
        // The first join has succeeded with the queued key, so this waits for the second call of
        // GetKey, which finds the queue empty.
        Until(() => isRefused);
        var said = SayAsNeighbour("Do you hear me?");

        Until(() => Channel?.Messages.Any(message => message.Identifier == said) == true);
        Assert.Equal(MessageState.Approved, Chat.Messages[Say("Loud and clear")]);
        Assert.NotEmpty(_tourist.FindAll<ChatListPanel>());

        // Written as an iterator because JoinChannel takes a routine. It fills in the result and
        // ends without waiting a frame.
        IEnumerator GetKey(TaskResult<ChatToken> result)
        {
            isRefused = !keys.TryDequeue(out var key);
            (result.Result, result.Error) = (key, isRefused ? new InvalidChatChannelAccessException(key.Id) : null);
            yield break;
        }
    }

    [Fact]
    public void The_newest_message_can_be_read_before_and_after_the_rules_are_agreed_to()
    {
        _tourist.OpenGuild();
        _tourist.Until(() => _tourist.FindAll<ScrollableItemPanelBase>().Count > 2);
        // Y grows upwards, so the lower edge of the lowest message has to be at or above the upper
        // edge of the guidelines. Otherwise they would cover the newest message.
        Assert.True(FindLowestMessage() >= _tourist.FindAll("guidelines")[0].Transform.WorldRect.Max.Y);

        _tourist.Tap("agree");
        _tourist.Until(() => _tourist.FindAll("guidelines").Count == 0);
        // With the guidelines gone the list has to use their room: the gap above the writing box
        // is at least 0, so nothing is covered, and at most 0.5, so no hole is left.
        Assert.InRange(FindLowestMessage() - _tourist.FindAll("write")[0].Transform.WorldRect.Max.Y, 0, 0.5f);

        float FindLowestMessage() => _tourist.FindAll<ScrollableItemPanelBase>().Min(message => message.Transform.WorldRect.Min.Y);
    }

    [Fact]
    public void A_text_that_nobody_has_got_comes_back_when_the_next_one_is_sent()
    {
        _tourist.OpenGuild();
        _tourist.Tap("agree");
        var (panel, line) = (_tourist.FindAll<ChatPanel>().Single(), _tourist.FindAll("write/input")[0].GetComponent<Engine.InputField>()!);
        // The player is taken out of the guild in the world alone, without a word to the client.
        // The panel still lets him write, and what he sends reaches nobody.
        _tourist.World.AsAWhole(() => _tourist.World.Guilds.OpenOf(1)!.Members.RemoveAll(member => member.AccountId == 1));

        line.Text = "first";
        panel.ForceSendChatMessage();
        line.Text = "second";
        // "second" is typed while "first" is still under way. When "first" turns out to be unsent
        // it mustn't overwrite the line. It waits in Unsent until the line is emptied by the next
        // sending, and then comes back.
        _tourist.Until(() => Channel?.Unsent.Count > 0);
        Assert.Equal("second", line.Text);
        panel.ForceSendChatMessage();
        Assert.Equal("first", line.Text);
    }

    [Fact]
    public void Another_session_of_the_game_server_leaves_the_chat_connected()
    {
        var (drops, result) = (0, new TaskResult());
        // Counts the drops because IsConnected at the end would also be true after a drop that was
        // quickly mended.
        ApplicationFacade.GetService<ChatClient>()!.Disconnected += (_, _) => drops++;
        var login = RuntimeHook.StartRoutine(ApplicationFacade.GetService<Bootstrap>()!.ReconnectWithToken("", result).ToRecursive())!;
        Until(() => !login.IsRunning);
        // Gives a drop that follows the login with some delay the time to show.
        _tourist.Pass(65);
        Assert.Equal((null, true, 0), (result.Error, Manager.IsConnected(), drops));
    }

    [Fact]
    public void Nobody_reads_or_writes_a_channel_that_is_not_his()
    {
        var (stranger, line) = Connect(joinsGuild: false);
        var keys = _tourist.World.ChatKeys;
        var heard = 0;
        line.RegisterEventCallback<UserMessageEvent>(_ => heard++);
        // Both keys are genuine. The first belongs to account 1 and is used on the stranger's
        // line, the second is the stranger's own, for a guild he isn't in.
        var (ofMember, ofStranger) = (keys.Issue(1, GuildId).Key, keys.Issue(stranger, GuildId).Key);

        // Another account's key is as invalid as an invented one. The stranger's own key passes
        // that check and fails on his rights.
        foreach (var (key, refusal) in new[] { (ofMember, ResultCode.InvalidToken), ("made up", ResultCode.InvalidToken), (ofStranger, ResultCode.MissingRights) })
        {
            // The subscription request itself succeeds even with a bad key, so its answer proves
            // nothing. What counts is that the handler hears none of the lines that Say sends in
            // each round.
            Ask(line, new SubscribeToChannelRequest { Tokens = [key] });
            Assert.Equal(refusal, (Send(line, new PostMessageRequest { ChannelToken = key, Message = "hello" }).GetResponse() as BaseResponse)?.Result);
            Assert.Equal(refusal, (Send(line, new GetMessageHistoryRequest { ChannelToken = key }).GetResponse() as BaseResponse)?.Result);
            Say("for members only");
        }

        // This time the channel's id stands where the key belongs. Send is used and not Ask, since
        // the outcome is read from the log.
        Send(line, new ReportMessageRequest { ChannelToken = Channel!.Id, MessageId = Log.Lines[^1].Id });
        Assert.Empty(Log.Lines[^1].ReportedBy);
        // A login on the chat line doesn't open the game's own requests. Having no response at all
        // passes here too.
        Assert.False(Send(line, new GetPlayerGameRequest()).GetResponse() is { Ok: true });
        Assert.Equal(0, heard);

        _tourist.Leap(TimeSpan.FromHours(1));
        // An hour later the key has run out even for its rightful owner, and the result says
        // expired and not invalid.
        Assert.Equal(ResultCode.ExpiredToken, keys.Check(ofMember, 1, out _));
    }

    [Fact]
    public void The_history_comes_page_by_page_a_neighbour_answers_and_a_rude_word_is_kept_from_the_others()
    {
        Assert.True(Channel!.LastRetrievedPage!.HasNextPage);
        // The pattern keeps the page that was last seen. The wait inside ends when another one has
        // replaced it, so each round asks for a further page and the loop ends at the page without
        // a next one.
        while (Channel.LastRetrievedPage is { HasNextPage: true } page)
        {
            Manager.GetNextChatLogPage(Channel.Id, null);
            Until(() => Channel.LastRetrievedPage != page);
        }

        // Both sides are sorted by identifier, so this compares which messages there are, not
        // their order. A message held twice or left out makes it fail.
        Assert.Equal(Log.Lines.Select(line => line.Id).Order(), Channel.Messages.Select(message => message.Identifier).Order());

        var rude = Say($"you {WorldFile.Read<Moderation.Words>().Refused[0]}");
        // The service does answer a rude message, so Say returns without an error. The refusal
        // shows in the state, and the log of the room doesn't get the line.
        Until(() => Chat.Messages[rude] == MessageState.Refused);
        Assert.DoesNotContain(Log.Lines, line => line.Id == rude.Identifier);

        Say("What a lovely day.");
        Say("Are you real people?");
        Say("Hello?");
        // Three messages in a row bring a single answer. It is already written down, with a time
        // that may lie ahead.
        var answer = Log.Answers.Single();
        Assert.Matches("this game|the game|live in here", answer.Text);
        // The game is away for just the milliseconds that are left until the answer's time, so the
        // answer has to come from the world and not from the client that was running before.
        _tourist.Restart(TimeSpan.FromMilliseconds(answer.Time - _tourist.World.Now));
        _tourist.Until(() => Channel?.Messages.Any(message => message.Identifier == answer.Id) == true);
    }

    [Fact]
    public void Neighbours_and_their_guilds_speak_the_language_of_a_player_who_has_only_read_so_far()
    {
        var world = _tourist.World;
        world.Accounts.Change(1, account => account.Language = "de");
        world.AsAWhole(() =>
        {
            var log = world.Shared.Open<ChatLog>(GuildId);
            // Emptied and set back to 0, the log is filled anew by CatchUp, now that the account's
            // language is "de". Lines from before the change would spoil the check.
            log.Lines.Clear();
            log.TalkedUntil = 0;
            return ChatTalk.CatchUp(world, GuildId);
        });

        Assert.NotEmpty(Log.Lines);
        var speech = WorldFile.Read<ChatTalk.Script>().Languages;
        Assert.All(Log.Lines, line => Assert.Contains(line.Text, speech["de"].Talk));
        // The same room read in "en" gives English lines, though the stored ones are German. The
        // language is settled for the reader, not once and for all in the log.
        Assert.All(world.AsAWhole(() => new ChatRoom(world, GuildId).GetPage(null, "en")).UserMessages!, message => Assert.Contains(message.Text, speech["en"].Talk));
        Assert.StartsWith("Wir fliegen", world.AsAWhole(() => new GuildLookups(world).GetProfile(1, GuildId)).GuildDescription, StringComparison.Ordinal);
    }

    [Fact]
    public void A_new_message_leaves_the_view_where_the_player_has_just_moved_it()
    {
        _tourist.OpenGuild();
        var view = _tourist.FindAll<ChatListPanel>().Single().GetComponent<Engine.ScrollView>()!;
        // 1 is the upper end of the list, and the newest messages are at the other end, towards 0.
        view.VerticalNormalizedPosition = 1;
        Channel!.AddMessage(new(Guid.NewGuid(), _tourist.Stage.Clock.GetUtcNow(), new UserContent(1, "Who is there?")), MessageState.Approved);
        _tourist.Stage.Run(frames: 2);

        // A jump to the new message would bring the position close to 0. The range leaves room for
        // the small shift that comes from the longer list.
        Assert.InRange(view.VerticalNormalizedPosition, 0.5f, 1);
    }

    [Fact]
    public void The_key_is_renewed_before_it_ends()
    {
        // Sixteen rounds of 4 minutes make 64, more than the hour after which a key has expired.
        // Say asserts in each round that sending brings no error, so a key that wasn't renewed
        // fails the test.
        for (var minutes = 0; minutes < 64; minutes += 4)
        {
            _tourist.Leap(TimeSpan.FromMinutes(4));
            _tourist.Settle();
            Say($"minute {minutes}");
        }
    }

    [Fact]
    public void What_was_said_while_the_machine_has_slept_is_read_afterwards()
    {
        var isSaidToBeLost = false;
        // Connected before the sleep, so that a loss announced for just a moment is caught too.
        SocialManager.Instance.GetEventBus<ChatEventBus>().OnGuildChannelLost.Connect(() => isSaidToBeLost = true);
        // An answer still under way would be cut off by the sleep and blur what is tested.
        _tourist.Until(() => !_tourist.IsAnswerDue);
        _tourist.Stage.Clock.Sleep(TimeSpan.FromHours(2));
        var said = SayAsNeighbour("Is anybody awake?");

        Until(() => Channel?.Messages.Any(message => message.Identifier == said) == true);
        Assert.False(isSaidToBeLost);
    }

    /// <summary>
    /// Gives an empty list while there is no channel, so it can be polled during a reconnection.
    /// </summary>
    private static List<string> TextsOfRealPlayers() =>
        [.. (Channel?.Messages ?? []).Select(message => message.Content).OfType<UserContent>().Where(text => !Neighbourhood.IsNeighbour(text.Sender)).Select(text => text.Text)];

    /// <summary>
    /// Posts into the room without the client's help and runs no frame. The caller has to wait for
    /// the returned identifier to turn up in the channel.
    /// </summary>
    private Guid SayAsNeighbour(string text)
    {
        var world = _tourist.World;
        var line = new ChatLine(world.Now, world.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour), text);
        world.AsAWhole(() => new ChatRoom(world, GuildId).Post(line));
        return line.Id;
    }

    /// <summary>
    /// Waits twice: first for the manager's callback, then until the state is no longer Received,
    /// which means that the service has decided. A refused message is returned like an approved
    /// one, so callers who care have to look at its state.
    /// </summary>
    private ChatMessage Say(string text)
    {
        TaskResult<ChatMessage>? sent = null;
        Manager.SendMessage(Channel!.Id, text, result => sent = result);
        Until(() => sent != null);
        Assert.Null(sent!.Error);
        Until(() => Chat.Messages[sent.Result!] != MessageState.Received);
        return sent.Result!;
    }

    /// <summary>
    /// Makes a second account with a line of its own. The token has to be set before the login
    /// below names it.
    /// </summary>
    private (long AccountId, ISfcEndpoint Line) Connect(bool joinsGuild)
    {
        var world = _tourist.World;
        world.Newcomer = null;
        var id = world.Accounts.Create(new Credential(CredentialKind.Google, "Ben")).Id;
        world.ChangePlayer(id, _ => { });
        if (joinsGuild)
        {
            world.AsAWhole(() => world.Guilds.Join(GuildId, id));
        }

        world.Tokens.Set(id, "token of Ben");
        var line = ApplicationFacade.GetService<ISfcEndpointFactory>()!.Create(parentLogger: null);
        _endpoints.Add(line);
        // The callback logs in and hands the salt from the answer to the line as part of
        // connecting, so the line is ready for requests once the task is complete.
        var connecting = line.ConnectAsync(ApplicationFacade.GetService<INetworkInformation>()!.Chat, async () =>
        {
            var login = new LoginWithTokenRequest { AccountId = id, Token = "token of Ben" };
            await line.SendAsync(login);
            line.SetSalt(login.Response!.Salt);
        });
        // A blocking wait would stand still, since it is this loop that ticks the line.
        Until(() => connecting.IsCompleted);
        // Throws the exception of a failed connection as it is, instead of wrapping it in an
        // AggregateException.
        connecting.GetAwaiter().GetResult();
        return (id, line);
    }

    /// <summary>
    /// Returns the request also when sending has failed, so that tests can read refusals from its
    /// response.
    /// </summary>
    private SfcRequest Send(ISfcEndpoint line, SfcRequest request)
    {
        var sending = line.SendAsync(request);
        Until(() => sending.IsCompleted);
        // Reading the exception marks it as observed. An expected failure then doesn't come up
        // later as an unobserved task exception.
        _ = sending.Exception;
        return request;
    }

    private void Ask(ISfcEndpoint line, SfcRequest request) => Assert.True(Send(line, request).Continue, request.ErrorString);

    private void Until(Func<bool> condition) => _tourist.Game.RunUntil(() =>
    {
        // The extra lines don't belong to the game, so they are ticked here before each check,
        // with no time of their own added.
        _endpoints.ForEach(endpoint => endpoint.Tick(TimeSpan.Zero));
        return condition();
    });
}
