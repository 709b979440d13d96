using Kelvar.Core;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Sends the player's teams to the server when they differ from those it has.</summary>
public sealed class ZazAvadadController : IController
{
    /// <summary>Refused so often, they will never be taken, and the next refresh brings the server's.</summary>
    private const int MostTries = 8;

    private const float FirstPause = 3;

    private readonly BusConnections _connections = new();
    private float _untilNextTry;
    private int _refusals;

    public ZazAvadadController()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams, SaveTeams);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, AbsentMembers.BringBack);
    }

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>Members are compared in the order in which they are listed.</summary>
    public static bool AreServerAndClientTeamsEqual(IReadOnlyList<PlayerTeamData> client, IReadOnlyList<PlayerTeamData> server) =>
        client.Count == server.Count && client.Zip(server).All(static teams => Places(teams.First).SequenceEqual(Places(teams.Second)));

    /// <summary>Sends refused teams again, ever more rarely.</summary>
    public void Update()
    {
        if (_untilNextTry > 0 && (_untilNextTry -= FrameTime.UnscaledDeltaTime) <= 0)
        {
            SaveTeams();
        }
    }

    public void Dispose() => _connections.Dispose();

    private static IEnumerable<(string, int)> Places(PlayerTeamData team) => team.Dragons.Select(static member => (member.Uid, member.Position));

    private void SaveTeams()
    {
        foreach (var team in Player.GetTeams())
        {
            team.Dragons.RemoveAll(static member => !Player.Dragons.ContainsKey(member.Uid));
        }

        if (AreServerAndClientTeamsEqual(Player.GetTeams(), Player.ServerTeams))
        {
            return;
        }

        _untilNextTry = 0;
        List<PlayerTeamData> teams = [.. Player.GetTeams().Select(static team => team.GetCopy())];
        Player.HasUnsavedTeams = true;
        Player.SetServerTeams(teams);
        ApplicationFacade.GetManager<IBackend>().SaveTeam(new SaveDragonTeamsRequest { Teams = teams }).AddFulfilled(_ => OnSaved(teams)).AddFailed(SaveTeamsError);
    }

    private void OnSaved(List<PlayerTeamData> teams)
    {
        _refusals = 0;
        Player.HasUnsavedTeams = !AreServerAndClientTeamsEqual(Player.GetTeams(), teams);
    }

    /// <summary>Nobody knows what the server has now, so the next comparison must fail. A refusal is told once.</summary>
    private void SaveTeamsError(BackendError error)
    {
        Player.SetServerTeams([]);
        if (!ErrorModel.IsServerError(error.ErrorType))
        {
            NetworkUtil.HandleErrorWithRetry(error, SaveTeams, inBootstrap: false);
            return;
        }

        if (_refusals == 0)
        {
            NetworkUtil.ShowError(error, null);
        }

        Player.HasUnsavedTeams = ++_refusals < MostTries;
        _untilNextTry = Player.HasUnsavedTeams ? FirstPause * MathF.Pow(2, _refusals - 1) : 0;
    }
}
