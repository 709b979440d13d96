/*
 * Plays quest lines while the server's answers come late, are refused, or change the player's
 * state behind the game's back. A Tourist drives the screens, and its World.Doorkeeper is called
 * for server commands: there a test can hold a command back on a TaskCompletionSource or throw.
 * The usual path is to arrive, prepare the kept player during a restart, open the quests, act
 * while the answer is pending, then release it and check the view and the quest model. Two helpers
 * at the end set up the longer situations, a reset left unanswered and a line about to end.
 */
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Roster;
using Kelvar.Game.Tests.Shop;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.GameServer;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Quests;

public sealed class LateQuestAnswerTests : IDisposable
{
    private const string Lantern = "lantern_night";

    private readonly Tourist _tourist = new("veteran");
    /// <summary>
    /// Set only by ArriveBeforeCoinsBeginAnew, and null in the other tests. It is disposed after
    /// the tourist, whose game is connected through it.
    /// </summary>
    private Cable? _cable;

    private static TieredQuestsEventBus Events => ApplicationFacade.GetEventBus<TieredQuestsEventBus>();

    private static TieredQuestsModel Quests => ApplicationFacade.GetModel<TieredQuestsModel>();

    public void Dispose()
    {
        _tourist.Dispose();
        _cable?.Dispose();
    }

    [Fact]
    public void A_line_that_begins_anew_late_takes_no_battle_of_another_line_away()
    {
        var answers = AskLanternToBeginAnew();
        var coins = Quests.GetTieredQuestStateById("quest_coins")!;
        // The event is raised directly, so the game leaves for a battle of the other line while
        // the reset of the lantern line is still unanswered.
        Events.GoToQuestBattle.Invoke(coins, coins.TierStates[0].TierId, 1);
        _tourist.Until(() => Tourist.Screen.CurrentView is BattleInfoView);
        _tourist.Stage.Run(seconds: 1);
        _tourist.Tap("action");
        // Released only after the battle has been begun, so that the reset arrives in the middle
        // of it.
        answers.SetResult();

        new Fight(_tourist).Play(isCareful: true);
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        // The count was 1 before the reset, so 0 shows that the late answer did take effect
        // although the battle went on to its end.
        Assert.Equal(0, Quests.GetTieredQuestStateById(Lantern)!.TierStates[0].CompletionCount);
    }

    /// <summary>The server has its first battle in mind by then, and would refuse every move in the second.</summary>
    [Fact]
    public void A_line_that_begins_anew_late_lets_nobody_into_its_old_battles()
    {
        var answers = AskLanternToBeginAnew();
        var line = Quests.GetTieredQuestStateById(Lantern)!;
        // The game still knows the old state, with one battle won, so the second would be next.
        // The request must leave the player in the quest view while the reset is pending.
        Events.GoToQuestBattle.Invoke(line, line.TierStates[0].TierId, 2);
        _tourist.Stage.Run(seconds: 1);
        Assert.IsType<TieredQuestView>(Tourist.Screen.CurrentView);
        answers.SetResult();
        _tourist.Settle();

        _tourist.Choose(Lantern, 0);
        // After the reset the same tier starts from its first battle again, not from its second.
        Assert.Equal(1, Quests.CurrentQuestSetup!.CompletionId);
    }

    [Fact]
    public void A_membership_that_ends_while_the_team_is_chosen_takes_its_battle_along()
    {
        _tourist.Arrive();
        _tourist.Restart(meanwhile: static player =>
        {
            player.Membership.Join();
            player.Quests.Renew();
            // Two battles won make the third one next, which is the battle that goes with the
            // membership.
            player.Quests.Find("quest_coins")!.TierStates[0].CompletionCount = 2;
        });
        _tourist.OpenQuests();
        _tourist.Choose("quest_coins", 0);
        // An expiry equal to the present moment ends the membership while the team is being
        // chosen. The game has to return to the quests without a tap.
        _tourist.Change(static player => player.Membership.State.ExpirationTimestamp = player.Now);
        _tourist.WaitFor<TieredQuestView>();
    }

    [Fact]
    public void A_line_that_begins_anew_after_a_trip_for_runes_is_seen_to()
    {
        _tourist.Arrive();
        _tourist.Restart(meanwhile: static player =>
        {
            player.Quests.Start(Lantern);
            player.Quests.Find(Lantern)!.TierStates[0].CompletionCount = 1;
            // With 120 runes, confirming the reset leads to the upsell popup first. Once runes are
            // bought, the rune confirmation has to follow without another tap on reset.
            player.Wallet[ResourceType.Rune] = 120;
        });
        _tourist.OpenQuests();
        _tourist.Tap("lines/reset");
        _tourist.WaitForPopup<ConfirmationPopupHandler>();
        _tourist.Tap("button");
        _tourist.WaitForPopup<UpsellPopupHandler>();
        _tourist.Tap("buy");
        _tourist.SeeRewards();
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();

        // The reset button disappears only when the line has really begun anew, so its absence
        // marks the end of the whole chain.
        _tourist.Until(() => _tourist.FindAll("lines/reset").Count == 0);
    }

    [Fact]
    public void A_refresh_that_is_late_keeps_no_line_from_being_started()
    {
        _tourist.Arrive();
        _tourist.OpenQuests();
        var (answers, isAsked) = (new TaskCompletionSource(), false);
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.tieredquests.get")
            {
                isAsked = true;
                // This blocks the server's side, not the test, which goes on driving the game. The
                // limit of one minute lets the command continue if a failing test never releases
                // it.
                answers.Task.Wait(TimeSpan.FromMinutes(1));
            }
        };
        ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.TieredQuests);
        // The start may be tapped only once the refresh is known to be held back; otherwise the
        // two might not overlap.
        _tourist.Until(() => isAsked);
        _tourist.Tap("lines/start");
        answers.SetResult();

        // The pattern also fails on null, so a line that is missing for a moment just prolongs the
        // wait.
        _tourist.Until(static () => Quests.GetTieredQuestStateById(Lantern) is { Started: true });
    }

    [Fact]
    public void Who_has_gone_on_before_a_line_has_started_hears_its_story_when_he_comes_back()
    {
        _tourist.Arrive();
        _tourist.OpenQuests();
        var answers = new TaskCompletionSource();
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.tieredquests.start")
            {
                answers.Task.Wait(TimeSpan.FromMinutes(1));
            }
        };
        _tourist.Tap("lines/start");
        var coins = Quests.GetTieredQuestStateById("quest_coins")!;
        Events.GoToQuestBattle.Invoke(coins, coins.TierStates[0].TierId, 1);
        _tourist.Until(static () => Tourist.Screen.CurrentView is BattleInfoView);
        answers.SetResult();
        _tourist.Until(static () => Quests.GetTieredQuestStateById(Lantern) is { Started: true });
        // Settling gives the late start a chance to pull the player out of the battle view before
        // the assertion says that it didn't. The story is due only on the way back.
        _tourist.Settle();
        Assert.IsType<BattleInfoView>(Tourist.Screen.CurrentView);

        _tourist.Back();
        _tourist.WaitFor<DialogueView>();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_is_led_home_by_a_new_level_or_closes_the_game_hears_the_end_of_the_story_when_he_comes_back(bool closesGame)
    {
        _tourist.Arrive();
        _tourist.Restart(meanwhile: static player =>
        {
            // One point short of the sum of the curve's first six entries, so that the experience
            // from a single victory brings the new level.
            player.Wallet[ResourceType.Xp] = player.Content.Curves.PlayerXpForLevelUpCurve!.Curve!.Take(6).Sum() - 1;
            player.Quests.Start(Lantern);
            var content = player.Content.TieredQuests;
            var tiers = player.Quests.Find(Lantern)!.TierStates = QuestRules.CreateLine(content, content.GetTieredQuestById(Lantern)!, withVip: true, new(1)).TierStates;
            // The slice is a new list of the same tier objects, so the counts reach the kept line.
            // All tiers but the last are complete, and the last has one victory.
            tiers[..^1].ForEach(static tier => tier.CompletionCount = tier.CompletionStates.Count);
            tiers[^1].CompletionCount = 1;

            // Against the weakest enemies even moves without any cast will do.
            player.Game.Dragons.ForEach(static dragon => dragon.Level += 20);
        });
        _tourist.OpenQuests();
        _tourist.Drag(new(300, 250), new(-300, 250));
        _tourist.Settle();
        _tourist.Choose(Lantern, 5);
        BattleWalks.Begin(_tourist).Play(isCareful: true);
        BattleWalks.WaitForResult<BattleVictoryScreen>(_tourist);
        // Closing the game at the victory screen skips collecting, rewards and the level-up popup.
        // Both ways must lead to the home view, with the end of the story still to be heard.
        if (closesGame)
        {
            _tourist.Restart();
        }
        else
        {
            _tourist.Tap("collect");
            _tourist.SeeRewards();
            _tourist.WaitForPopup<PlayerLevelUpPopupHandler>();
            _tourist.ClosePopups();
        }

        _tourist.WaitFor<HomeView>();

        _tourist.Tap("HomeView/quests");
        _tourist.WaitFor<DialogueView>();
    }

    [Fact]
    public void A_line_begins_anew_also_when_the_server_refuses_to_tell_at_that_moment()
    {
        // The helper runs first, so requests made on arrival are not refused. The first two after
        // that fail and the third gets through, which is why exactly 2 refusals are expected
        // below.
        var (end, refused) = (ArriveBeforeCoinsBeginAnew(), 0);
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.tieredquests.get" && refused < 2)
            {
                refused++;
                throw new CommandException("The server is in a bad mood.", 301);
            }
        };

        _tourist.Until(() => Quests.GetTieredQuestStateById("quest_coins")?.EndTimestamp > end);
        Assert.Equal(2, refused);
        // Two refusals may leave only one error popup open; the condition leaves out popups that
        // exist but are closed.
        Assert.Single(_tourist.FindAll<ErrorPopupHandler>(), static popup => popup.IsOpen);
    }

    /// <summary>The server would refuse it, or have other enemies in mind.</summary>
    [Fact]
    public void A_line_that_has_ended_lets_nobody_into_its_battles_while_the_new_one_is_late()
    {
        var (end, answers) = (ArriveBeforeCoinsBeginAnew(), new TaskCompletionSource());
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.tieredquests.get")
            {
                answers.Task.Wait(TimeSpan.FromMinutes(1));
            }
        };
        _tourist.OpenQuests();
        _tourist.Choose("quest_coins", 0);
        // The line hasn't ended yet, so its battle still opens. When the half minute is over, the
        // game has to leave that view by itself.
        Assert.IsType<BattleInfoView>(Tourist.Screen.CurrentView);

        _tourist.Until(static () => Tourist.Screen.CurrentView is TieredQuestView);
        // The unchanged end shows that the new line is still held back, so the time alone closed
        // the battle.
        Assert.Equal(end, Quests.GetTieredQuestStateById("quest_coins")!.EndTimestamp);
        answers.SetResult();
    }

    [Fact]
    public void A_line_that_is_played_on_another_device_goes_on_from_there()
    {
        _tourist.Arrive();
        _tourist.OpenQuests();

        // Changed after the quests were opened, so the game has to learn of it while running. One
        // victory on the server makes battle 2 the next.
        _tourist.Change(static player => player.Quests.Find("quest_coins")!.TierStates[0].CompletionCount = 1);
        _tourist.Choose("quest_coins", 0);
        _tourist.Pass(1);

        Assert.IsType<BattleInfoView>(Tourist.Screen.CurrentView);
        Assert.Equal(2, Quests.CurrentQuestSetup!.CompletionId);
    }

    /// <returns>When that will be, in half a minute.</returns>
    private long ArriveBeforeCoinsBeginAnew()
    {
        _tourist.Arrive();
        var end = Quests.GetTieredQuestStateById("quest_coins")!.EndTimestamp;
        // The absence is the time left less 30 seconds: with two hours to go, it is 1:59:30. The
        // game doesn't arrive yet, because the port of the cable must be set before it connects.
        _tourist.Restart(absence: DateTimeOffset.FromUnixTimeMilliseconds(end).AddSeconds(-30) - _tourist.Stage.Clock.GetUtcNow(), arrives: false);
        _cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", _cable.Port);
        _tourist.Arrive();
        // Makes sure that arriving didn't use up the half minute, as the callers rely on still
        // having the old line.
        Assert.Equal(end, Quests.GetTieredQuestStateById("quest_coins")!.EndTimestamp);
        return end;
    }

    /// <summary>After a victory there. The server answers once the task is done.</summary>
    private TaskCompletionSource AskLanternToBeginAnew()
    {
        _tourist.Arrive();
        _tourist.Restart(meanwhile: static player =>
        {
            player.Quests.Start(Lantern);
            player.Quests.Find(Lantern)!.TierStates[0].CompletionCount = 1;
        });
        _tourist.OpenQuests();
        var answers = new TaskCompletionSource();
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.tieredquests.reset")
            {
                answers.Task.Wait(TimeSpan.FromMinutes(1));
            }
        };
        _tourist.Tap("lines/reset");
        _tourist.WaitForPopup<ConfirmationPopupHandler>().OnConfirm();
        _tourist.WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
        // Gives the command time to reach the server. The caller gets the game with the reset
        // pending and has to complete the task itself.
        _tourist.Stage.Run(seconds: 1);
        return answers;
    }
}
