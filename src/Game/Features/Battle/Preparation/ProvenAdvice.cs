using System.Collections;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Social;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>
/// What the player can do before a battle so that he reads better chances afterwards. Each thing is tried out first: whoever has trained a dragon as he was
/// told, and finds the same chances, follows no other advice.
/// </summary>
internal sealed class ProvenAdvice
{
    /// <summary>More than by mere luck. It moves the bar, though hardly.</summary>
    private const double Felt = 0.02;

    /// <summary>Each takes as long as the chances themselves.</summary>
    private const int MostToTry = 5;

    private CancellationTokenSource? _trying;

    /// <summary>None as long as nothing is known to help.</summary>
    public WayToGrow? Way { get; private set; }

    /// <summary>Something has been found.</summary>
    public BusEvent Changed { get; } = new();

    /// <param name="tryOut">How a team would fare.</param>
    /// <param name="team">By place.</param>
    /// <param name="told">What the player reads now. None where he reads something else than his chances.</param>
    /// <param name="atHand">What the screen itself can do, of which the player hears the best.</param>
    /// <param name="plan">All that would help together. Whoever has begun with it is told how to go on.</param>
    public void Seek(Func<List<PlayerDragonData?>, CancellationToken, Odds> tryOut, List<PlayerDragonData?> team, Odds? told, TeamRestrictionData? restriction, EnemyColors? enemies, List<VictoryPlan> atHand, VictoryPlan? plan)
    {
        Forget();
        _trying = new CancellationTokenSource();
        var plans = FindSteps(team, restriction, enemies).Take(MostToTry).ToList();
        if (plan != null && Protege.Is(plan.Steps[0].Dragon))
        {
            plans.Insert(0, plan);
        }

        // Whom the player was asked to raise for this team has been promised a place.
        var leastGain = atHand.Exists(static help => Protege.Is(help.Steps[0].Dragon)) ? 0 : Felt;
        RuntimeHook.StartRoutine(Try(tryOut, team, atHand, leastGain, plans, told, restriction == null ? FindNewcomer(team) : null, _trying.Token));
    }

    /// <summary>For a team that does well. It hears of this one thing, if it does as well with it, and of nothing else.</summary>
    /// <param name="tryOut">How a team would fare.</param>
    /// <param name="team">By place.</param>
    /// <param name="told">What the player reads now. None where he reads something else than his chances.</param>
    /// <param name="atHand">What the screen itself can do.</param>
    public void Check(Func<List<PlayerDragonData?>, CancellationToken, Odds> tryOut, List<PlayerDragonData?> team, Odds? told, VictoryPlan atHand)
    {
        Forget();
        _trying = new CancellationTokenSource();
        RuntimeHook.StartRoutine(Try(tryOut, team, [atHand], 0, [], told, otherwise: null, _trying.Token));
    }

    /// <summary>It was about another team, or the same one before it was trained.</summary>
    public void Forget()
    {
        _trying?.Cancel();
        Way = null;
    }

    /// <summary>Single steps of those in the team, and of those who would join it after one, the most helpful first.</summary>
    private static IEnumerable<VictoryPlan> FindSteps(List<PlayerDragonData?> team, TeamRestrictionData? restriction, EnemyColors? enemies)
    {
        var means = new GrowthMeans();
        var leaving = Exchange.Find(team, restriction, enemies)?.Member;
        var lessons =
            from member in team.OfType<PlayerDragonData>()
            where member is { IsGuest: false, BusySpot: null } && member != leaving
            let grown = means.RaiseOnce(member, team)
            where grown != null && BetterPupil.FindFor(member) == null
            select (Way: WayToGrow.To(member, grown), Member: member, Next: grown);
        var newcomers =
            from newcomer in Newcomer.FindAll(team, restriction, enemies, means)
            let grown = means.RaiseOnce(newcomer.Dragon, team)
            where grown != null
            select (Way: WayToGrow.ToJoin(newcomer.Dragon, grown), newcomer.Exchange.Member, Next: grown);
        return lessons.Concat(newcomers)
            .OrderByDescending(step => (GetWorth(step.Next) - GetWorth(step.Member)) * Protege.GetPreference(step.Next))
            .Select(step => new VictoryPlan([step.Way], team.ConvertAll(member => member == step.Member ? step.Next : member)));

        float GetWorth(PlayerDragonData member) => member.GetPowerRating() * (enemies?.GetWorth(member.Data!.ClassType) ?? 1);
    }

    /// <summary>
    /// What waits to be had helps a team that can't help itself. Who it will be, nobody can try out. Nobody is sent back to the map or to the quests from where he
    /// comes: what another battle there brings doesn't help him in this one.
    /// </summary>
    internal static WayToGrow? FindNewcomer(List<PlayerDragonData?> team)
    {
        var origin = ApplicationFacade.GetModel<BattleModel>().SetupInfo.Type == BattleType.TieredQuest ? WayToSheep.QuestsKey : WayToSheep.MapKey;
        return WayToGrow.FindAll(team.OfType<PlayerDragonData>()).FirstOrDefault(way => way.Dragon == null && way.PlaceKey != origin);
    }

    private IEnumerator Try(
        Func<List<PlayerDragonData?>, CancellationToken, Odds> tryOut, List<PlayerDragonData?> team, List<VictoryPlan> atHand, double leastGain, List<VictoryPlan> plans, Odds? told, WayToGrow? otherwise, CancellationToken cancellation)
    {
        var trial = Task.Run(Find, cancellation);
        while (!trial.IsCompleted)
        {
            yield return null;
        }

        if (!cancellation.IsCancellationRequested && trial.GetAwaiter().GetResult() is { } way)
        {
            Way = way;
            Changed.Invoke();
        }

        WayToGrow? Find()
        {
            var now = told ?? tryOut(team, cancellation);
            return FindBest(now) ?? Choose(plans.Select(plan => (plan.Steps[0], tryOut(plan.Team, cancellation))), now, otherwise);
        }

        // More power may win less, or lose more dragons, where the weaker one had the better colour or healed the others. But a free place is there to be filled.
        WayToGrow? FindBest(Odds now) => atHand
            .Select(plan => (Way: plan.Steps[0], Odds: tryOut(plan.Team, cancellation), FillsPlace: CountMembers(plan.Team) > CountMembers(team)))
            .Where(trial => trial.FillsPlace || (trial.Odds.Victories >= now.Victories && trial.Odds.Worth - now.Worth >= leastGain))
            .OrderByDescending(static trial => trial.Odds.Worth)
            .FirstOrDefault().Way;

        static int CountMembers(List<PlayerDragonData?> members) => members.Count(static member => member != null);
    }

    /// <summary>
    /// A dragon that waits to be had costs nothing, and so goes before a small step. Only after that comes an egg, which would help much later. Nobody who reads
    /// bad chances is left alone with them, and nobody who nearly always wins is told of anything that he wouldn't see.
    /// </summary>
    private static WayToGrow? Choose(IEnumerable<(WayToGrow Way, Odds Odds)> trials, Odds told, WayToGrow? otherwise)
    {
        (WayToGrow? Way, Odds Odds) best = (null, told);
        foreach (var trial in trials)
        {
            if (SteadyChances.AreBetter(trial.Odds, told))
            {
                return trial.Way;
            }

            best = trial.Odds.Worth > best.Odds.Worth ? trial : best;
        }

        return Chances.Judge(told) switch
        {
            > Chances.Even => null,
            _ when otherwise is { OutweighsLesson: true } => otherwise,
            _ when best.Odds.Worth - told.Worth >= Felt => best.Way,
            Chances.Hard => otherwise ?? best.Way,
            _ => otherwise,
        };
    }
}
