/*
 * Walks through the guild chat as account 1 and stops at named places, with checks between them.
 * Talk leads the way from the rules to the earlier messages and then hands over to ReportAndMute,
 * which needs the neighbour's line with "up there" that Talk has let him say. Write sends through
 * the screen and Hear posts straight into the room. Both wait until the model has the message and
 * the layout has settled, because a list that still moves would make the next tap miss.
 */
using Kelvar.Engine;
using Kelvar.Game.Tests.Guilding;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Features;
using OmbrelNet.Chat;
using Social;
using Social.Chat;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.People;

internal static class ChatWalks
{
    private static int Unread => ApplicationFacade.GetModel<NotificationModel>().ChatRedBadgeCount;

    /// <summary>Neighbours add to them at any time.</summary>
    private static Dictionary<ChatMessage, MessageState> Messages => SocialManager.Instance.GetModel<ChatModel>().Messages;

    [Walk("veteran", "chat-rules", "arena-chat", "chat-strange", "chat-earlier", "chat-options", "chat-report", "chat-mute")]
    public static void Talk(Tourist tourist)
    {
        var member = tourist.World.Guilds.Of(1)!.MemberIds.First(Neighbourhood.IsNeighbour);
        // Said before the guild is opened, so that there is something unread for the opening to
        // clear.
        Hear(tourist, member, "The kettle's on!");
        tourist.Until(() => Unread > 0);
        tourist.OpenGuild();
        tourist.Stop("chat-rules");
        Assert.Equal(0, Unread);
        tourist.Until(() => PlayerInfo.GetPlayer(1).PresenceInfo.State == PresenceState.Online);
        tourist.Tap("agree");

        Write(tourist, "Saddling up now!");
        WaitForAnswer(tourist);
        Write(tourist, WorldFile.Read<Moderation.Words>().Refused[0]);
        Hear(tourist, member, "core.guild.join", isFromSystem: true);
        Hear(tourist, member, "18,240 in one go. My Kitetail has earned a whole barrel of fish.");
        tourist.Stop("arena-chat");

        // Markup, a key in brackets, a format placeholder, 140 wide letters without a break, and
        // right-to-left text with digits and emoji. Each has to appear letter for letter: a tag
        // that took effect or a placeholder that was filled in would be gone from the text that is
        // read.
        string[] strange = ["<color=red><size=200>loud</size> <sprite=1> [global_ok] {0}", new('W', 140), "שלום עולם 123 مرحبا 🐉🔥"];
        Array.ForEach(strange, text => Hear(tourist, member, text));
        Assert.All(strange, text => Assert.Contains(text, tourist.Read("messages")));
        tourist.Stop("chat-strange");

        // 1 is the upper end of the list, where the button for earlier messages is.
        tourist.FindAll<ChatListPanel>().Single().GetComponent<ScrollView>()!.VerticalNormalizedPosition = 1;
        tourist.Tap("earlier");
        tourist.Until(() => tourist.FindAll<ChatLoadMessagesPanel>().Count == 0);
        tourist.Settle();
        // Remembers the height of each message on the screen, keyed by the message and not by its
        // cell.
        var shown = tourist.FindAll<ChatMessagePanelBase>().ToDictionary(cell => cell.ChatMessage!, cell => cell.Transform.WorldRect.Min.Y);
        Hear(tourist, member, "Are you still up there?");
        // The lower bound keeps the next check from passing on a nearly empty list. The upper one
        // demands that a long history doesn't get a cell for each message.
        Assert.InRange(shown.Count, 4, 14);
        // The new line must not push what the player is reading by more than 0.01. A cell for a
        // message that wasn't shown before fails too, as it has no entry.
        Assert.All(tourist.FindAll<ChatMessagePanelBase>(), cell => Assert.Equal(shown[cell.ChatMessage!], cell.Transform.WorldRect.Min.Y, 0.01f));
        tourist.Stop("chat-earlier");
        tourist.Tap("talk/down");
        tourist.Pass(0.3f);
        Assert.Contains("up there", tourist.Read("messages"));

        ReportAndMute(tourist, member);
    }

    /// <summary>A neighbour answers some seconds after the player has written. That would move the list under a later tap.</summary>
    private static void WaitForAnswer(Tourist tourist)
    {
        var log = tourist.World.Shared.Read<ChatLog>(tourist.World.Guilds.Of(1)!.Id);
        // An answer that is still to come is the last of Answers. If there is none, the newest
        // line is taken, and the wait ends as soon as the client has it.
        var answer = log.Lines.Concat(log.Answers).Last();
        tourist.Until(() => Messages.Keys.Any(message => message.Identifier == answer.Id), "the answer");
        tourist.Settle();
    }

    private static void ReportAndMute(Tourist tourist, long member)
    {
        OpenOptions(tourist, "up there");
        tourist.Stop("chat-options", "write", "messages");
        tourist.Back();
        OpenOptions(tourist, "up there");
        tourist.Tap("options/first");
        ChooseReason(tourist);
        tourist.Stop("chat-report");
        tourist.Tap("confirm/button");
        // Waits for the report to be in the world's log, as the popup alone wouldn't prove that it
        // was sent.
        tourist.Until(() => tourist.World.Shared.Read<ChatLog>(tourist.World.Guilds.Of(1)!.Id).Lines.Exists(line => line.ReportedBy.Contains(1)));
        tourist.Agree();

        OpenOptions(tourist, "up there");
        tourist.Tap("options/second");
        tourist.WaitForPopup<ConfirmationPopupHandler>();
        tourist.Stop("chat-mute");
        tourist.Agree();
        Assert.DoesNotContain("up there", tourist.Read("messages"));

        // What he has read last is taken away. What he has read before stays read.
        Write(tourist, WorldFile.Read<Moderation.Words>().Refused[1]);
        tourist.Restart();
        tourist.Until(() => SocialManager.Instance.GetModel<ChatModel>() is var chat && chat.GetChannel(chat.GuildChannelId)?.LastRetrievedPage != null, "the chat's history");
        // A neighbour may have spoken meanwhile, so up to two are allowed. More would mean that
        // messages read before the restart count again.
        Assert.InRange(Unread, 0, 2);
        // The mute has to outlast the restart.
        tourist.Until(() => PlayerInfo.GetPlayer(member).ChatInfo.IsMuted);
        tourist.OpenProfile(member);
        tourist.Tap("unmute");
        tourist.Agree();
        Assert.Equal((1, 0), (tourist.FindAll("mute").Count, tourist.FindAll("unmute").Count));
        tourist.ClosePopups();
        tourist.OpenGuild();
        tourist.Until(() => tourist.FindAll<ChatMessagePanelBase>().Count > 0, "what was said before");
        Assert.Empty(tourist.FindAll("agree"));
        Assert.Contains("up there", tourist.Read("messages"));
    }

    /// <summary>Those of the one message with that text.</summary>
    public static void OpenOptions(Tourist tourist, string text)
    {
        // Searches the cells on the screen, so the message has to be scrolled into view. Single
        // throws if two of them contain the text.
        tourist.Tap(tourist.FindAll<ChatGuildMemberMessagePanel>().Single(cell => ChatUtility.GetText(cell.ChatMessage!).Contains(text)).GetComponentInChildren<Button>()!);
        tourist.Pass(0.2f);
    }

    public static void ChooseReason(Tourist tourist)
    {
        tourist.WaitForPopup<ReportChatMessagePopupHandler>();
        tourist.Tap(tourist.FindAll<Dropdown>().Single());
        tourist.Pass(0.3f);
        // The tap goes to the widget around the label. Last decides when more than one label
        // carries the text.
        tourist.Tap(tourist.FindAll<Label>().Last(label => label.Text == Localization.Get("global_chat_report_reason_category_2")).GetComponentInParent<Widget>()!);
        tourist.Pass(0.3f);
    }

    public static void Write(Tourist tourist, string text)
    {
        tourist.Tap("write/input");
        tourist.Type(text);
        tourist.Tap("write/send");
        // Any state but Received will do, so a refused message ends the wait as well. An earlier
        // message of the player with the same text would end it at once, so texts shouldn't be
        // repeated.
        tourist.Until(() => Messages.Any(message => message.Value != MessageState.Received && IsOwn(message.Key) && ChatUtility.GetText(message.Key) == text), text);
        tourist.Settle();
    }

    private static void Hear(Tourist tourist, long speaker, string text, bool isFromSystem = false)
    {
        var world = tourist.World;
        var line = new ChatLine(world.Now, speaker, text, isFromSystem);
        world.AsAWhole(() => new ChatRoom(world, world.Guilds.Of(1)!.Id).Post(line));
        tourist.Until(() => Messages.Keys.Any(message => message.Identifier == line.Id), text);
        tourist.Settle();
    }

    private static bool IsOwn(ChatMessage message) => ChatUtility.GetMessageType(message) == MessageType.Player;
}
