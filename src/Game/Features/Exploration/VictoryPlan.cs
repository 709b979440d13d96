using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The steps that bring a team nearest to winning a battle, the most helpful first.</summary>
/// <param name="Team">As it is after them.</param>
/// <param name="Headline">What they are good for.</param>
internal sealed record VictoryPlan(IReadOnlyList<WayToGrow> Steps, List<PlayerDragonData?> Team, string Headline)
{
    private const int MostSteps = 2;

    /// <summary>The share of the enemies' power that all steps have to add. It wins one battle of ten more.</summary>
    private const float Noticeable = 0.05f;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <param name="enemyPower">0 where it isn't known.</param>
    /// <param name="changeTeam">Leads to where others can join the team. None where it has to stay as it is.</param>
    /// <param name="isUnderWay">The first step may have been done, so that what is left is worth less.</param>
    /// <returns>None where the team is strong enough, and where nothing that the player has would help.</returns>
    public static VictoryPlan? Find(IEnumerable<PlayerDragonData> members, int enemyPower, EnemyColors? enemies, Action? changeTeam, bool isUnderWay = false)
    {
        var team = members.Select(static member => member.IsGuest ? member : Player.Dragons.PlayerDragons.GetValueOrDefault(member.Uid)).Where(static member => member != null).ToList();
        var (before, start) = (Compare(), GetWorth());
        if (enemyPower <= 0 || team.Count == 0 || before == Chances.Good)
        {
            return null;
        }

        // Another team costs nothing.
        var (steps, means) = (new List<WayToGrow>(), new Means());
        if (changeTeam != null && FillPlaces())
        {
            steps.Add(new(Localization.Get("way_to_grow_fill"), "popup_goto_team", changeTeam));
        }

        while (steps.Count < MostSteps && Compare() != Chances.Good && (FindExchange() ?? FindLesson()) is { } next)
        {
            steps.Add(next.Way);
            team[team.FindIndex(member => member?.Uid == next.Place)] = next.Member;
            means = next.Means ?? means;
        }

        var outlook = Compare();
        return outlook > before ? new(steps, team, Localization.Format("defeat_plan", Localization.Get(outlook.TextKey)))
            : steps.Count > 0 && GetWorth() - start >= (isUnderWay ? Noticeable / MostSteps : Noticeable) * enemyPower ? new(steps, team, Localization.Get(outlook == Chances.Hard ? "defeat_plan_hard" : "defeat_plan_more"))
            : null;

        Chances Compare() => Chances.Compare(team.OfType<PlayerDragonData>(), enemyPower, enemies);

        float GetWorth() => team.OfType<PlayerDragonData>().Sum(Worth);

        bool FillPlaces()
        {
            var count = team.Count;
            while (team.Count < PlayerTeamData.TeamSize
                && BattleTeamSelection.FindBest(Player.Dragons.TrainableDragons, new TeamRestrictionSlotData(), team, enemies) is { } best)
            {
                team.Add(best);
            }

            return team.Count > count;
        }

        Step? FindLesson() => team.OfType<PlayerDragonData>()
            .Where(member => member is { IsGuest: false, BusySpot: null } && !steps.Exists(step => step.Dragon?.Uid == member.Uid))
            .Select(member => means.Raise(member))
            .OfType<Step>()
            .Where(IsNoticeable)
            .MaxBy(Weigh);

        Step? FindExchange() => changeTeam != null && steps.Count == 0
            && Exchange.Find(team, restriction: null, enemies) is { } exchange
            && new Step(new(exchange.Text, "popup_goto_team", changeTeam), exchange.Member.Uid, exchange.Better) is var step && IsNoticeable(step) ? step : null;

        bool IsNoticeable(Step step) => Weigh(step) >= Noticeable / MostSteps * enemyPower;

        float Weigh(Step step) => Worth(step.Member) - Worth(team.Find(member => member?.Uid == step.Place)!);

        float Worth(PlayerDragonData member) => member.GetPowerRating() * (enemies?.GetWorth(member.Data!.ClassType) ?? 1);
    }

    /// <param name="Place">Whose place it is about.</param>
    /// <param name="Member">Who stands there afterwards.</param>
    /// <param name="Means">What is left then, if it takes anything.</param>
    private sealed record Step(WayToGrow Way, string Place, PlayerDragonData Member, Means? Means = null);

    /// <summary>What the player has, less what the steps take.</summary>
    private sealed class Means
    {
        private readonly Dictionary<ResourceType, int> _spent = [];
        private readonly List<PlayerDragonData> _sheep = [.. Player.Dragons.AllDragons.Where(static dragon => dragon.Data?.Species == DragonSpecies.Sheep)];

        /// <summary>By all that its sheep and stars can make of it. None where that is nothing.</summary>
        public Step? Raise(PlayerDragonData dragon)
        {
            var (left, grown) = (Copy(), dragon);
            while ((grown.IsReadyToTrain ? left.Train(grown) : left.Teach(grown)) is { } next)
            {
                grown = next;
            }

            return grown == dragon ? null
                : new(grown.Tier == dragon.Tier ? WayToGrow.ToLevel(dragon, grown.FakeLevel) : WayToGrow.ToStar(dragon, grown.FakeLevel, grown.Tier), dragon.Uid, grown, left);
        }

        private Means Copy()
        {
            var copy = new Means();
            copy._sheep.RemoveAll(sheep => !_sheep.Contains(sheep));
            _spent.ToList().ForEach(cost => copy.Take(cost.Key, cost.Value));
            return copy;
        }

        private PlayerDragonData? Train(PlayerDragonData dragon)
        {
            var costs = RankUpInfo.Of(dragon).RequiredResources.ToList();
            if (!DragonUtils.CanPlayerAffordTrain(dragon) || !costs.TrueForAll(cost => Has(cost.Key, cost.Value)))
            {
                return null;
            }

            costs.ForEach(cost => Take(cost.Key, cost.Value));
            return RankUpInfo.Train(dragon);
        }

        /// <summary>By no more sheep than the level takes.</summary>
        private PlayerDragonData? Teach(PlayerDragonData dragon)
        {
            var most = Math.Min(_sheep.Count, OrvaneConfig.LoadedConfig?.NurturingConfig?.ReleasingDragonsMaxCount ?? 0);
            var teachers = _sheep.OrderByDescending(teacher => teacher.Data!.ClassType == dragon.Data!.ClassType).Take(most)
                .TakeWhile((_, index) => Has(ResourceType.Fish, ReleasePreview.GetCost(dragon, index + 1))).ToList();
            var level = LevelAfter(teachers);
            if (dragon.IsAtMaxLevel || level <= dragon.Level)
            {
                return null;
            }

            while (LevelAfter(teachers[..^1]) == level)
            {
                teachers.RemoveAt(teachers.Count - 1);
            }

            Take(ResourceType.Fish, ReleasePreview.GetCost(dragon, teachers.Count));
            _sheep.RemoveAll(teachers.Contains);
            return new() { Uid = dragon.Uid, Id = dragon.Id, Level = level, Tier = dragon.Tier, AbilityRank = dragon.AbilityRank };

            int LevelAfter(List<PlayerDragonData> chosen) => ReleasePreview.Of(dragon, chosen).Walk.Level;
        }

        private bool Has(ResourceType type, int amount) => Player.GetResourceAmount(type) - _spent.GetValueOrDefault(type) >= amount;

        private void Take(ResourceType type, int amount) => _spent[type] = _spent.GetValueOrDefault(type) + amount;
    }
}
