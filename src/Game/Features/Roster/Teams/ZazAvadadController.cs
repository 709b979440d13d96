using Kelvar.Core;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Sends the player's teams to the server when they differ from those it has.</summary>
public sealed class ZazAvadadController : IController
{
    private readonly BusConnections _connections = new();

    public ZazAvadadController() => _connections.Connect(ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams, SaveTeams);

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>Members are compared in the order in which they are listed.</summary>
    public static bool AreServerAndClientTeamsEqual(IReadOnlyList<PlayerTeamData> client, IReadOnlyList<PlayerTeamData> server) =>
        client.Count == server.Count && client.Zip(server).All(static teams => Places(teams.First).SequenceEqual(Places(teams.Second)));

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    private static IEnumerable<(string, int)> Places(PlayerTeamData team) => team.Dragons.Select(static member => (member.Uid, member.Position));

    private static void SaveTeams()
    {
        if (AreServerAndClientTeamsEqual(Player.GetTeams(), Player.ServerTeams))
        {
            return;
        }

        List<PlayerTeamData> teams = [.. Player.GetTeams()];
        Player.SetServerTeams(teams);
        ApplicationFacade.GetManager<IBackend>().SaveTeam(new SaveDragonTeamsRequest { Teams = teams }).AddFailed(SaveTeamsError);
    }

    /// <summary>Nobody knows what the server has now, so the next comparison must fail.</summary>
    private static void SaveTeamsError(BackendError error)
    {
        Player.SetServerTeams([]);
        NetworkUtil.HandleErrorWithRetry(error, SaveTeams, inBootstrap: false);
    }
}
