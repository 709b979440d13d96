/*
 * Lets the local server refuse commands the first time they are asked and checks that the game
 * asks again. World.Doorkeeper sees each command and refuses it by throwing a CommandException.
 * One test does this during a whole start and then compares the client's data with the server's,
 * the other does it for requests that are refreshed by time.
 */
using System.Collections.Concurrent;
using Kelvar.Game.Tests.Monkeys;
using Kelvar.LocalServices.GameServer;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Login;

public sealed class RefusedQuestionsTests : IDisposable
{
    private readonly Tourist _tourist = new("veteran");

    public void Dispose() => _tourist.Dispose();

    [Fact]
    public void A_start_in_which_the_server_refuses_everything_once_ends_in_the_village_as_it_is()
    {
        HashSet<string> asked = [];
        _tourist.World.Doorkeeper = command =>
        {
            // Add returns true only for a command that isn't in the set yet, so each one starting
            // with "n." is refused once and let through from the second time on.
            if (command.StartsWith("n.", StringComparison.Ordinal) && asked.Add(command))
            {
                throw new CommandException("The server is in a bad mood.", CommandException.ServerError);
            }
        };

        _tourist.Game.Start();
        // The condition also acts: at each poll it taps the button of an error popup within reach,
        // because some refusals may end in a question to the player.
        _tourist.Until(() =>
        {
            if (_tourist.FindAll("ErrorPopupHandler/button").Find(_tourist.IsWithinReach) is { } button)
            {
                _tourist.TapAt(Inspection.MiddleOf(button.Transform));
            }

            return Startup.AppIsBound && !SplashScreenView.IsShown && Tourist.Screen.CurrentView is HomeView;
        });

        Assert.Contains("n.missions.get", asked);
        var asking = ApplicationFacade.GetManager<IBackend>().GetPlayerGame(new GetPlayerGameRequest());
        // Starts with an entry that only an answer replaces, so a request that is done but failed
        // can't pass for one without differences.
        List<string> differences = ["The server does not answer."];
        asking.AddFulfilled(answer => differences = [.. Audit.FindDifferences(answer.Data, _tourist.World)]);
        _tourist.Until(() => asking.IsDone);
        Assert.Empty(differences);
    }

    [Fact]
    public void What_is_refreshed_by_time_is_asked_for_again_soon_after_a_refusal()
    {
        _tourist.Arrive();
        var sync = ApplicationFacade.GetModel<GameSyncModel>();
        ConcurrentDictionary<string, int> asked = new(
            from command in new[] { "n.arena.get", "n.arena.leaderboard_get_season", "n.guild.get_shared_storage", "n.msgcenter.get", "n.tieredquests.get" }
            select KeyValuePair.Create(command, 0));
        // Set after the arrival, so the requests made on the way there don't count. Each listed
        // command goes from 0 to 1 and is refused, and its next call makes it 2 and passes.
        _tourist.World.Doorkeeper = command =>
        {
            if (asked.ContainsKey(command) && asked.AddOrUpdate(command, 0, static (_, times) => times + 1) == 1)
            {
                throw new CommandException("The server is in a bad mood.", CommandException.ServerError);
            }
        };

        // The schedule leaves this one out while the list is fresh.
        ApplicationFacade.GetEventBus<ArenaEventBus>().UpdateLeaderboard.Invoke();
        Array.ForEach(Enum.GetValues<GameSyncType>(), sync.ForceSync);
        // A count above one means that the command was asked for again after its refusal.
        _tourist.Until(() => asked.Values.All(static times => times > 1));
    }
}
