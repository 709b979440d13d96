using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Members that sit on their nest while another, or nobody, is in their place. The saved teams keep them, so that they come back by themselves.</summary>
internal sealed class AbsentMembers
{
    private readonly Dictionary<(int Team, int Place), (string Member, string StandIn)> _places = [];

    public void Clear() => _places.Clear();

    /// <param name="standIn">None for a place that stays empty.</param>
    public void Add(int team, int place, PlayerDragonData member, PlayerDragonData? standIn) => _places[(team, place)] = (member.Uid, standIn?.Uid ?? "");

    /// <summary>The team as it is once they are back, unless the player has given their places, or those of others of their kind, to somebody else.</summary>
    /// <param name="uids">One for each place.</param>
    public List<string> TakeBack(int team, List<string> uids)
    {
        List<string> complete = [.. uids.Select((uid, place) => _places.TryGetValue((team, place), out var absent) && absent.StandIn == uid ? absent.Member : uid)];
        var dragons = ApplicationFacade.GetModel<PlayerModel>().Dragons.PlayerDragons;
        var kinds = complete.Select(uid => dragons.GetValueOrDefault(uid)?.Id).OfType<string>().ToList();
        return kinds.Distinct().Count() == kinds.Count ? complete : uids;
    }
}
