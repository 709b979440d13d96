using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Members that sit on their nest while another, or nobody, is in their place. The saved teams keep them, so that they come back by themselves.</summary>
internal sealed class AbsentMembers
{
    private const string LentKey = "Lent places";

    private readonly Dictionary<(int Team, int Place), (string Member, string StandIn)> _places = [];

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public void Clear() => _places.Clear();

    /// <summary>For as long as the saved teams have the others in their places: should the game be cut off meanwhile, its next start gives them back.</summary>
    public void Note() => Note([.. _places.Select(static lent => new Lent(lent.Key.Team, lent.Key.Place, lent.Value.Member, lent.Value.StandIn))]);

    public static void Forget()
    {
        if (GetNoted().Count > 0)
        {
            Note([]);
        }
    }

    /// <summary>A new login in the middle of a start leaves the team as it is needed.</summary>
    public static void BringBack()
    {
        if (GetNoted() is not { Count: > 0 } noted || ComingBattle.IsBeingPrepared)
        {
            return;
        }

        var absent = new AbsentMembers();
        noted.ForEach(lent => absent._places[(lent.Team, lent.Place)] = (lent.Member, lent.StandIn));
        foreach (var (index, team) in Player.GetTeams().ToList().Index())
        {
            var uids = Enumerable.Range(0, PlayerModel.NumberDragonsInTeam).Select(place => team.Dragons.Find(member => member.Position == place)?.Uid ?? "");
            Write(index, absent.TakeBack(index, [.. uids]));
        }

        ApplicationFacade.GetEventBus<ZazAvadadEventBus>().SaveTeams.Invoke();
        Forget();
    }

    /// <param name="uids">One for each place.</param>
    public static void Write(int team, IEnumerable<string> uids)
    {
        var members = uids.Select(static (uid, place) => new PlayerTeamData.Member { Uid = uid, Position = place });
        Player.SetTeam(new PlayerTeamData { Dragons = [.. members.Where(static member => Player.Dragons.ContainsKey(member.Uid))] }, team);
    }

    /// <param name="standIn">None for a place that stays empty.</param>
    public void Add(int team, int place, PlayerDragonData member, PlayerDragonData? standIn) => _places[(team, place)] = (member.Uid, standIn?.Uid ?? "");

    /// <summary>The team as it is once they are back, unless the player has given their places, or those of others of their kind, to somebody else.</summary>
    /// <param name="uids">One for each place.</param>
    public List<string> TakeBack(int team, List<string> uids)
    {
        List<string> complete = [.. uids.Select((uid, place) => _places.TryGetValue((team, place), out var absent) && absent.StandIn == uid ? absent.Member : uid)];
        var dragons = Player.Dragons.PlayerDragons;
        var kinds = complete.Select(uid => dragons.GetValueOrDefault(uid)?.Id).OfType<string>().ToList();
        return kinds.Distinct().Count() == kinds.Count ? complete : uids;
    }

    private static List<Lent> GetNoted() => SocialManager.Services.GetPreference<List<Lent>>(LentKey) ?? [];

    private static void Note(List<Lent> places)
    {
        SocialManager.Services.SetPreference(LentKey, places);
        SocialManager.Services.SavePreferences();
    }

    private sealed record Lent(int Team, int Place, string Member, string StandIn);
}
