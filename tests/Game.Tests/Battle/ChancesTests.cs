/*
 * Checks what a player is told about a battle before it: the odds that Rehearsal finds, the way
 * SteadyChances smooths them from one team to the next, and the words that Chances makes of them.
 * The SteadyChances tests send a row of trials through one instance, which remembers what it has
 * told, so the order of the trials is part of each case. The other tests play battles with
 * BattleSimulator on fixed seeds and hold the promise against the outcome. Arrive isn't in the
 * constructor but in the tests that work with the loaded game.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Battles;

public sealed class ChancesTests : IDisposable
{
    private const int Battles = 60;
    /// <summary>
    /// 24 of 60 asks for four wins in ten.
    /// </summary>
    private const int LeastWins = 24;

    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    /// <summary>A small sample, which only finds battles that are a wall for whoever trusts the word before them.</summary>
    [Fact]
    public void Whoever_is_told_that_his_chances_are_fair_can_win_each_battle_of_the_map_and_of_the_quests()
    {
        _tourist.Arrive();
        var content = ApplicationFacade.GetModel<BattleModel>().Content;
        var (exploration, battles) = (content.Game.Exploration, content.Game.Battles);
        var ofTheMap =
            from region in exploration.SortedNormalRegionDatas.Concat(exploration.SortedVuzezovidRegionDatas)
            from node in region.Chapters!.SelectMany(static chapter => chapter.Nodes!)
            select battles.GetBattleByNodeIdAndMode(node.Id, region.Mode)!;
        var ofQuests = content.Game.TieredQuests.GetTable<TieredQuestBattleData>().SelectMany(static set => set.BattleDataList!);
        // Battles whose first boss is an Alpha are left out. ToList builds all teams and
        // simulators here, one after the other, so the parallel query below only has to play.
        var weakest = (
            from battle in ofTheMap.Concat(ofQuests)
            where battle.Bosses![0].Type != CharacterType.Alpha
            select (battle.Id, Simulator: new BattleSimulator(content, FindWeakestWithFairChances(content, battle), battle) { IsThoughtful = true })).ToList();
        // Drawn once from a fixed number, so each battle meets the same seeds and a failure can be
        // repeated.
        var seeds = BattleSimulator.DrawSeeds(7, Battles);
        // Take ends the play at the 24th win, so an easy battle may need only 24 of the 60 seeds.
        // A count below 24 means that all seeds were played, which makes the number in the message
        // exact. Nothing runs until Assert.Empty reads the query.
        var lost =
            from fight in weakest.AsParallel().WithDegreeOfParallelism(4)
            let wins = seeds.Where(seed => fight.Simulator.Play(seed).IsWon).Take(LeastWins).Count()
            where wins < LeastWins
            select $"{fight.Id} is won {wins} times of {Battles}";

        Assert.Empty(lost);
    }

    /// <summary>Between two full teams there is always one with an empty place.</summary>
    [Fact]
    public void An_exchange_that_hardly_matters_leaves_the_chances_as_they_are()
    {
        var chances = new SteadyChances();
        // 0.66 is told as 0.62 and 0.9 as 0.88, being close to what was said, while 0.79 is far
        // enough off to be told as it is. The last 0.84 becomes 0.88, first told four trials
        // earlier, and not 0.79: more than the latest answer counts.
        Assert.Equal([0.62, 0.62, 0.88, 0.88, 0.88, 0.79, 0.88], new[] { 0.62, 0.66, 0.88, 0.9, 0.84, 0.79, 0.84 }.Select(victories => Tell(chances, [], victories)));

        chances.Forget();
        // After Forget 0.9 is told as it is; before, it was drawn to 0.88.
        Assert.Equal(0.9, Tell(chances, [], 0.9));

        // Health is steadied in the same way: 0.83 is told as 0.87, but 0.76 shows.
        Assert.Equal([0.87, 0.87, 0.76], new[] { 0.87, 0.83, 0.76 }.Select(health => chances.Tell([], new(1, health)).Health));
    }

    [Fact]
    public void Whoever_has_trained_a_dragon_sees_each_victory_that_it_brings()
    {
        _tourist.Arrive();
        var chances = new SteadyChances();
        // A rise of 0.04, which is held back between equal teams, shows once the dragon has gone
        // from level 10 to 12. At level 13 the drop to 0.64 is hidden, and 0.69 for that same team
        // is too close to 0.66 to change it.
        Assert.Equal([0.62, 0.66, 0.66, 0.66], new[] { (10, 0.62), (12, 0.66), (13, 0.64), (13, 0.69) }.Select(trial => Tell(chances, [Trained(trial.Item1)], trial.Item2)));

        // The bar of a stronger team isn't shorter by mere luck, not even after a full one, whatever the victories have cost.
        chances.Forget();
        // The fall from 1 to 0.96 is hidden, the one to 0.9 is told.
        Assert.Equal([1, 1, 0.9], new[] { (10, new Odds(1, 0.8)), (12, new Odds(0.96, 0.7)), (14, new Odds(0.9, 0.6)) }.Select(trial => chances.Tell([Trained(trial.Item1)], trial.Item2).Victories));
    }

    [Fact]
    public void A_stronger_team_beside_a_bar_that_is_no_shorter_never_risks_more_dragons()
    {
        _tourist.Arrive();
        var chances = new SteadyChances();
        // The third number is how many may fall, and null gives no number. While the bar is no
        // shorter, 3 and null are both told as the earlier 2, and 1 is told because it is better.
        // With victories down to 0.85 the last trial may say 2 again.
        Odds[] trials = [new(0.95, 0.5, 2), new(0.95, 0.52, 3), new(0.95, 0.7, null), new(0.95, 0.8, 1), new(0.85, 0.6, 2)];
        Assert.Equal([2, 2, 2, 1, 2], trials.Select((trial, step) => chances.Tell([Trained(10 + step)], trial).Fallen));
    }

    [Fact]
    public void Whoever_tries_other_teams_and_comes_back_to_the_first_reads_there_what_he_read_before()
    {
        _tourist.Arrive();
        var chances = new SteadyChances();
        // Level 12 reads 0.59 again, although the 0.63 told in between is only 0.04 away: the
        // answer once given to the same team goes first.
        Assert.Equal([0.59, 0.63, 0.63, 0.59], new[] { (12, 0.59), (14, 0.63), (10, 0.62), (12, 0.59) }.Select(trial => Tell(chances, [Trained(trial.Item1)], trial.Item2)));
    }

    /// <summary>A team that wins 94 of 100 would lose every tenth battle of somebody who casts late, after he has read "10 in 10".</summary>
    [Fact]
    public void Only_a_team_that_has_won_or_lost_every_trial_is_told_so()
    {
        var chances = new SteadyChances();
        // There is no Forget in between, so 0.94 must not be drawn to the 1 before it, nor 0.05 to
        // the 0.
        Assert.Equal([1, 0.94, 1, 0.05, 0, 0.05], new[] { 1, 0.94, 1, 0.05, 0, 0.05 }.Select(victories => Tell(chances, [], victories)));
    }

    [Fact]
    public void Whoever_takes_a_dragon_out_of_his_team_sees_what_it_was_worth_and_never_better_chances()
    {
        var team = Enumerable.Range(0, PlayerTeamData.TeamSize).Select(static _ => new PlayerDragonData { Id = "kitvo_poppytail", Level = 10, Tier = 1 }).ToList();
        var chances = new SteadyChances();

        // The four are told 0.86 at first. Their second trial gives 0.95, but they read only 0.91,
        // the number of the full team, since a missing dragon can't improve the chances.
        Assert.Equal([0.91, 0.86, 0.91, 0.91], new[] { (5, 0.91), (4, 0.86), (4, 0.95), (5, 0.91) }.Select(trial => Tell(chances, team.Take(trial.Item1), trial.Item2)));
    }

    /// <summary>Autoplay never overlooks the largest match, and wins this quest nearly always.</summary>
    [Fact]
    public void The_chances_are_those_of_a_player_who_overlooks_much()
    {
        _tourist.Arrive();
        var content = ApplicationFacade.GetModel<BattleModel>().Content;
        var battle = content.Game.TieredQuests.GetTable<TieredQuestBattleData>().SelectMany(static set => set.BattleDataList!).First(static battle => battle.Id == "purple medium 30");
        List<PlayerDragonData?> team = [.. Tourist.Player.Dragons.TrainableDragons.Where(static dragon => dragon.IsInTeam)];
        var rehearsal = new Rehearsal(content, battle);

        var told = rehearsal.Try(team).Victories;
        // Foresee plays the same team with a simulator left as it is created; what the player is
        // told has to lie at least 0.05 below that.
        Assert.InRange(told, 0.5, BattleForecast.Foresee(new BattleSimulator(content, team, battle), Rehearsal.Trials) - 0.05);
        // Ordered by rising power, so Skip(1) leaves out the weakest member, and even that must
        // cost at least 0.1.
        Assert.InRange(rehearsal.Try([.. team.OrderBy(static dragon => dragon!.GetPowerRating()).Skip(1)]).Victories, 0, told - 0.1);
    }

    /// <summary>
    /// The rows sit on both sides of the limits: 0.65 is decent and 0.64 even, 0.45 is even and
    /// 0.44 hard. The cost is named only beside good or decent chances, and not when it is 0: the
    /// row with 4 fallen at 0.64 says nothing of them.
    /// </summary>
    [Theory]
    [InlineData(5, 0.99, 0.7, 0, "Good chances")]
    [InlineData(5, 0.97, 0.3, 1, "Good chances, one of yours may faint")]
    [InlineData(5, 0.65, 0.4, 3, "Decent chances, 3 of yours may faint")]
    [InlineData(5, 0.64, 0.5, 4, "Even chances")]
    [InlineData(1, 0.45, 0.3, null, "Even chances")]
    [InlineData(5, 0.44, 0.3, null, "Hard fight")]
    [InlineData(5, 0.09, 0.02, null, "Hardly a chance")]
    public void A_battle_is_told_by_a_word_and_by_what_it_may_cost(int members, double victories, double health, int? fallen, string told)
    {
        _tourist.Arrive();
        Assert.Equal(told, Chances.Tell(new(victories, health, fallen), members));
    }

    /// <summary>
    /// He wins most of them, so it is their cost that he remembers. The trials are of somebody who overlooks much: whoever reads of more dragons than half of
    /// them lose soon believes nothing.
    /// </summary>
    [Fact]
    public void A_newcomer_s_battles_are_told_apart_and_cost_no_more_than_he_was_told()
    {
        // Hides the field of the same name: 200 battles are played here instead of 60.
        const int Battles = 200;
        _tourist.Arrive();
        var content = ApplicationFacade.GetModel<BattleModel>().Content;
        List<PlayerDragonData?> team =
        [
            .. new[] { ("foasw_inkripple", 8), ("belvo_clangor", 6), ("saitu_merrymast", 1), ("twifo_fenlight", 1), ("kitwi_marigust", 1) }
                .Select(static member => new PlayerDragonData { Id = member.Item1, Level = member.Item2, Tier = 1, AbilityRank = 1 }),
        ];
        // Select is lazy, so the battles are played, and the check inside can fail, only when
        // Assert.Equal reads the words at the end.
        var told = new[] { "R1C1N3", "R1C1N5", "R1C3N1", "R1C2N4" }.Select(node =>
        {
            var battle = content.Game.Battles.GetBattleByNodeIdAndMode(node, ExplorationMode.Normal)!;
            var odds = new Rehearsal(content, battle).Try(team);
            var simulator = new BattleSimulator(content, team, battle) { IsCasual = true };
            // Where the odds give no number, all five members may fall without the word being
            // broken.
            var kept = BattleSimulator.DrawSeeds(7, Battles).Count(seed => simulator.Play(seed).Fallen <= (odds.Fallen ?? team.Count));
            // 0.45 of 200 asks for at least 90 battles that cost no more than was told.
            Assert.True(kept >= Battles * 0.45, $"{node} keeps its word in {kept} of {Battles} battles: {odds}");
            return Chances.Judge(odds);
        });

        Assert.Equal([Chances.Good, Chances.Risky, Chances.Even, Chances.Hard], told);
    }

    [Theory]
    [InlineData("ramwi_butterhoof", 0.8, "More power, but nobody heals now.")]
    [InlineData("kitvo_poppytail", 0.8, "More power, but red gems")]
    [InlineData("kitvo_poppytail", 0.97, null)]
    public void A_stronger_team_that_does_worse_is_told_what_it_lacks(string leaving, double victories, string? reason)
    {
        _tourist.Arrive();
        var said = new List<string>();
        // Connected before the first Tell, so that no remark is missed.
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().ShowNotification.Connect(remark => said.Add(remark.Text));
        var team = new[] { "ramwi_butterhoof", "kitvo_poppytail", "foatu_brinebell", "lamfo_glowfern", "skyfo_limeboat" }
            .Select(static kind => new PlayerDragonData { Id = kind, Level = 10, Tier = 1 }).ToList();
        var others = team.FindAll(member => member.Id != leaving);
        var chances = new SteadyChances();

        Tell(chances, team, 1);
        Tell(chances, others, 0.5);
        // The newcomer makes the team stronger than the full one that was told 1. At 0.8 it
        // clearly does worse and a remark is due, while 0.97 is near enough to pass without one.
        Tell(chances, [.. others, new() { Id = "skytu_bobbin", Level = 40, Tier = 2 }], victories);

        Assert.Equal(reason == null, said.Count == 0);
        // Only the beginning of the first remark is compared. Without a reason this holds for any
        // text, so that case rests on the line above.
        Assert.StartsWith(reason ?? "", said.FirstOrDefault() ?? "", StringComparison.Ordinal);
    }

    /// <summary>
    /// Uid and kind stay the same, so teams made from this differ only in the level of one and the
    /// same dragon.
    /// </summary>
    private static PlayerDragonData Trained(int level) => new() { Uid = "pupil", Id = "kitvo_poppytail", Level = level, Tier = 1 };

    /// <summary>Where no victory costs many dragons.</summary>
    private static double Tell(SteadyChances chances, IEnumerable<PlayerDragonData?> team, double victories) => chances.Tell(team, new(victories, victories)).Victories;

    /// <summary>
    /// Lowers the team by one level at a time, from 0 behind, and takes the last one before the
    /// word turns to Hard. TakeWhile stops there, so still weaker teams aren't looked at. Last
    /// throws if the chances are hard from the start.
    /// </summary>
    private static List<PlayerDragonData?> FindWeakestWithFairChances(BattleContent content, BattleData battle)
    {
        // The model is made without a team, as only the colors of the enemies are read from it.
        var colors = EnemyColors.Of(new BattleSimulator(content, [], battle).CreateModel());
        return Enumerable.Range(0, BattleDragonData.MaxDragonLevel)
            .Select(levelsBehind => SimulationTeam.CreateUnpaying(content.Game, battle, -levelsBehind))
            .TakeWhile(team => Chances.Compare(team.OfType<PlayerDragonData>(), battle.PowerRating, colors) != Chances.Hard)
            .Last();
    }
}
