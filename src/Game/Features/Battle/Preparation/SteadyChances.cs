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
    /// <summary>Two trials of equally good teams seldom differ by more.</summary>
    private const double Luck = 0.07;

    /// <summary>By the size of a team and by what it has won when it was tried out, which is always the same of the same team.</summary>
    private readonly Dictionary<(int Size, double Victories), double> _told = [];

    /// <summary>While he exchanges a dragon, there is a team with an empty place, which nobody means to send.</summary>
    private (List<PlayerDragonData> Team, double Victories)? _lastFull;

    /// <summary>Whether the player would see better chances, and not the same ones because it may be luck.</summary>
    public static bool AreBetter(double victories, double told) => victories - told >= Luck && Chances.CountOfTen(victories) > Chances.CountOfTen(told);

    /// <param name="victories">The share that it has won when it was tried out.</param>
    /// <returns>What has been told of a team that did as well, if there was one.</returns>
    public double Tell(IEnumerable<PlayerDragonData?> team, double victories)
    {
        var members = team.OfType<PlayerDragonData>().ToList();
        var steady = KeepSteady(members.Count, victories);
        if (members.Count == PlayerTeamData.TeamSize)
        {
            if (_lastFull is { } last && Chances.CountOfTen(steady) < Chances.CountOfTen(last.Victories) && last.Victories - steady >= Luck
                && GetPower(members) > GetPower(last.Team) && FindLoss(last.Team, members) is { } loss)
            {
                ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(loss);
            }

            _lastFull = (members, steady);
        }
        else if (_lastFull is { } whole && members.TrueForAll(whole.Team.Contains))
        {
            // Nobody does better for having sent a dragon home.
            steady = Math.Min(steady, whole.Victories);
        }

        return steady;
    }

    /// <summary>The next enemies are others.</summary>
    public void Forget()
    {
        _told.Clear();
        _lastFull = null;
    }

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
    private double KeepSteady(int size, double victories)
    {
        if (victories is 0 or 1)
        {
            return victories;
        }

        if (!_told.TryGetValue((size, victories), out var told))
        {
            told = _told.Where(other => other.Key.Size == size).Select(static other => other.Value)
                .Where(told => Math.Abs(told - victories) < Luck).OrderBy(told => Math.Abs(told - victories)).FirstOrDefault(victories);
            _told.Add((size, victories), told);
        }

        return told;
    }
}
