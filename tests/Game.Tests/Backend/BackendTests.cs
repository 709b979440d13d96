/*
 * Sends commands to a real game server through the game's own backend and checks both the answers
 * and the state the server keeps. Ask waits for an answer and AskInVain for a refusal, while
 * ChangeOnServer alters the player behind the game's back to set up a case. Tests of refusals read
 * the player before and after, so that a command which fails but still changes something is
 * caught. Time is moved by the stage's clock and not by waiting.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Game.Tests.Core;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar.Game.Tests.Backend;

public sealed class BackendTests : IDisposable
{
    private readonly ServedGame _game = new();

    public void Dispose()
    {
        // The game goes first, as it may still use the databases, which are static and would
        // otherwise carry over into the next test.
        _game.Dispose();
        DatabaseManager.FlushAll();
    }

    [Fact]
    public void A_session_leads_to_content_options_and_a_player()
    {
        var session = _game.Ask(ServedGame.Backend.InitSession(new InitRequest { Language = "en" }));
        Assert.False(DatabaseManager.UpdateManifest(session.DatabaseHashes));
        Assert.Equal(10, OrvaneConfig.BattleContinueCost);

        var player = GetPlayer();
        Assert.Equal(5, player.Dragons.Count);
        Assert.All(player.Dragons, dragon => Assert.NotNull(DragonDatabase.Get().GetDragonById(dragon.Id)));
        // The first team holds all five dragons of a new player, in the order in which the player
        // owns them.
        Assert.Equal(player.Dragons.Select(dragon => dragon.Uid), player.TeamState.Teams[0].Dragons.Select(member => member.Uid));
        Assert.True(player.BuildingState.GetBuildingUnlocked(BuildingType.Meadery));
    }

    [Fact]
    public void Options_and_resources_can_be_asked_for_by_themselves()
    {
        var option = _game.Ask(ServedGame.Backend.OnlineOptionsRead(new OnlineOptionsReadRequest { Key = "QX_AVAILABILITY" }));
        Assert.Contains("IDFA", option.Value);
        // An unknown key is refused rather than answered with an empty value.
        _game.AskInVain(ServedGame.Backend.OnlineOptionsRead(new OnlineOptionsReadRequest { Key = "QX_NOTHING" }));

        var resources = _game.Ask(ServedGame.Backend.GetPlayerResources(new GetPlayerResourcesRequest())).Resources;
        Assert.Equal(100, resources.Single(resource => resource.Type == ResourceType.Rune).Amount);
    }

    [Fact]
    public void A_won_battle_leads_on_and_nothing_is_lost_when_both_sides_start_again()
    {
        var before = GetPlayer();
        var battle = StartBattle("R1C1N1");
        // The answer lists only the resource that the battle cost, with the amount now held and
        // not the amount spent.
        var energy = Assert.Single(battle.UpdatedResources);
        Assert.True(energy.Amount < Amount(before, ResourceType.PuzzleEnergy));

        // With the loot emptied, the 60 coins below don't depend on what the enemies would have
        // dropped.
        _game.ChangeOnServer(player => player.State.Battle = player.State.Battle! with { Enemies = null, Loot = [] });
        var end = _game.Ask(ServedGame.Backend.BattleEnd(Victory("R1C1N1")));
        Assert.Equal(60, end.Rewards.RawResourcesGiven[(int)ResourceType.Coin]);
        Assert.Equal(NodeState.BattleWon, end.ExplorationState!.CurrentNodeState);

        // A won battle doesn't move the player by itself. The node has to be reported complete,
        // and only then does the index go from 0 to 1.
        var next = _game.Ask(ServedGame.Backend.NextExplorationNode(new NextExplorationNodeRequest { RegionNumber = 1, CurrentNodeState = NodeState.Complete }));
        Assert.Equal((1, NodeState.Started), (next.NewExplorationState.CurrentNodeIndex, next.NewExplorationState.CurrentNodeState));

        // What is read from here on must come from what the server has stored, since neither side
        // keeps its memory.
        _game.Restart();

        var after = GetPlayer();
        Assert.Equal(before.Dragons.Select(dragon => dragon.Uid), after.Dragons.Select(dragon => dragon.Uid));
        Assert.Equal(Amount(before, ResourceType.Coin) + 60, Amount(after, ResourceType.Coin));
        Assert.Equal(1, _game.Ask(ServedGame.Backend.GetExplorationData(new GetExplorationDataRequestV2())).ExplorationState.CurrentNodeIndex);
    }

    [Fact]
    public void What_the_server_tells_after_an_answer_is_not_undone_by_that_answer()
    {
        GetPlayer();
        StartBattle("R1C1N1");
        _game.ChangeOnServer(player =>
        {
            player.State.Battle = player.State.Battle! with { Enemies = null, Loot = [] };
            // One point short of level 2, so that the experience from the next victory is sure to
            // raise the level and unlock a building.
            player.Wallet[ResourceType.Xp] = player.Content.Curves.GetXpForPlayerLevel(2) - 1;
        });

        // This request is sent first but not waited for. Its answer holds the state from before
        // the victory and is written into the model whenever it arrives.
        ServedGame.Backend.GetPlayerGame(new()).AddFulfilled(static answer => PlayerController.UpdatePlayerGame(answer.Data));
        _game.Ask(ServedGame.Backend.BattleEnd(Victory("R1C1N1")));

        // The answer to the battle's end is not applied by this test, so the unlocked hatchery can
        // reach the model only through what the server tells unasked. It must outlast the older
        // answer.
        _game.Game.RunUntil(static () => ApplicationFacade.GetModel<PlayerModel>().BuildingsState.GetBuildingUnlocked(BuildingType.Hatchery));
    }

    [Fact]
    public void Refused_commands_say_why_and_change_nothing()
    {
        var before = GetPlayer();

        // No battle was started here, so even a node that exists is refused.
        Assert.Equal("The player is in no battle R1C1N1.", _game.AskInVain(ServedGame.Backend.BattleEnd(Victory("R1C1N1"))).Message);
        Assert.Contains("can't fight at R9C9N9", _game.AskInVain(StartBattleAsync("R9C9N9")).Message);
        Assert.Equal(
            ErrorType.ShopNotEnoughRunes,
            _game.AskInVain(ServedGame.Backend.UpsellBuyResource(new UpsellBuyResourceRequest { ResourceID = "2", ResourceAmount = "100000000" })).ErrorType);

        // Type and amount are compared as pairs, in order, which shows that none of the three
        // refusals took or gave anything.
        Assert.Equal(before.Resources.Select(resource => (resource.Type, resource.Amount)), GetPlayer().Resources.Select(resource => (resource.Type, resource.Amount)));
    }

    /// <summary>
    /// In order, the rows are two dragons on one place, one dragon on two places, a place too high,
    /// a place below zero, too many teams and no team at all.
    /// </summary>
    [Theory]
    [InlineData("0 1", "0 0", 1)]
    [InlineData("0 0", "0 1", 1)]
    [InlineData("0", "5", 1)]
    [InlineData("0", "-1", 1)]
    [InlineData("0", "0", 6)]
    [InlineData("0", "0", 0)]
    public void Teams_that_the_game_could_not_show_are_not_kept(string dragons, string places, int teams)
    {
        var before = GetPlayer();
        // The two texts are paired by position: "0 1" with "0 0" puts the player's first and
        // second dragon both on place 0.
        var team = new PlayerTeamData
        {
            Dragons = [.. dragons.Split(' ').Zip(places.Split(' '), (dragon, place) => new PlayerTeamData.Member { Uid = before.Dragons[int.Parse(dragon)].Uid, Position = int.Parse(place) })],
        };

        _game.AskInVain(ServedGame.Backend.SaveTeam(new SaveDragonTeamsRequest { Teams = [.. Enumerable.Repeat(team, teams)] }));

        Assert.Equivalent(before.TeamState, GetPlayer().TeamState);
    }

    [Fact]
    public void Energy_grows_with_time_until_it_is_full()
    {
        var left = 0;
        // Spending returns what is left, and the test goes on from that number, so it need not
        // know how much the player began with.
        _game.ChangeOnServer(player => left = player.Energies.Spend(ResourceType.PuzzleEnergy, 5, ErrorType.BattleNotEnoughResources).Amount);
        _game.Game.Stage.Clock.Advance(TimeSpan.FromMinutes(6));
        Assert.Equal(left + 1, Refill());

        // At one point in six minutes a day would bring 240, so the 30 shows that growth stops at
        // the limit.
        _game.Game.Stage.Clock.Advance(TimeSpan.FromDays(1));
        Assert.Equal(30, Refill());
    }

    [Theory]
    [InlineData("nothing", "'cns, n'")]
    [InlineData("text for a number", "Type mismatch")]
    [InlineData("unknown enumeration", "Type mismatch")]
    public void Broken_answers_fail_their_command_with_a_clear_error(string fault, string message)
    {
        // The server is asked to send an answer spoiled in the named way. The command must fail
        // with that reason instead of handing on a half-read object.
        var error = _game.AskInVain(ServedGame.Backend.SendRequest(new FaultyRequest { Fault = fault }));

        Assert.Equal(ErrorType.RequestInvalidResponse, error.ErrorType);
        Assert.Contains(message, error.Message);
        // An ordinary command still gets its answer, so one broken reply doesn't spoil the
        // connection for those that follow.
        GetPlayer();
    }

    /// <summary>
    /// Throws when the type is missing or listed twice, so a malformed resource list can't pass as
    /// zero.
    /// </summary>
    private static int Amount(PlayerGameData player, ResourceType type) => player.Resources.Single(resource => resource.Type == type).Amount;

    private static BattleEndRequest Victory(string battleId) =>
        new(new BattleEndData { BattleType = BattleType.Exploration, BattleId = battleId, IsPlayerVictory = true });

    /// <summary>
    /// Without a team an empty one is sent, which is enough for calls that are meant to be refused.
    /// </summary>
    private static Promise<GetBattleResponse, BackendError> StartBattleAsync(string battleId, PlayerTeamData? team = null) =>
        ServedGame.Backend.GetBattle(new GetBattleRequest { Category = "1", BattleId = battleId, RestrictedTeam = team ?? new() });

    private GetBattleResponse StartBattle(string battleId) =>
        _game.Ask(StartBattleAsync(battleId, GetPlayer().TeamState.Teams[0]));

    private PlayerGameData GetPlayer() => _game.Ask(ServedGame.Backend.GetPlayerGame(new GetPlayerGameRequest())).Data;

    /// <summary>
    /// Only one kind of energy is asked for, so the first entry of the answer is that kind.
    /// </summary>
    private int Refill() => _game.Ask(ServedGame.Backend.AutoRefillBattleEnergies(
        new BattleEnergiesAutoRefillRequest { EnergiesToCheck = [(int)ResourceType.PuzzleEnergy] })).UpdatedResources[0].Amount;
}
