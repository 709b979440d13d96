using Kelvar.Data.OnlineOptions;

namespace Kelvar.LocalServices.Features;

/// <summary>The six milestones of an account that the game reports for attribution, as a text of zeros and ones. None is ever taken back.</summary>
internal static class Milestones
{
    /// <summary>Opens a session with the flags as they were and as they are now.</summary>
    public static SessionReadyCommand Announce(Session session)
    {
        var (account, world) = (session.Account, session.World);
        if (account.Player is not { } player || world.Content.Game.Options.SkAdNetworkTrackingConfig is not { } rules)
        {
            return new SessionReadyCommand();
        }

        var before = player.Milestones;
        var reached = Find(account, rules, TimeSpan.FromMilliseconds(world.Now - player.Game.AccountData.CreationTime));
        var now = string.Concat(reached.Select((isReached, i) => isReached ? '1' : before[i]));
        if (now != before)
        {
            session.ChangeAccount(changed => changed.Player!.Milestones = now);
        }

        return new SessionReadyCommand { SkanFlagsOld = before, SkanFlagsNew = now };
    }

    private static bool[] Find(Account account, SKAdNetworkTrackingConfig rules, TimeSpan age) =>
    [
        account.ProgressionLevel > 1,

        // Money spent, of which there is none here.
        false,
        age.TotalSeconds >= rules.Skan03SecondsThreshold,
        age.TotalSeconds >= rules.Skan04SecondsThreshold,
        age.TotalSeconds >= rules.Skan05SecondsThreshold,
        rules.JoinHours is [var from, var until] && age.TotalHours >= from && age.TotalHours < until,
    ];
}
