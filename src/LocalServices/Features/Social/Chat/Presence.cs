/*
 * Keeps watching connections informed about who is online. Each connection carries notes: its own
 * status, and the accounts it watches with what it was last told of each. Announce compares the
 * two and pushes only differences, whenever a status is set, a connection with one closes, a watch
 * list arrives or the due work runs. The due work exists for the neighbours, whose status changes
 * with the clock and not by a command.
 */
using OmbrelNet.Presence;

namespace Kelvar.LocalServices.Features;

/// <summary>Who is there. A player is what his presence connection says, and offline without one; neighbours keep their hours.</summary>
internal sealed class Presence : IDueWork
{
    public const int LongestWatchList = 200;

    private const string Online = "Online";
    private const string Offline = "Offline";

    /// <summary>Tells every watcher what is not as he was last told.</summary>
    public static void Announce(ServiceWorld world)
    {
        foreach (var (session, watch) in world.Online.SidesWith<Watch>())
        {
            // The differences are collected in full before Told is updated, since the comparison
            // reads it.
            var news = watch.Told.Keys.Select(id => new PresenceStatus { AccountId = id, Status = StatusOf(id, world) })
                .Where(entry => entry.Status != watch.Told[entry.AccountId]).ToList();
            news.ForEach(entry => watch.Told[entry.AccountId] = entry.Status);
            if (news.Count > 0)
            {
                world.Online.Push(session, new PresenceStatusChangedEvent { Status = news });
            }
        }
    }

    public long? CatchUp(ServiceWorld world)
    {
        Announce(world);
        // Only neighbours have a next change; Min passes over the nulls of players and is null
        // when no neighbour is watched.
        return world.Online.SidesWith<Watch>().SelectMany(side => side.Note.Told.Keys).Min(id => world.Neighbours.Find(id)?.NextChange(world.Now));
    }

    /// <summary>
    /// Of several connections of one player, the status set last counts.
    /// </summary>
    private static string StatusOf(long accountId, ServiceWorld world) => world.Neighbours.Find(accountId) is { } neighbour
        ? neighbour.IsOnline(world.Now) ? Online : Offline
        : world.Online.SidesWith<OwnStatus>().Where(side => side.Session.AccountId == accountId).Select(side => side.Note).MaxBy(own => own.Since)?.Text ?? Offline;

    /// <summary>Of a connection that was not closed in good order, an older status may linger beside the present one.</summary>
    public sealed class OwnStatus
    {
        public string Text { get; set; } = Offline;

        public long Since { get; set; }
    }

    public sealed class Watch
    {
        /// <summary>By the watched accounts.</summary>
        public Dictionary<long, string?> Told { get; set; } = [];
    }
}

internal sealed class SetPresenceStatusHandler : SideCommandHandler<SetPresenceStatusRequest, SetPresenceStatusResponse>
{
    private const int LongestStatus = 32;

    protected override SetPresenceStatusResponse Handle(SetPresenceStatusRequest request, Session session)
    {
        if (request.Status.Length > LongestStatus)
        {
            throw new CommandException($"A status has at most {LongestStatus} characters.", CommandException.ServerError);
        }

        // This must be asked before Note attaches the status, so that the handler is added once
        // for a connection and not with each new status.
        if (session.FindNote<Presence.OwnStatus>() == null)
        {
            session.Closed += () => Presence.Announce(session.World);
        }

        var own = session.Note<Presence.OwnStatus>();
        (own.Text, own.Since) = (request.Status, session.World.Now);
        Presence.Announce(session.World);
        return new SetPresenceStatusResponse();
    }
}

internal sealed class SubscribeToUserStatusHandler : SideCommandHandler<SubscribeToUserStatusRequest, SubscribeToUserStatusResponse>
{
    protected override SubscribeToUserStatusResponse Handle(SubscribeToUserStatusRequest request, Session session)
    {
        // The new list replaces the old one. Distinct is needed because ToDictionary throws on a
        // repeated id, and ids past the limit are dropped silently. A null differs from any
        // status, so the next Announce tells them all.
        session.Note<Presence.Watch>().Told = request.AccountIds.Distinct().Take(Presence.LongestWatchList).ToDictionary(id => id, string? (_) => null);
        Presence.Announce(session.World);
        // The due work runs now so that it finds the next change of the neighbours just added to
        // the list.
        session.World.Due.WakeAt<Presence>(session.World.Now);
        return new SubscribeToUserStatusResponse();
    }
}
