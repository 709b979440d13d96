/*
 * Checks that a game with outdated knowledge of its player catches up with the server. Where he
 * has played on elsewhere, WakeUpAfter cuts the connection, changes the player that the server
 * keeps and waits for the new login; the duel with the unsaved team has one save refused instead.
 * The map and quest tests then look at the view that is shown, while the duels and the great
 * dragon play one move through AssertServerAgrees.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Arena;
using Kelvar.Game.Tests.Exploration;
using Kelvar.Game.Tests.Quests;
using Kelvar.LocalServices.Features;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests.Battles;

/// <summary>The server knows the player better than the game does, which has slept while he played on elsewhere, or couldn't save what he did.</summary>
public sealed class OutdatedGameTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void The_map_refuses_a_battle_that_was_won_elsewhere_and_then_shows_where_the_player_is()
    {
        _tourist.Arrive();
        MapWalks.Visit(_tourist, 1, 2, 2);
        // Set by hand, so that the check below proves that the refusal has made the map drop its
        // bar.
        MapWalks.Map.IsBarred = true;
        WakeUpAfter(static player => player.Map.MoveTo(ExplorationMode.Normal, 1, 1, 2));
        _tourist.Tap("node2");
        _tourist.WaitFor<BattleInfoView>();
        _tourist.Tap("action");
        _tourist.Until(() => _tourist.FindAll<ErrorPopupHandler>().Exists(popup => popup.IsOpen));
        _tourist.FindAll<ErrorPopupHandler>().ForEach(popup => popup.ClosePopup());

        _tourist.Until(() => Tourist.Screen.CurrentView is not BattleInfoView);
        MapWalks.WaitForBattle(_tourist);
        Assert.False(MapWalks.Map.IsBarred);
        _tourist.Tap("node3");
        _tourist.WaitFor<BattleInfoView>();
        BattleWalks.Begin(_tourist);
    }

    [Fact]
    public void Nobody_is_sent_into_a_quest_battle_that_was_won_elsewhere()
    {
        _tourist.Arrive();
        _tourist.OpenQuests();
        _tourist.Choose("quest_coins", 0);
        WakeUpAfter(static player => player.Quests.Find("quest_coins")!.TierStates[0].CompletionCount++);

        _tourist.WaitFor<TieredQuestView>();
    }

    [Fact]
    public void A_duel_is_fought_against_the_opponent_that_was_found_elsewhere()
    {
        OpenDuel();
        var former = ArenaModel.Own.GetActiveMatchmakingData()!.OpponentId;
        WakeUpAfter(player =>
        {
            var rivals = player.World.Neighbours.All.Select(other => Rival.Find(other.Id, player.World)!);
            // The new opponent has to differ from the former one, or the duel would agree with the
            // server even if the game had learnt nothing.
            player.Arena.Matchmaker.Set(rivals.First(rival => rival.Id != former && !rival.IsProtected));
        });

        _tourist.Tap("action");
        AssertServerAgrees();
    }

    [Fact]
    public void A_duel_is_fought_by_the_former_team_when_the_new_one_could_not_be_saved()
    {
        OpenDuel();
        // Only the first save is refused: 1 > 0 throws and leaves 0, and the next save finds 0 > 0
        // false and passes. Other commands don't touch the count, since the name is compared
        // first.
        var refusals = 1;
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.nurturing.save_teams" && refusals-- > 0)
            {
                throw new CommandException("The player could not be saved.", CommandException.ServerError);
            }
        };
        _tourist.Tap(_tourist.FindAll<TeamPanel>().Single().GetComponentsInChildren<DragonCardUI>().First(card => card.GameObject.ActiveInHierarchy));
        _tourist.Tap("action");
        _tourist.WaitForPopup<ConfirmationPopupHandler>().OnConfirm();
        // Without this wait the move could be played before the save was refused at all.
        _tourist.Until(() => refusals < 1);

        AssertServerAgrees();
    }

    [Fact]
    public void A_great_dragon_has_the_wounds_that_it_was_given_elsewhere()
    {
        _tourist.Arrive();
        BattleWalks.OpenTeamScreen(_tourist, 3, 3, 6);
        WakeUpAfter(static player => player.State.Exploration.AlphaDamageDealt = 500);
        _tourist.Tap("action");
        // The popup with the rules comes before the first move and has to be left first.
        _tourist.WaitForPopup<AlphaRulePopupHandler>();
        _tourist.Back();

        AssertServerAgrees();
    }

    private void OpenDuel()
    {
        _tourist.Arrive();
        _tourist.OpenArena();
        _tourist.Tap("find");
        ArenaWalks.WaitForOpponent(_tourist);
    }

    /// <summary>It refuses each move of a battle that it sees otherwise.</summary>
    private void AssertServerAgrees()
    {
        new Fight(_tourist).Play(moves: 1);
        _tourist.Settle();
        Assert.Equal(0, ApplicationFacade.GetManager<AuthorityManager>().RollBacks);
    }

    /// <summary>
    /// The order matters: the listener is connected before the connection is cut, so that it can't
    /// miss the login, and the player changes before the game has logged in again.
    /// </summary>
    private void WakeUpAfter(Action<KeptPlayer> meanwhile)
    {
        var logins = 0;
        ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess.Connect(() => logins++);
        ApplicationFacade.GetService<IGameServer>()!.Disconnect(new DisconnectionException());
        _tourist.World.ChangePlayer(1, meanwhile);
        _tourist.Until(() => logins == 1);
        _tourist.Settle();
    }
}
