/*
 * Checks what a served game answers to battle requests that are repeated, unfounded or badly made,
 * and what they do to the player's wallet. Start and End build requests for one fixed node; Ask
 * sends those that should succeed and AskInVain those that should be refused. ChangeOnServer
 * reaches the player's state on the server, both to prepare a case and to read the outcome.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Game.Tests.Backend;
using Kelvar.LocalServices.Features;
using Ombrel.Match3Engine;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Battles;

/// <summary>What the server makes of a client that asks twice, or for what isn't its due.</summary>
public sealed class BattleServiceTests : IDisposable
{
    private const string Node = "R1C1N1";

    /// <summary>
    /// xUnit makes a new instance of the class for each test, so no wallet or open battle is
    /// carried from one to the next.
    /// </summary>
    private readonly ServedGame _served = new();

    private static PlayerTeamData Team => ApplicationFacade.GetModel<PlayerModel>().GetTeam(0);

    public void Dispose() => _served.Dispose();

    [Fact]
    public void A_request_that_is_sent_again_costs_and_pays_nothing_more()
    {
        var unpaid = Wallet()[ResourceType.PuzzleEnergy];
        var first = _served.Ask(ServedGame.Backend.GetBattle(Start(Team)));
        // Time passes between the two requests, and the state and the energy left must still be
        // the same.
        _served.Leap(TimeSpan.FromMinutes(4));
        var again = _served.Ask(ServedGame.Backend.GetBattle(Start(Team)));
        Assert.Equal((first.GameState, first.UpdatedResources[0].Amount), (again.GameState, again.UpdatedResources[0].Amount));

        _served.ChangeOnServer(player => player.Wallet[ResourceType.Rune] = 1000);
        _served.Ask(ServedGame.Backend.BattleEnd(End(isVictory: false)));
        var paid = Wallet();
        Assert.Equal(first.UpdatedResources[0].Amount, paid[ResourceType.PuzzleEnergy]);
        Assert.True(paid[ResourceType.PuzzleEnergy] < unpaid);
        // Both rounds expect 1000 less one ContinueCost, so a second charge would show in the
        // second round.
        for (var time = 0; time < 2; time++)
        {
            _served.Ask(ServedGame.Backend.ContinueBattle(new ContinueBattleRequest { BattleId = Node, BattleType = (int)BattleType.Exploration }));
            Assert.Equal(1000 - Fight.Content.BattleConfig.ContinueCost, Wallet()[ResourceType.Rune]);
        }

        // A claimed victory without moves is refused, as a test below shows. With Enemies cleared
        // the server accepts this one, so that its payment can be compared with that of the
        // repeat.
        _served.ChangeOnServer(player => player.State.Battle = player.State.Battle! with { Enemies = null });
        var rewards = _served.Ask(ServedGame.Backend.BattleEnd(End(isVictory: true))).Rewards.RawResourcesGiven;
        var rich = Wallet();
        Assert.True(rich[ResourceType.Xp] > paid.GetValueOrDefault(ResourceType.Xp));
        Assert.Equal(rewards, _served.Ask(ServedGame.Backend.BattleEnd(End(isVictory: true))).Rewards.RawResourcesGiven);
        Assert.Equal(rich, Wallet());
    }

    [Fact]
    public void The_team_that_was_chosen_last_is_still_chosen_after_the_next_login()
    {
        var request = Start(Team);
        // The index differs from the team that is sent, which is team 0, so what comes back can't
        // have been taken from the team.
        request.CurrentTeamIndex = 2;
        _served.Ask(ServedGame.Backend.GetBattle(request));

        Assert.Equal(2, _served.Ask(ServedGame.Backend.GetPlayerGame(new())).Data.TeamState.CurrentTeamIndex);
    }

    [Fact]
    public void The_first_lesson_charges_a_request_that_is_sent_again_once_too()
    {
        _served.ChangeOnServer(player => player.Lessons.Set(Lessons.Basic, TutorialOverallState.Started));
        var first = _served.Ask(ServedGame.Backend.GetBattle(Start(Team)));
        Assert.False(first.IsAuthoritative);
        Assert.Equal(first.UpdatedResources[0].Amount, _served.Ask(ServedGame.Backend.GetBattle(Start(Team))).UpdatedResources[0].Amount);
    }

    [Fact]
    public void A_defeat_that_the_first_lesson_tells_twice_takes_no_loot_from_who_goes_on()
    {
        _served.ChangeOnServer(player => player.Lessons.Set(Lessons.Basic, TutorialOverallState.Started));
        var drops = _served.Ask(ServedGame.Backend.GetBattle(Start(Team))).DragonLoots!;
        _served.Ask(ServedGame.Backend.BattleEnd(End(isVictory: false)));
        _served.Ask(ServedGame.Backend.BattleEnd(End(isVictory: false)));

        // Without this, a battle that had no loot from the start would pass as 0 equals 0.
        Assert.NotEmpty(drops);
        _served.ChangeOnServer(player => Assert.Equal(drops.Count, player.Battles.Current!.Loot.Count));
    }

    /// <summary>
    /// Each row tells what may turn up: in chapter 3 scales but no hearts, in chapter 2 both, and
    /// for a newcomer without experience neither. Hearts are items with TrustPoints.
    /// </summary>
    [Theory]
    [InlineData(true, 3, false, true)]
    [InlineData(true, 2, true, true)]
    [InlineData(false, 2, false, false)]
    public void Nothing_is_found_that_the_battle_brings_anyway_or_a_newcomer_has_not_heard_of(bool knowsAdventures, int chapter, bool findsHearts, bool findsScales)
    {
        const int Battles = 60;
        var found = new List<LootItem>();
        for (var i = 0; i < Battles; i++)
        {
            // Prepared anew for each round: no open battle, so that a new one is begun, and enough
            // energy to pay for it.
            _served.ChangeOnServer(player =>
            {
                (player.State.Battle, player.State.LootCheats, player.Wallet[ResourceType.PuzzleEnergy]) = (null, new() { RareChance = 1 }, 30);
                player.Wallet[ResourceType.Xp] = knowsAdventures ? player.Content.Curves.GetXpForPlayerLevel(player.Content.Options.GetFeatureUnlockLevel(Feature.Quests)) : 0;
                player.Map.MoveTo(ExplorationMode.Normal, 1, chapter - 1, 2);
            });
            ServedBattles.Start(_served, $"R1C{chapter}N3");
            _served.ChangeOnServer(player => found.AddRange(player.Battles.Current!.Loot.SelectMany(static drop => drop.Loots).Where(static item => item.IsRare)));
        }

        // At least one rare item per battle on average, or the absence of a sort would prove
        // little.
        Assert.True(found.Count >= Battles);
        Assert.Equal((findsHearts, findsScales), (found.Exists(static item => item.TrustPoints != null), found.Exists(static item => item.ResourcePair?.Type.IsScale() == true)));
    }

    [Fact]
    public void A_victory_without_a_battle_or_without_moves_pays_nothing()
    {
        _served.AskInVain(ServedGame.Backend.BattleEnd(End(isVictory: true)));
        ServedBattles.Start(_served);
        // Read after the start, which has its own price, so that only the refused victory is
        // compared.
        var before = Wallet();
        _served.AskInVain(ServedGame.Backend.BattleEnd(End(isVictory: true)));
        Assert.Equal(before, Wallet());
    }

    [Fact]
    public void A_team_that_the_screen_would_not_let_go_is_refused_for_free()
    {
        var (own, before) = (Team.Dragons[0].Uid, Wallet());
        // No dragon at all, one the player doesn't own, and his own twice, at places 0 and 1.
        foreach (var uids in new string[][] { [], ["nobody's"], [own, own] })
        {
            var members = uids.Select((uid, place) => new PlayerTeamData.Member { Uid = uid, Position = place });
            _served.AskInVain(ServedGame.Backend.GetBattle(Start(new PlayerTeamData { Dragons = [.. members] })));
        }

        Assert.Equal(before, Wallet());
    }

    [Fact]
    public void Every_battle_begins_with_some_moves_to_choose_from()
    {
        const int Battles = 300;
        _served.ChangeOnServer(player =>
        {
            var plan = new BattlePlan(BattleType.Exploration, "1", Node, player.Content.Battles.GetBattleById(Node)!, Energy: null);
            for (var battle = 0; battle < Battles; battle++)
            {
                // Cleared so that Open begins another battle each time.
                player.State.Battle = null;
                player.Battles.Open(plan, player.Game.TeamState.Teams[0]);
                var begun = player.State.Battle!;
                // Built from the seeds the server has recorded, so that the board examined is the
                // one this battle begins with.
                var first = new BattleManager(new CheckedBattle(begun, player.Content).Model, 0, new(begun.BoardSeed), new(begun.RulesSeed));
                first.StartBattle();
                using var moves = GridController.GetAllTileSwaps(first.Board);
                Assert.InRange(moves.Count, 3, int.MaxValue);
            }
        });
    }

    private static GetBattleRequest Start(PlayerTeamData team) => new() { BattleType = (int)BattleType.Exploration, BattleId = Node, RestrictedTeam = team };

    /// <summary>
    /// Carries the outcome but no moves, which is why a victory claimed with it is normally
    /// refused.
    /// </summary>
    private static BattleEndRequest End(bool isVictory) =>
        new(new BattleEndData { BattleType = BattleType.Exploration, BattleId = Node, IsPlayerVictory = isVictory });

    /// <summary>
    /// A copy of the server's amounts at this moment. A resource the player has no entry for is
    /// missing, hence GetValueOrDefault for experience above.
    /// </summary>
    private Dictionary<ResourceType, int> Wallet()
    {
        Dictionary<ResourceType, int> amounts = [];
        _served.ChangeOnServer(player => amounts = player.Game.Resources.ToDictionary(resource => resource.Type, resource => resource.Amount));
        return amounts;
    }
}
