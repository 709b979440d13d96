using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What a team answers to a dragon that would like to join and can't.</summary>
public sealed class TeamRefusal
{
    /// <summary>The server's answers replace the dragons, and one may have been released meanwhile.</summary>
    private string? _newcomerUid;

    /// <summary>Only one is to be tapped at a time.</summary>
    private Routine? _beckoning;

    /// <summary>Who could join if somebody left. None when that wouldn't help.</summary>
    internal PlayerDragonData? Newcomer => _newcomerUid != null && ApplicationFacade.GetModel<PlayerModel>().Dragons.TryGetValue(_newcomerUid, out var dragon) ? dragon : null;

    /// <summary>
    /// A free place would help neither a dragon on its nest nor one whose kind is there already, so they hear of that first. Whoever stands in the way
    /// beckons to be tapped: in a full team the one that it misses least.
    /// </summary>
    /// <param name="team">By place.</param>
    internal void Tell(PlayerDragonData newcomer, List<PlayerDragonData?> team, IReadOnlyCollection<DragonCardUI> members, TeamRestrictionData? restriction = null, EnemyColors? enemies = null)
    {
        var (reason, inTheWay) = !string.IsNullOrEmpty(newcomer.BreedSpot) ? (TellOfNest(newcomer), null)
            : members.FirstOrDefault(card => card.DragonId == newcomer.Id) is { } twin ? (Localization.Get("battle_team_float_cannot_use_duplicate"), twin)
            : (Localization.Get("battle_team_float_full"), Exchange.FindLeastMissed(team, newcomer, restriction, enemies) is { } leaving
                ? members.FirstOrDefault(card => card.DragonUid == leaving.Uid)
                : null);
        Forget();
        _newcomerUid = inTheWay == null ? null : newcomer.Uid;
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(reason);
        _beckoning = inTheWay?.Beckon();
    }

    /// <summary>Another team has to be asked anew, and so has this one when the player comes back to it later.</summary>
    internal void Forget()
    {
        _newcomerUid = null;
        _beckoning?.Stop();
    }

    /// <summary>Somebody has left. If that was what the newcomer waited for, he beckons to be tapped now.</summary>
    internal void TakeBack(List<PlayerDragonData?> team, DragonSelection roster)
    {
        var newcomer = Newcomer;
        Forget();
        if (newcomer != null && !BattleUtil.IsDragonLockedFromTeam(DragonDatabase.Get(), newcomer, team, canBeBaby: true, canBeSameMetaName: true))
        {
            _beckoning = roster.ButtonDatas.FirstOrDefault(entry => entry.PlayerDragon?.Uid == newcomer.Uid)?.Button?.Beckon();
        }
    }

    private static string TellOfNest(PlayerDragonData dragon) => dragon.BusySpot is { } nest
        ? Localization.Format("battle_team_float_dragon_busy_breeding", TimeModel.GetFormattedMillisecondsTime(nest.TimeLeft))
        : Localization.Get("battle_team_float_egg_waits");
}
