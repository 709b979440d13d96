using Kelvar.Battle;
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The steps that bring a team nearest to winning a battle, the most helpful first.</summary>
/// <param name="Team">As it is after them.</param>
internal sealed record VictoryPlan(IReadOnlyList<WayToGrow> Steps, List<PlayerDragonData?> Team)
{
    private const int MostSteps = 2;

    /// <summary>The share of the enemies' power that all steps have to add. It wins one battle of ten more.</summary>
    private const float Noticeable = 0.05f;

    /// <summary>Who stands in the team where the first step leads. Those that have to be raised before they join aren't there yet.</summary>
    public List<PlayerDragonData?> LineUp { get; private init; } = Team;

    /// <summary>What they are good for.</summary>
    public string Headline { get; private init; } = Localization.Get("defeat_plan_more");

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <param name="members">By place, as a restriction may ask something else of each.</param>
    /// <param name="enemyPower">0 where it isn't known.</param>
    /// <param name="changeTeam">Leads to where others can join the team. None where it has to stay as it is.</param>
    /// <param name="isUnderWay">The first step may have been done, so that what is left is worth less.</param>
    /// <param name="restriction">Who may fight there. None where that is anybody.</param>
    /// <returns>None where nothing that the player has would help.</returns>
    public static VictoryPlan? Find(IEnumerable<PlayerDragonData?> members, int enemyPower, EnemyColors? enemies, Action? changeTeam, bool isUnderWay = false, TeamRestrictionData? restriction = null)
    {
        var team = members.Select(static member => member is { IsGuest: false } ? Player.Dragons.PlayerDragons.GetValueOrDefault(member.Uid) : member).ToList();
        var (start, own) = (GetWorth(team), team.ToList());
        if (enemyPower <= 0 || team.TrueForAll(static member => member == null))
        {
            return null;
        }

        var (steps, most, means) = (new List<WayToGrow>(), MostSteps, new GrowthMeans());
        if (changeTeam != null)
        {
            var isFilled = FillPlaces();
            if (restriction == null && FindSavedTeam() is var (index, saved))
            {
                // It costs nothing, and any other step would lead back to the beaten team. What helps the new one is told where it is chosen.
                (team, most) = ([.. saved], 1);
                steps.Add(new(Localization.Format("way_to_grow_team", index + 1), "popup_goto_team", () => TakeTeam(index)));
            }
            else if (isFilled)
            {
                List<PlayerDragonData?> full = [.. team];
                steps.Add(new(Localization.Get("way_to_grow_fill"), "popup_goto_team", () => TakeMembers(full)));
            }
        }

        List<PlayerDragonData?> lineUp = [.. team];
        while (steps.Count < most && (steps.Count == 0 || !IsStrongEnough()) && (FindExchange() ?? FindLesson()) is { } next)
        {
            steps.Add(next.Way);
            team[team.FindIndex(member => member?.Uid == next.Place)] = next.Member;
            means = next.Means ?? means;
            lineUp = next.Way.Dragon == null ? [.. team] : lineUp;
        }

        return steps.Count > 0 && GetWorth(team) - start >= (isUnderWay ? Noticeable / MostSteps : Noticeable) * enemyPower ? new(steps, team) { LineUp = lineUp } : null;

        bool IsStrongEnough() => Chances.Compare(team.OfType<PlayerDragonData>(), enemyPower, enemies) == Chances.Good;

        float GetWorth(List<PlayerDragonData?> members) => members.OfType<PlayerDragonData>().Sum(Worth);

        // One that the player has put together himself, and that is clearly better than the beaten one could become by filling it up.
        (int Index, List<PlayerDragonData?> Members)? FindSavedTeam()
        {
            var (index, members) = BattleUtil.GetBattleTeamsFromPlayerTeamData(Player.GetTeams()).Index()
                .Select(static saved => (saved.Index, Members: saved.Item.FindAll(static member => member is { BusySpot: null })))
                .MaxBy(saved => GetWorth(saved.Members));
            return GetWorth(members) >= GetWorth(team) + (Noticeable * enemyPower) ? (index, members) : null;
        }

        void TakeTeam(int index)
        {
            Player.CurrentlySelectedTeamIndex = index;
            changeTeam();
        }

        // A battle with a rule finds the best that it lets in by itself, and keeps no team.
        void TakeMembers(List<PlayerDragonData?> advised)
        {
            if (restriction == null)
            {
                SaveTeam(own, advised, enemies);
            }

            changeTeam();
        }

        bool FillPlaces()
        {
            team.AddRange(Enumerable.Repeat<PlayerDragonData?>(null, PlayerTeamData.TeamSize - team.Count));
            var count = team.Count(static member => member != null);
            if (restriction != null)
            {
                // The team screen puts this one together, whoever has fought. One on its nest only shows there whom the battle waits for.
                var fitting = BattleTeamSelection.FitTeam(restriction, enemies).ConvertAll(static member => member?.BusySpot == null ? member : null);
                team = fitting.Count(static member => member != null) > count ? fitting : team;
                return team == fitting;
            }

            for (var place = 0; place < team.Count; place++)
            {
                team[place] ??= BattleTeamSelection.FindBest(Player.Dragons.TrainableDragons, new TeamRestrictionSlotData(), team, enemies);
            }

            return team.Count(static member => member != null) > count;
        }

        Step? FindLesson()
        {
            // The team screen asks another into that place, and what the member had learned would be lost there.
            var leaving = changeTeam != null || isUnderWay ? Exchange.Find(team, restriction, enemies)?.Member : null;
            return team.OfType<PlayerDragonData>()
                .Where(member => member is { IsGuest: false, BusySpot: null } && member != leaving && !steps.Exists(step => step.Dragon?.Uid == member.Uid) && BetterPupil.FindFor(member) == null)
                .Select(Teach)
                .Concat(changeTeam != null || isUnderWay ? Newcomer.FindAll(team, restriction, enemies, means).Where(newcomer => !own.Contains(newcomer.Dragon)).Select(Invite) : [])
                .OfType<Step>()
                .Where(step => Protege.Is(step.Member) || IsNoticeable(step))
                .MaxBy(step => Weigh(step) * Protege.GetPreference(step.Member));
        }

        Step? Teach(PlayerDragonData member) =>
            means.Raise(member, team) is var (grown, left) ? new(WayToGrow.To(member, grown), member.Uid, grown, left) : null;

        Step Invite(Newcomer newcomer) =>
            new(WayToGrow.ToJoin(newcomer.Dragon, newcomer.Grown), newcomer.Exchange.Member.Uid, newcomer.Grown, newcomer.Left);

        Step? FindExchange() => changeTeam != null && steps.Count == 0
            && Exchange.Find(team, restriction, enemies) is { } exchange
            && exchange.MakeIn(team) is var better
            && new Step(new(exchange.Text, "popup_goto_team", () => TakeMembers(better)), exchange.Member.Uid, exchange.Better) is var step && IsNoticeable(step) ? step : null;

        bool IsNoticeable(Step step) => Weigh(step) >= Noticeable / MostSteps * enemyPower;

        float Weigh(Step step) => Worth(step.Member) - Worth(team.Find(member => member?.Uid == step.Place)!);

        float Worth(PlayerDragonData member) => member.GetPowerRating() * (enemies?.GetWorth(member.Data!.ClassType) ?? 1);
    }

    /// <param name="before">With the team as it is.</param>
    /// <param name="after">With the team as it is then.</param>
    /// <returns>None where the player would find the same chances before his next try as before the last one.</returns>
    public VictoryPlan? Promise(Odds before, Odds after)
    {
        if (Chances.IsLostCause(after.Victories))
        {
            return after.Health >= before.Health ? this with { Headline = Localization.Get("defeat_plan_hard") } : null;
        }

        var (now, then) = (Chances.Judge(before), Chances.Judge(after));
        return then switch
        {
            _ when !SteadyChances.AreBetter(after, before) => null,
            Chances.Good => this with { Headline = Localization.Get("defeat_plan_good") },
            > Chances.Hard when now == Chances.Hard => this with { Headline = Localization.Get("defeat_plan_even") },
            _ => this,
        };
    }

    /// <summary>Puts those that were advised into the team that has fought, and chooses it. Whoever sits on a nest keeps his place, where another stands in for him.</summary>
    internal static void SaveTeam(List<PlayerDragonData?> beaten, List<PlayerDragonData?> advised, EnemyColors? enemies)
    {
        var dragons = advised.OfType<PlayerDragonData>().Select(static member => Player.Dragons.PlayerDragons.GetValueOrDefault(member.Uid)).OfType<PlayerDragonData>().ToList();
        var (teams, selected) = (BattleUtil.GetBattleTeamsFromPlayerTeamData(Player.GetTeams()), Player.CurrentlySelectedTeamIndex);
        var index = Enumerable.Range(0, teams.Count).OrderByDescending(team => team == selected).MaxBy(team => teams[team].Count(member => member != null && beaten.Exists(other => other?.Uid == member.Uid)));
        Player.CurrentlySelectedTeamIndex = index;
        var members = teams[index]
            .ConvertAll(member => member?.BusySpot != null || dragons.Contains(member!) ? member : null);
        for (var place = 0; place < members.Count; place++)
        {
            members[place] ??= BattleTeamSelection.FindBest(dragons, new TeamRestrictionSlotData(), members, enemies);
        }

        AbsentMembers.Write(index, members.Select(static member => member?.Uid ?? ""));
        ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
    }

    /// <param name="Place">Whose place it is about.</param>
    /// <param name="Member">Who stands there afterwards.</param>
    /// <param name="Means">What is left then, if it takes anything.</param>
    private sealed record Step(WayToGrow Way, string Place, PlayerDragonData Member, GrowthMeans? Means = null);
}
