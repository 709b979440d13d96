/*
 * Plays battles through a Cable that sits between the game and its server and can be pulled at a
 * chosen command. OpenTeamScreen must come first in each test: it puts the player before a node,
 * creates the cable and leads the game through it. Await then runs the game, plugs the cable in
 * again and closes error popups until a condition holds. The tests compare what the player has on
 * the server with what the game shows, so that a repeated command neither costs nor pays twice.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;
using Social;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Battles;

/// <summary>A battle of the map, from its team screen to the next node, while the connection breaks.</summary>
public sealed class BattleConnectionTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");
    private Cable? _cable;
    /// <summary>
    /// Whether the pulled command still reaches the server. Await reads it, so it is set before the
    /// cable is pulled.
    /// </summary>
    private bool _arrives;

    public void Dispose()
    {
        _tourist.Dispose();
        _cable?.Dispose();
    }

    [Theory]
    [InlineData("n.battle.start", false)]
    [InlineData("n.battle.start", true)]
    [InlineData("n.battle.validate", false)]
    [InlineData("n.battle.end", false)]
    [InlineData("n.battle.end", true)]
    [InlineData("n.exploration.next", false)]
    [InlineData("n.exploration.next", true)]
    public void It_costs_and_pays_once_when_the_line_goes_dead_at(string command, bool arrives)
    {
        OpenTeamScreen(1, 2, 2);
        var energy = Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy);

        _arrives = arrives;
        _cable!.PullAt(command, arrives);
        _tourist.Tap("action");
        Await(() => ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.Stage is not null);
        var fight = new Fight(_tourist);
        fight.Play(moves: 1);
        // Lets what the first move sent be answered, and any popup go, before the fight is played
        // to its end.
        Await(() => !_tourist.IsAnswerDue && CorePopup.OpenCount == 0);
        fight.Play();
        Await(() => _tourist.FindAll<BattleVictoryScreen>().Count > 0);
        // Read while the battle is still there, since collecting leaves it.
        var cost = fight.Battle.Model.SetupInfo.EnergyCost.Cost;
        _tourist.Pass(2.5f);
        _tourist.Tap("collect");
        Await(() =>
        {
            if (Tourist.Screen.CurrentView is RewardSequenceView or DialogueView || Tourist.Screen.CurrentPopup != null)
            {
                _tourist.Stage.Press(Engine.Key.Back);
            }

            // The battle was at node 2, which has index 1, so index 2 means that the map has moved
            // on by one node.
            return MapWalks.Map.ExplorationState is { CurrentNodeIndex: 2, CurrentNodeState: NodeState.PreBattleDialogueSeen };
        });

        _tourist.World.ChangePlayer(1, player =>
        {
            Assert.Equal(2, player.State.Exploration.CurrentNodeIndex);
            // Both sides must have paid exactly once: a second charge on the server alone would
            // show here too.
            Assert.Equal((energy - cost, energy - cost), (player.Wallet[ResourceType.PuzzleEnergy], Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy)));
            Assert.Equal(player.Wallet[ResourceType.Xp], Tourist.Player.GetResourceAmount(ResourceType.Xp));
        });
    }

    [Fact]
    public void A_continue_that_was_paid_for_takes_place_whatever_the_server_says_to_a_second_one()
    {
        OpenTeamScreen(5, 1, 3, BattleWalks.Weaken);
        var fight = BattleWalks.Begin(_tourist);
        fight.Play();
        BattleWalks.WaitForResult<BattleDefeatScreen>(_tourist);
        var (runes, continues) = (Tourist.Player.GetResourceAmount(ResourceType.Rune), 0);
        _tourist.World.Doorkeeper = command =>
        {
            // The first continue passes, because the count is 0 when compared, and every later one
            // is refused. The answer to the first is lost, so the game learns of it only by asking
            // again, and is then told of an error.
            if (command == "n.battle.continue" && continues++ > 0)
            {
                throw new CommandException("The player could not be saved.", CommandException.ServerError);
            }
        };

        _arrives = true;
        _cable!.PullAt("n.battle.continue", arrives: true);
        _tourist.TapAndAgree("continue");
        Await(() => fight.Battle.Interactable);

        Assert.Equal(runes - Fight.Content.BattleConfig.ContinueCost, Tourist.Player.GetResourceAmount(ResourceType.Rune));
    }

    [Fact]
    public void A_battle_that_is_wanted_again_while_it_loads_begins_and_costs_once()
    {
        OpenTeamScreen(1, 2, 2);
        var energy = Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy);
        _tourist.Tap("action");
        // The manager exists before the battle is ready, so the second wish below falls into the
        // loading.
        _tourist.Until(ApplicationFacade.HasManager<BattleManager>);
        var battle = ApplicationFacade.GetManager<BattleManager>();

        ApplicationFacade.GetEventBus<BattleEventBus>().GoToBattle.Invoke();
        _tourist.Until(() => battle.Interactable);

        // The same manager shows that no second battle has taken the place of the first.
        Assert.Equal(battle, ApplicationFacade.GetManager<BattleManager>());
        Assert.Equal(energy - battle.Model.SetupInfo.EnergyCost.Cost, Tourist.Player.GetResourceAmount(ResourceType.PuzzleEnergy));
    }

    [Fact]
    public void A_late_answer_from_the_menus_waits_as_a_line_for_the_end_of_a_battle()
    {
        OpenTeamScreen(1, 2, 2);
        BattleWalks.Begin(_tourist);

        SocialManager.Instance.Navigation.ShowReportConfirmation(hasArrived: true);
        _tourist.Pass(0.5f);

        Assert.Null(Tourist.Screen.CurrentPopup);
        Assert.Empty(_tourist.Read("FloatingNotification"));
        // The message is kept in the model while neither a popup nor a line shows it.
        Assert.NotNull(ApplicationFacade.GetModel<FloatingNotificationModel>().News);
    }

    private void OpenTeamScreen(int region, int chapter, int node, Action<KeptPlayer>? prepare = null)
    {
        _tourist.Arrive();
        // The player is moved while the game is down, and the game doesn't arrive yet, because the
        // cable has to be in place before it connects.
        _tourist.Restart(arrives: false, meanwhile: player =>
        {
            // Chapter and node count from 0 here but from 1 in the parameters, while the region is
            // passed as it is.
            player.Map.MoveTo(ExplorationMode.Normal, region, chapter - 1, node - 1);
            prepare?.Invoke(player);
        });
        _cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", _cable.Port);
        _tourist.Arrive();
        _tourist.Tap("play");
        _tourist.Until(() => MapWalks.Map.IsInExplorationView);
        MapWalks.WaitForBattle(_tourist);
        _tourist.Tap($"node{node}");
        _tourist.WaitFor<BattleInfoView>();
    }

    /// <summary>The player confirms whatever he is told meanwhile, and a cable that was pulled is plugged in again.</summary>
    private void Await(Func<bool> condition) => _tourist.Game.RunUntil(() =>
    {
        // If the command is to arrive, the cable stays out until its answer is really lost;
        // plugged in sooner, it might let the answer through. Otherwise it can go back at once.
        if (_cable!.IsPulled && (_cable.HasLostAnswer || !_arrives))
        {
            _cable.PlugIn();
        }

        Tourist.Screen.ContextRoot!.GetComponentsInChildren<ErrorPopupHandler>().Find(popup => popup.IsOpen)?.ClosePopup();
        return condition();
    }, pace: 10);
}
