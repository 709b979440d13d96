/*
 * Writes the neighbours' side of a guild's chat: small talk, answers to players, welcomes and the
 * system's lines about members. Small talk is worked out only when CatchUp runs, for the time
 * since TalkedUntil. Answers and welcomes are first put into the log as pending lines, and the due
 * work is woken to post them when their time comes. All texts come from one script, in the
 * language that SpeechOf picks for the guild.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Kelvar.Data;
using OmbrelNet.Chat;

namespace Kelvar.LocalServices.Features;

/// <summary>What neighbours say in their guild's chat. A chat to which nobody listens is written when somebody comes.</summary>
internal sealed partial class ChatTalk : IDueWork, IGuildListener
{
    /// <summary>
    /// Bounds the work for a chat that nobody has heard for long: small talk from before the last
    /// seven days is not made up.
    /// </summary>
    private const long LongestCatchUp = 7 * TimeSpan.MillisecondsPerDay;

    private static readonly Lazy<Script> Lines = new(() => WorldFile.Read<Script>());

    [GeneratedRegex(@"\w+")]
    private static partial Regex Word { get; }

    /// <returns>When the next line is due.</returns>
    public static long CatchUp(ServiceWorld world, long guildId)
    {
        var (room, now) = (new ChatRoom(world, guildId), world.Now);
        var after = Math.Max(room.Log.TalkedUntil, now - LongestCatchUp);
        // The span reaches a day past now only to find when the next line is due; deeds later than
        // now are not said yet. No member speaks for a time before he joined.
        var deeds = (
            from member in world.Guilds.Find(guildId)?.Members ?? []
            let neighbour = world.Neighbours.Find(member.AccountId)
            where neighbour != null
            from deed in neighbour.Deeds(nameof(ChatTalk), Lines.Value.LinesADay * neighbour.Zeal, Math.Max(after, member.JoinedAt), now + TimeSpan.MillisecondsPerDay)
            orderby deed.Time
            select deed).ToList();
        room.Log.TalkedUntil = Math.Max(after, now);
        deeds.FindAll(deed => deed.Time <= now).ForEach(deed => Say(deed, room, SpeechOf(world, guildId).Talk));
        // Posting and removing use the same now, so an answer that is posted is also the one that
        // is dropped.
        room.Log.Answers.FindAll(answer => answer.Time <= now).ForEach(room.Post);
        room.Log.Answers.RemoveAll(answer => answer.Time <= now);
        // The appended time stands in when no deed lies ahead, so Min has a value even without
        // pending answers.
        return room.Log.Answers.Select(answer => answer.Time).Append(deeds.Find(deed => deed.Time > now)?.Time ?? now + TimeSpan.MillisecondsPerDay).Min();
    }

    /// <summary>
    /// Lets a neighbour answer all that players have said since one last spoke. Small talk would pass for the answer to a serious question
    /// that came just before or after it.
    /// </summary>
    public static void Answer(ServiceWorld world, long guildId, ChatLine line)
    {
        var room = new ChatRoom(world, guildId);
        // The words are taken from the log and not from the line passed in, so that line must have
        // been posted before. The walk back stops at the first line of a neighbour or of the
        // system.
        var words = Enumerable.Reverse(room.Log.Lines).TakeWhile(said => !Neighbourhood.IsNeighbour(said.AccountId) && !said.IsFromSystem)
            .SelectMany(said => Word.Matches(said.Text.ToLowerInvariant())).Select(word => word.Value).ToHashSet();
        // The first fitting entry wins, so one without words fits everything and belongs last.
        // Entries in Words are alternatives, but all words within one must have been said, in any
        // order: "guild war" fits "war" in one line and "guild" in the next. They must be in small
        // letters.
        Reply(world, guildId, line.AccountId, SpeechOf(world, guildId).Answers.First(answer => answer.Words.Count == 0 || answer.Words.Exists(together => together.Split(' ').All(words.Contains))).Lines);
    }

    /// <summary>Small talk stands at the same place in every language.</summary>
    public static string Translate(string line, string language)
    {
        // Languages without the line give -1, so Max finds its place in the one that has it.
        // Answers and welcomes are not in Talk and come back as they are.
        var place = Lines.Value.Languages.Values.Max(speech => speech.Talk.IndexOf(line));
        return place < 0 ? line : Lines.Value.Languages.GetValueOrDefault(language)?.Talk.ElementAtOrDefault(place) ?? line;
    }

    /// <summary>
    /// The result is null when nobody listens.
    /// </summary>
    public long? CatchUp(ServiceWorld world) =>
        ChatRoom.Listeners(world).Select(listener => listener.GuildId).Distinct().ToList().Min(guildId => (long?)CatchUp(world, guildId));

    public void OnGuildChanged(GuildChange change, ServiceWorld world)
    {
        var type = change.Kind switch
        {
            GuildChangeKind.Joined => UserJoinedGuild.TypeId,
            GuildChangeKind.Left => UserLeftGuild.TypeId,
            GuildChangeKind.Kicked => UserKickedFromGuild.TypeId,
            GuildChangeKind.HandedOver => GuildLeadershipTransferred.TypeId,
            _ => null,
        };
        // What neighbours do among themselves is not reported, but their coming and going is as
        // soon as a player is in the guild.
        if (type == null || (Neighbourhood.IsNeighbour(change.AccountId) && change.Guild.MemberIds.All(Neighbourhood.IsNeighbour)))
        {
            return;
        }

        var room = new ChatRoom(world, change.Guild.Id);
        room.Post(new ChatLine(change.Time, change.AccountId, type, IsFromSystem: true));
        if (change.Kind == GuildChangeKind.Joined && !Neighbourhood.IsNeighbour(change.AccountId))
        {
            Reply(world, change.Guild.Id, change.AccountId, SpeechOf(world, change.Guild.Id).Welcomes);
        }
    }

    /// <summary>In the language of the player who wrote last; before that, in one that a player in the guild reads.</summary>
    private static Speech SpeechOf(ServiceWorld world, long guildId)
    {
        var language = new ChatRoom(world, guildId).Log.Language
            ?? world.Guilds.Find(guildId)?.MemberIds.Where(id => !Neighbourhood.IsNeighbour(id)).Select(id => world.Accounts.Find(id)?.Language).FirstOrDefault();
        // An unknown language falls back to "en", which the script must therefore contain.
        return Lines.Value.Languages.GetValueOrDefault(language ?? "") ?? Lines.Value.Languages["en"];
    }

    private static void Say(Deed deed, ChatRoom room, List<string> talk)
    {
        // Of 30 different lines, those among the last 26 in the log are left out, so at least four
        // remain to choose from.
        var fresh = talk.Except(room.Log.Lines.TakeLast(talk.Count - 4).Select(line => line.Text)).ToList();
        var line = new ChatLine(deed.Time, deed.Doer.Id, fresh[deed.Dice.Next(fresh.Count)]);
        room.Post(line);
        // With 3, the draws 0, 1 and 2 block the line, after listeners have already seen it.
        if (deed.Dice.Next(100) < Lines.Value.BlockedInAHundred)
        {
            room.Block(line);
        }
    }

    /// <summary>One who is there answers within seconds; else the first who comes.</summary>
    private static void Reply(ServiceWorld world, long guildId, long playerId, List<string> choices)
    {
        var log = new ChatRoom(world, guildId).Log;
        // Neighbours who are online all arrive now, so chance decides among them; the others are
        // ranked by their next change.
        var (speaker, arrival) = (
            from id in world.Guilds.Find(guildId)?.MemberIds ?? []
            let neighbour = world.Neighbours.Find(id)
            where neighbour != null
            select (Speaker: neighbour, Arrival: neighbour.IsOnline(world.Now) ? world.Now : neighbour.NextChange(world.Now)))
            .OrderBy(candidate => candidate.Arrival).ThenBy(_ => world.Random.Next()).FirstOrDefault();
        if (speaker == null)
        {
            return;
        }

        // "Raven#0042" is addressed as "Raven", and a player without a name as an empty text.
        var name = world.Accounts.Find(playerId)?.GamerId?.Split('#')[0] ?? "";
        var text = string.Format(CultureInfo.InvariantCulture, choices[world.Random.Next(choices.Count)], name);
        // A guild has at most one pending answer: a newer one takes the place of one not yet
        // posted.
        log.Answers.Clear();
        log.Answers.Add(new ChatLine(arrival + world.Random.Next(3_000, 9_000), speaker.Id, text));
        world.Due.WakeAt<ChatTalk>(log.Answers[0].Time);
    }

    internal sealed class Script
    {
        [Usual(0.7)] public double LinesADay { get; set; }

        [Usual(3)] public int BlockedInAHundred { get; set; }

        public Dictionary<string, Speech> Languages { get; set; } = [];
    }

    internal sealed class Speech
    {
        public List<string> Talk { get; set; } = [];

        public List<AnswerTo> Answers { get; set; } = [];

        public List<string> Welcomes { get; set; } = [];
    }

    internal sealed class AnswerTo
    {
        public List<string> Words { get; set; } = [];

        public List<string> Lines { get; set; } = [];
    }
}
