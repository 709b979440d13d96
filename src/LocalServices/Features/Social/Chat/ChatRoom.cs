/*
 * Posts, hides, reports and pages the lines of one guild's chat. A room holds no state of its own
 * beyond the log it opens from the shared store, so it can be built anew wherever one is needed.
 * Changes go first into the log and then, as events, to the listeners whose keys still pass the
 * check at that moment. Reading goes backwards from the newest line, page by page.
 */
using System.Globalization;
using OmbrelNet.Chat;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>The chat of one guild while a command is carried out.</summary>
internal sealed class ChatRoom(ServiceWorld world, long guildId)
{
    private const int PageSize = 20;
    private const int LinesKept = 300;
    private const int ReportsThatBlock = 3;

    public ChatLog Log { get; } = world.Shared.Open<ChatLog>(guildId);

    public string Channel => ChannelOf(guildId);

    public static string ChannelOf(long guildId) => string.Create(CultureInfo.InvariantCulture, $"guild-{guildId}");

    /// <summary>The connections that may hear a guild's chat just now.</summary>
    public static IEnumerable<(Session Session, long GuildId)> Listeners(ServiceWorld world) =>
        from side in world.Online.SidesWith<Subscription>()
        from key in side.Note.Keys
        let guildId = world.ChatKeys.Check(key, side.Session.AccountId, out var id) == ResultCode.Success ? id : 0
        where guildId != 0
        select (side.Session, guildId);

    public void Post(ChatLine line)
    {
        // The line goes behind the last one that is not later, so lines of one time keep their
        // order of arrival. With times 10, 20 and 30, a new 20 lands at index 2; in an empty log,
        // -1 + 1 gives 0.
        Log.Lines.Insert(Log.Lines.FindLastIndex(other => other.Time <= line.Time) + 1, line);
        Log.Lines.RemoveRange(0, Math.Max(Log.Lines.Count - LinesKept, 0));
        TellAll(Describe(line));
    }

    /// <summary>Only its writer ever sees a line that the moderators refuse.</summary>
    public void Refuse(ChatLine line, Session writer)
    {
        // The line is pushed before the notice, which names it by its id. It never enters the log,
        // so no page shows it and no report finds it.
        world.Online.Push(writer, Describe(line));
        world.Online.Push(writer, BlockNotice(line));
    }

    public void Block(ChatLine line)
    {
        Log.Lines.Remove(line);
        TellAll(BlockNotice(line));
    }

    public void Report(Guid messageId, long reporter)
    {
        // Add is false when the same player reports again, which ends the test there. Otherwise
        // the third reporter blocks the line, or an earlier one whose report the moderation
        // upholds.
        if (Log.Lines.Find(line => line.Id == messageId && !line.IsFromSystem) is { } reported
            && reported.ReportedBy.Add(reporter)
            && (reported.ReportedBy.Count >= ReportsThatBlock || Moderation.UpholdsReport(reported.Text)))
        {
            Block(reported);
        }
    }

    /// <param name="before">What the page after this one has named; none for the newest.</param>
    /// <param name="language">The reader's, in which he finds the neighbours' small talk.</param>
    public GetMessageHistoryResult GetPage(string? before, string language)
    {
        // Without a readable time the page ends at the newest line; otherwise it ends before the
        // first line of that time.
        var end = long.TryParse(before, CultureInfo.InvariantCulture, out var time) ? Log.Lines.FindLastIndex(line => line.Time < time) + 1 : Log.Lines.Count;

        // Lines of one moment stay on one page, because a page is named by its time.
        var start = end <= PageSize ? 0 : Log.Lines.FindIndex(line => line.Time == Log.Lines[end - PageSize].Time);
        // With end at 45, the line at index 25 sets the time; if 23 to 25 share it, the page
        // starts at 23 and has 22 lines. The translated copy keeps its id, so it can still be
        // reported.
        var page = Log.Lines[start..end].ConvertAll(line => Describe(Neighbourhood.IsNeighbour(line.AccountId) ? line with { Text = ChatTalk.Translate(line.Text, language) } : line));
        return new GetMessageHistoryResult
        {
            PaginationToken = start > 0 ? Log.Lines[start].Time.ToString(CultureInfo.InvariantCulture) : null,
            UserMessages = [.. page.OfType<UserMessageEvent>()],
            SystemMessages = [.. page.OfType<SystemMessageEvent>()],
        };
    }

    private void TellAll(SfcServerEvent news)
    {
        // A connection may hold several keys to the same guild, and Distinct keeps it from hearing
        // the news twice.
        foreach (var (session, _) in Listeners(world).Where(listener => listener.GuildId == guildId).Distinct())
        {
            world.Online.Push(session, news);
        }
    }

    private MessageEvent Describe(ChatLine line) => Stamp(
        line.IsFromSystem
            ? new SystemMessageEvent { Type = line.Text, Payload = new GameServerMap { ["sa"] = line.AccountId } }
            : new UserMessageEvent { Sender = line.AccountId, Text = line.Text },
        line.Id,
        line.Time);

    private MessageEvent BlockNotice(ChatLine line) =>
        Stamp(new SystemMessageEvent { Type = MessageBlocked.TypeId, Payload = new GameServerMap { ["i"] = line.Id.ToString() } }, Guid.NewGuid(), world.Now);

    private MessageEvent Stamp(MessageEvent message, Guid id, long time)
    {
        message.Identifier = id;
        message.Channel = Channel;
        message.DatePosted = DateTimeOffset.FromUnixTimeMilliseconds(time);
        return message;
    }

    /// <summary>The keys with which a connection listens.</summary>
    public sealed class Subscription
    {
        public List<string> Keys { get; set; } = [];
    }
}
