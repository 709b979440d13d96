using Kelvar.Engine;

namespace Kelvar;

/// <content>Battle teams: as the server knows them, and as the player is editing them.</content>
public sealed partial class PlayerModel
{
    private readonly List<PlayerTeamData> _clientTeams = [];

    /// <summary>The teams exactly as the server last sent them.</summary>
    public List<PlayerTeamData> ServerTeams { get; } = [];

    public int CurrentlySelectedTeamIndex { get; set; }

    public List<PlayerTeamData> GetTeams() => _clientTeams;

    /// <summary>The team at an index; the first one for an index that doesn't exist.</summary>
    public PlayerTeamData GetTeam(int teamIndex)
    {
        if (teamIndex >= 0 && teamIndex < _clientTeams.Count)
        {
            return _clientTeams[teamIndex];
        }

        Log.Error($"Invalid team index - Index: {teamIndex} - Team Count: {_clientTeams.Count}");
        return _clientTeams.FirstOrDefault() ?? new PlayerTeamData();
    }

    public PlayerTeamData GetCurrentlySelectedTeam() => GetTeam(CurrentlySelectedTeamIndex);

    /// <summary>Replaces a team or adds the next one. Gaps can't arise.</summary>
    public void SetTeam(PlayerTeamData team, int index)
    {
        if (index < _clientTeams.Count)
        {
            _clientTeams[index] = team;
        }
        else if (index == _clientTeams.Count)
        {
            _clientTeams.Add(team);
        }
    }

    /// <summary>Replaces all teams of this device.</summary>
    public void SetTeams(IEnumerable<PlayerTeamData> teams)
    {
        ClearTeam();
        _clientTeams.AddRange(teams);
    }

    public void ClearTeam() => _clientTeams.Clear();
}
