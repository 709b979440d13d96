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
            if (command.StartsWith("n.", StringComparison.Ordinal) && asked.Add(command))
            {
                throw new CommandException("The server is in a bad mood.", CommandException.ServerError);
            }
        };

        _tourist.Game.Start();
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
        List<string> differences = ["The server does not answer."];
        asking.AddFulfilled(answer => differences = [.. Audit.FindDifferences(answer.Data, _tourist.World)]);
        _tourist.Until(() => asking.IsDone);
        Assert.Empty(differences);
    }

    [Fact]
    public void A_refresh_that_was_refused_can_be_asked_for_again_at_once()
    {
        _tourist.Arrive();
        var (sync, asked) = (ApplicationFacade.GetModel<GameSyncModel>(), 0);
        _tourist.World.Doorkeeper = command =>
        {
            if (command == "n.arena.get" && asked++ == 0)
            {
                throw new CommandException("The server is in a bad mood.", CommandException.ServerError);
            }
        };

        sync.ForceSync(GameSyncType.Arena);
        _tourist.Until(() => _tourist.FindAll<ErrorPopupHandler>().Exists(static popup => popup.IsOpen));
        sync.ForceSync(GameSyncType.Arena);
        _tourist.Until(() => asked == 2);
    }
}
