/*
 * Lets neighbours and moderators act on guilds through a list of planned steps kept in the shared
 * GuildPlans. The public methods and OnGuildChanged only add steps through Plan, which also asks
 * for this work to be woken. CatchUp then takes the due steps in order of time and passes each to
 * Do, which checks that it still fits and may plan the next one. Stir plans itself again and so
 * keeps a guild with a player in motion.
 */
using Kelvar.Data.OnlineOptions;
using OmbrelNet.WebServices;
using Social.Notification;
using Social;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// What the neighbours and the moderators do about guilds. Each deed answers something that a player has done, after a pause such
/// as people take; guilds without a player stay as they are.
/// </summary>
internal sealed class GuildLife : IDueWork, IGuildListener
{
    private const long Second = TimeSpan.MillisecondsPerSecond;
    private const long Minute = TimeSpan.MillisecondsPerMinute;
    private const long Hour = TimeSpan.MillisecondsPerHour;
    private const long Day = TimeSpan.MillisecondsPerDay;

    /// <summary>A guild below this gets newcomers within minutes, and loses nobody.</summary>
    private const int YoungGuild = 6;

    /// <summary>Neighbours leave the last seats to players.</summary>
    private const int SeatsOfNeighbours = GuildRules.Seats - 2;

    /// <summary>
    /// Some steps lead to others: Invite plans FillUp, FillUp plans MakeRoom, and Stir plans itself
    /// and sometimes JoinElsewhere.
    /// </summary>
    private enum Step
    {
        Review,
        Invite,
        FillUp,
        MakeRoom,
        AnswerRequest,
        AcceptInvitation,
        JoinElsewhere,
        Stir,
    }

    public static void ReviewSoon(ServiceWorld world, Guild guild) => Plan(world, 3 * Second, Step.Review, guild.Id);

    public static void AnswerRequestSoon(ServiceWorld world, Guild guild, long applicantId) => Plan(world, 90 * Second, Step.AnswerRequest, guild.Id, applicantId);

    public static void AnswerInvitationSoon(ServiceWorld world, Guild guild, long invitedId) => Plan(world, 30 * Second, Step.AcceptInvitation, guild.Id, invitedId);

    /// <summary>Lets the neighbours notice a player without a guild, once in a few days.</summary>
    public static void Court(Player player)
    {
        var (world, id) = (player.World, player.Account.Id);
        // A player who was never courted has no entry, which reads as 0 and lies in the past.
        if (!player.IsOpen(Feature.Guild) || world.Guilds.Of(id) != null || player.Now < world.Shared.Read<GuildPlans>().NextCourting.GetValueOrDefault(id))
        {
            return;
        }

        // Noted before the steps are planned, because both the upkeep and the browsing of guilds
        // call this. Within the next four days those calls return above and add no second round of
        // invitations.
        world.Shared.Open<GuildPlans>().NextCourting[id] = player.Now + (4 * Day);
        foreach (var (index, guildId) in GuildRegister.InvitingIds.Index())
        {
            // The invitations come spread out: the first guild after 45 seconds, the second after
            // 2 minutes 45, the third after 4 minutes 45.
            Plan(world, (45 * Second) + (index * 2 * Minute), Step.Invite, guildId, id);
        }
    }

    /// <summary>A neighbour without a guild, the likelier the nearer to the strength of the guild's members.</summary>
    public static Neighbour? FindNewcomer(ServiceWorld world, Guild guild)
    {
        // Applicants count as taken as well as members, so a neighbour who waits for one guild's
        // answer is not sent to another.
        var taken = world.Guilds.OpenAll().SelectMany(any => any.MemberIds.Concat(any.Requests.Select(request => request.AccountId))).ToHashSet();
        // Average leaves out the nulls of members who are not neighbours. A guild of players alone
        // has nothing to average and gets 0.4.
        var strength = guild.MemberIds.Select(world.Neighbours.Find).Average(member => member?.Strength) ?? 0.4;
        // The smallest sum wins, and the die adds up to 1, so strength only tilts the choice. For
        // a guild of 0.4, a neighbour of 0.5 with a die of 0.3 scores 0.4 and beats one of 0.4
        // with a die of 0.6. The result is null when everybody is taken.
        return world.Neighbours.All.Where(one => !taken.Contains(one.Id)).MinBy(one => Math.Abs(one.Strength - strength) + one.Dice("newcomer", world.Guilds.Now).NextDouble());
    }

    public void OnGuildChanged(GuildChange change, ServiceWorld world)
    {
        // Only players set a guild in motion. Since Stir plans itself again, a second one for the
        // same guild would run beside the first for good and double the coming and going, hence
        // the look for one already planned.
        if (change.Kind is GuildChangeKind.Founded or GuildChangeKind.Joined && !Neighbourhood.IsNeighbour(change.AccountId)
            && !world.Shared.Read<GuildPlans>().Steps.Exists(planned => planned.Step == Step.Stir && planned.GuildId == change.Guild.Id))
        {
            Plan(world, change.Kind == GuildChangeKind.Founded ? Minute : 3 * Hour, Step.Stir, change.Guild.Id);
        }
    }

    /// <summary>
    /// Gives the time of the next step, or null when none is left.
    /// </summary>
    public long? CatchUp(ServiceWorld world)
    {
        try
        {
            // The earliest step is looked up anew in each round, because Do may have added steps
            // that are themselves already due.
            while (world.Shared.Read<GuildPlans>().Steps.MinBy(planned => planned.Time) is { } next)
            {
                if (next.Time > world.Now)
                {
                    return next.Time;
                }

                // Records compare by value, so this takes out exactly one step equal to the one
                // read. It happens before the step is done, so that the loop moves on even when
                // the guild is gone or the step no longer fits.
                world.Shared.Open<GuildPlans>().Steps.Remove(next);
                // While a late step is carried out, the guilds are given the time at which it was
                // due, but at most seven days back: one due two hours ago keeps its time, one due
                // ten days ago counts as seven days old.
                world.Guilds.Backdate = Math.Max(next.Time, world.Now - (7 * Day));
                if (world.Guilds.TryOpen(next.GuildId) is { } guild)
                {
                    Do(next.Step, guild, next.AccountId, world);
                }
            }

            return null;
        }
        finally
        {
            // Cleared even when a step throws, or later changes by players would be dated back
            // too.
            world.Guilds.Backdate = null;
        }
    }

    private static void Plan(ServiceWorld world, long pause, Step step, long guildId, long accountId = 0)
    {
        // Counts from the time of the guilds, which CatchUp may have set back, while CatchUp
        // itself compares with the time of the world. An accountId of 0 is for steps that concern
        // nobody in particular.
        world.Shared.Open<GuildPlans>().Steps.Add(new(world.Guilds.Now + pause, step, guildId, accountId));
        world.Due.WakeAt<GuildLife>(world.Guilds.Now + pause);
    }

    /// <summary>Things may have changed since a step was planned, so each looks whether it still makes sense.</summary>
    private static void Do(Step step, Guild guild, long accountId, ServiceWorld world)
    {
        var (guilds, present) = (world.Guilds, world.Guilds.OpenOf(accountId));
        var isRunByNeighbour = Neighbourhood.IsNeighbour(guild.LeaderId);
        bool IsAbout(PendingEntry entry) => entry.AccountId == accountId;
        // A step whose condition fails matches no case and is dropped without another try, since
        // CatchUp has already removed it.
        switch (step)
        {
            case Step.Review:
                Review(guild, world);
                break;
            case Step.Invite when isRunByNeighbour && present == null && !guild.IsFull && !guild.Invitations.Exists(IsAbout):
                guilds.Invite(guild.Id, accountId, guild.LeaderId);
                Plan(world, Day, Step.FillUp, guild.Id);
                break;
            // Acts only when exactly one seat is free. The newcomer makes the guild full, and
            // MakeRoom takes the same neighbour out again a day later.
            case Step.FillUp when guild.Members.Count == GuildRules.Seats - 1 && FindNewcomer(world, guild) is { } last:
                guilds.Join(guild.Id, last.Id);
                Plan(world, Day, Step.MakeRoom, guild.Id, last.Id);
                break;
            // The neighbour may have moved on or been given the lead in the meantime, and must
            // stay in either case.
            case Step.MakeRoom when present == guild && guild.LeaderId != accountId:
                guilds.Leave(accountId);
                break;
            case Step.AnswerRequest when isRunByNeighbour && guild is { Temper: not GuildTemper.Deaf, IsFull: false } && guild.Requests.Exists(IsAbout):
                guilds.Admit(guild.Id, accountId);
                break;
            // A neighbour without a guild passes, as null differs from any id. One who leads a
            // guild stays, since it would lose its leader.
            case Step.AcceptInvitation when !guild.IsFull && present?.LeaderId != accountId && guild.Invitations.Exists(IsAbout):
                guilds.Join(guild.Id, accountId);
                break;
            case Step.JoinElsewhere when present == null && guilds.OpenAll().Where(other => other is { Type: GuildType.Open, IsFull: false }).MinBy(other => other.Members.Count) is { } elsewhere:
                guilds.Join(elsewhere.Id, accountId);
                break;
            case Step.Stir when !guild.MemberIds.All(Neighbourhood.IsNeighbour):
                Stir(guild, world);
                break;
        }
    }

    private static void Review(Guild guild, ServiceWorld world)
    {
        // There are three outcomes: an accepted name uses up one of the changes left, a refused
        // one only leaves its time, and null changes neither.
        switch (guild.Alias.Review())
        {
            case true:
                guild.NamesLeft--;
                break;
            case false:
                // Drops refusals older than a day while adding the new one. GuildOffice counts
                // these times against its daily limit.
                guild.Refusals = [.. guild.Refusals.Where(time => world.Now - time < Day), world.Now];
                break;
        }

        if (guild.Description.Review() == false)
        {
            world.Push(guild.LeaderId, new GuildDescriptionRefused());
        }
    }

    /// <summary>Somebody comes or goes, and a neighbour gives the lead to a player who has long outdone everybody.</summary>
    private static void Stir(Guild guild, ServiceWorld world)
    {
        var (guilds, dice) = (world.Guilds, Neighbourhood.Dice((int)guild.Id, "stir", world.Guilds.Now));
        var best = guild.Members.MaxBy(member => member.Points)!;
        // The lead goes only to the member with the most points, and only if that is a player with
        // at least one point, three days in the guild and no lead given up before.
        if (Neighbourhood.IsNeighbour(guild.LeaderId) && !Neighbourhood.IsNeighbour(best.AccountId) && best is { Points: > 0, HasHandedOverLead: false } && guilds.Now - best.JoinedAt >= 3 * Day)
        {
            guilds.HandOver(best.AccountId);
        }

        var mayGo = guild.MemberIds.Where(id => Neighbourhood.IsNeighbour(id) && id != guild.LeaderId).ToList();
        var interest = guild.Members.Count + guild.Requests.Count;
        // The chance that somebody goes grows with the size: at SeatsOfNeighbours members it is
        // one half, at half as many a quarter. Only if nobody goes can a newcomer come, so one
        // visit never does both.
        if (guild.Members.Count >= YoungGuild && mayGo.Count > 0 && dice.Next(2 * SeatsOfNeighbours) < guild.Members.Count)
        {
            guilds.Leave(mayGo[dice.Next(mayGo.Count)]);
        }
        else if (interest < SeatsOfNeighbours && FindNewcomer(world, guild) is { } newcomer)
        {
            // An applicant is fickle when 1, 4, 7 and so on requests are already waiting.
            Knock(guild, newcomer, isFickle: guild.Requests.Count % 3 == 1, world);
        }

        // Keeps the chain going, every one to five minutes for a young guild and every three to
        // twelve hours otherwise. Interest was counted before this visit changed anything. The
        // chain ends once Do finds no player left in the guild.
        Plan(world, interest < YoungGuild ? dice.NextInt64(Minute, 5 * Minute) : dice.NextInt64(3 * Hour, 12 * Hour), Step.Stir, guild.Id);
    }

    private static void Knock(Guild guild, Neighbour newcomer, bool isFickle, ServiceWorld world)
    {
        // Only a closed guild led by a player gets a request, as there the player is to decide.
        if (guild.Type == GuildType.Open || Neighbourhood.IsNeighbour(guild.LeaderId))
        {
            world.Guilds.Join(guild.Id, newcomer.Id);
            return;
        }

        world.Guilds.Apply(guild.Id, newcomer.Id);
        if (isFickle)
        {
            Plan(world, 2 * Minute, Step.JoinElsewhere, guild.Id, newcomer.Id);
        }
    }

    private sealed record PlannedStep(long Time, Step Step, long GuildId, long AccountId);

    private sealed class GuildPlans
    {
        /// <summary>
        /// Kept in no order; CatchUp picks the earliest by time.
        /// </summary>
        public List<PlannedStep> Steps { get; init; } = [];

        /// <summary>From when on a player is invited again, by account.</summary>
        public Dictionary<long, long> NextCourting { get; init; } = [];
    }
}
