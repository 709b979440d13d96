using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Knows which kinds of dragons the player has met. Their cards may have been cut short, by another screen or by the end of the game.</summary>
internal static class Introductions
{
    private const string MetKinds = "MetDragons";

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>None before the first quiet moment in the village: the player knows all that he has by then.</summary>
    private static HashSet<string>? Met => SocialManager.Services.GetPreference<List<string>>(MetKinds)?.ToHashSet();

    /// <summary>One dragon of each kind that has yet to be introduced.</summary>
    public static List<PlayerDragonData> FindMissed()
    {
        if (Met == null)
        {
            Save(Player.Dragons.OwnedDragons);
        }

        // Who fights for the player needs no introduction.
        Remember(Player.GetTeams().SelectMany(static team => team.Dragons).Select(static member => Player.GetDragonId(member.Uid)));
        var met = Met!;
        return [.. Player.Dragons.TrainableDragons.Where(dragon => !met.Contains(dragon.Id)).DistinctBy(static dragon => dragon.Id)];
    }

    public static void Play(List<PlayerDragonData> dragons, Action whenSeen)
    {
        var sequence = ApplicationFacade.GetEventBus<RewardSequenceEventBus>();
        sequence.SequenceDone.ConnectOnce(whenSeen);
        sequence.Play.Invoke(
            new(new RewardPayload(null, dragons, null, null), dragons.Select(static dragon => dragon.Id), Player.CaptureTrust()), RewardSequenceStep.PlayAllSteps);
    }

    public static void Remember(params IEnumerable<string> kinds)
    {
        if (Met is { } met && !met.IsSupersetOf(kinds))
        {
            Save(met.Union(kinds));
        }
    }

    private static void Save(IEnumerable<string> met)
    {
        SocialManager.Services.SetPreference<List<string>>(MetKinds, [.. met]);
        SocialManager.Services.SavePreferences();
    }
}
