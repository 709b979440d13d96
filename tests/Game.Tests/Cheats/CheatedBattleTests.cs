/*
 * Plays a battle through the real screens while the server is told to win wave after wave, and
 * checks the end that is reported. The tourist walks to a node, enters the battle and keeps
 * autoplay running, since only a move brings the server's state to the screen.
 */
using Kelvar.Battle;
using Kelvar.Game.Tests.Analytics;
using Kelvar.Game.Tests.Exploration;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Cheats;

public sealed class CheatedBattleTests
{
    [Fact]
    public void The_real_screen_follows_the_server_to_a_victory_which_is_reported()
    {
        using var tourist = new Tourist("veteran");
        tourist.Arrive();
        MapWalks.Visit(tourist, region: 6, chapter: 1, node: 3);
        tourist.World.AllowsCheats = true;
        tourist.Tap("node3");
        tourist.Settle();
        // Tapping the node may not have started the battle yet; the event is then raised directly.
        if (!ApplicationFacade.HasManager<BattleManager>())
        {
            ApplicationFacade.GetEventBus<BattleEventBus>().GoToBattle.Invoke();
        }

        tourist.WaitFor<BattleView>();
        var battle = ApplicationFacade.GetManager<BattleManager>();
        for (var tries = 0; !battle.InstanceData.IsOver; tries++)
        {
            Assert.True(tries < 60, "The battle doesn't end.");

            // Each time the battle takes the server's state, it says so and stops playing by itself.
            tourist.ClosePopups();
            if (!battle.AutoPlayEnabled && tourist.FindAll("autoplay").Find(tourist.IsWithinReach) is { } autoplay)
            {
                tourist.TapAt(Inspection.MiddleOf(autoplay.Transform));
            }

            // The answer isn't awaited. The time passed next lets it arrive and lets autoplay make
            // a move.
            ApplicationFacade.GetManager<ICheatBackend>().WinWave();
            tourist.Pass(2);
        }

        tourist.Until(() => Reports.Events("battleEnd").Count > 0);
        var report = Reports.Events("battleEnd").Single();
        // The id R6C1N3 is the place visited above: region 6, chapter 1, node 3.
        Assert.Equal(("Win", "R6C1N3", true, 5), ($"{report["battle_outcome"]}", $"{report["battle_id"]}", (bool)report["autoplay_on"]!, report["player_dragon_id_ls"]!.AsArray().Count));
        Assert.NotEmpty(tourist.World.Accounts.Find(1)!.Player!.Battle!.Cheats);
        Assert.Contains(Reports.Events("Hud"), hud => $"{hud["EntryPointMinor"]}" == "PlayHUD");
    }
}
