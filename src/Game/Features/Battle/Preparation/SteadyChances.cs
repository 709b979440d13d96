using Kelvar.Battle;
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Keeps what a team screen tells of the chances from changing by mere luck, and says why a stronger team does worse. Whoever has just exchanged a dragon
/// would wonder.
/// </summary>
internal sealed class SteadyChances
{
    /// <summary>Two trials of equally good teams seldom differ by more, neither in what is left of their health nor in their victories.</summary>
    private const double Luck = 0.05;
    private const double LuckOfVictories = 0.07;

    /// <summary>By the size of a team and by how it fared when it was tried out, which is always the same of the same team.</summary>
    private readonly Dictionary<(int Size, Odds Tried), Odds> _told = [];

    /// <summary>While he exchanges a dragon, there is a team with an empty place, which nobody means to send.</summary>
    private (List<PlayerDragonData> Team, Odds Odds)? _lastFull;

    /// <summary>The last team of each size.</summary>
    private readonly Dictionary<int, (int Power, Odds Odds)> _last = [];

    /// <summary>Whether the player would see better chances, and not the same ones because it may be luck.</summary>
    public static bool AreBetter(Odds odds, Odds told) =>
        (odds.Health - told.Health >= Luck && odds.Victories >= told.Victories) || (odds.Victories - told.Victories >= LuckOfVictories && odds.Health >= told.Health);

    /// <param name="tried">How it fared when it was tried out.</param>
    /// <returns>What has been told of a team that did as well, if there was one.</returns>
    public Odds Tell(IEnumerable<PlayerDragonData?> team, Odds tried)
    {
        var members = team.OfType<PlayerDragonData>().ToList();
        var steady = FindGain(members, tried) is { } gain ? _told[(members.Count, tried)] = gain : KeepSteady(members.Count, tried);
        if (_last.TryGetValue(members.Count, out var before) && GetPower(members) > before.Power && steady.Victories >= before.Odds.Victories && CostsMore(steady, before.Odds))
        {
            _told[(members.Count, tried)] = steady = steady with { Fallen = before.Odds.Fallen };
        }

        if (members.Count == PlayerTeamData.TeamSize)
        {
            if (_lastFull is { } last && AreBetter(last.Odds, steady) && GetPower(members) > GetPower(last.Team) && FindLoss(last.Team, members) is { } loss)
            {
                ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(loss);
            }

            _lastFull = (members, steady);
        }
        else if (_lastFull is { } whole && members.TrueForAll(whole.Team.Contains))
        {
            // Nobody does better for having sent a dragon home.
            steady = steady.Victories > whole.Odds.Victories ? whole.Odds : steady;
        }

        _last[members.Count] = (GetPower(members), steady);
        return steady;
    }

    /// <summary>The next enemies are others.</summary>
    public void Forget()
    {
        _told.Clear();
        _last.Clear();
        _lastFull = null;
    }

    /// <summary>
    /// Whoever has trained a dragon, or found a stronger one, is to see all that it brings, and no loss that is mere luck. Of a team to which he comes back he
    /// has read already.
    /// </summary>
    private Odds? FindGain(List<PlayerDragonData> team, Odds tried) =>
        !_told.ContainsKey((team.Count, tried)) && _last.TryGetValue(team.Count, out var last) && GetPower(team) > last.Power
        && Math.Abs(last.Odds.Victories - tried.Victories) < LuckOfVictories
            ? tried with { Victories = Math.Max(tried.Victories, last.Odds.Victories) }
            : null;

    /// <summary>Beside a bar that is no shorter, a stronger team that may lose more dragons would be a riddle.</summary>
    private static bool CostsMore(Odds odds, Odds before) => before.Fallen is { } fallen && !(odds.Fallen <= fallen);

    private static int GetPower(List<PlayerDragonData> team) => team.Sum(static member => member.GetPowerRating());

    /// <summary>A healer comes first, as the screen shows anyway which colour is missing.</summary>
    private static string? FindLoss(List<PlayerDragonData> before, List<PlayerDragonData> now) =>
        before.Exists(IsHealer) && !now.Exists(IsHealer) ? Localization.Get("battle_team_lost_healer")
        : before.Select(GetColor).Except(now.Select(GetColor)).ToList() is [var color, ..] ? Localization.Format("battle_team_lost_colour", LocalizationUtils.GetColorName(color))
        : null;

    private static bool IsHealer(PlayerDragonData member) => member.Data!.SpecialtyId == "specialty_healer";

    private static DragonClass GetColor(PlayerDragonData member) => member.Data!.ClassType;

    /// <summary>
    /// Only among teams of the same size: whoever takes a dragon out wants to see what it was worth. Ten of ten is a promise, and none of ten a warning,
    /// that no other team may inherit.
    /// </summary>
    private Odds KeepSteady(int size, Odds tried)
    {
        if (!_told.TryGetValue((size, tried), out var told))
        {
            told = _told.Where(other => other.Key.Size == size).Select(static other => other.Value)
                .Where(told => AreAlike(told, tried)).OrderBy(told => Math.Abs(told.Health - tried.Health)).FirstOrDefault(tried);
            _told.Add((size, tried), told);
        }

        return told;
    }

    private static bool AreAlike(Odds told, Odds tried) => Math.Abs(told.Health - tried.Health) < Luck
        && (told.Victories is 0 or 1 || tried.Victories is 0 or 1 ? told.Victories == tried.Victories : Math.Abs(told.Victories - tried.Victories) < LuckOfVictories);
}
