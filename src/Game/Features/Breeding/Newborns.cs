using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>How dragons that come out of an egg join the player.</summary>
internal static class Newborns
{
    /// <summary>Takes them into the roster and shows them one by one.</summary>
    /// <param name="taken">Runs when the player's state is up to date, before the show.</param>
    /// <param name="nests">The kind of nest that each kind of dragon has lain in. None for what hatches elsewhere.</param>
    public static void Welcome(List<PlayerDragonData> dragons, Action taken, IReadOnlyDictionary<string, HatchSlotType>? nests = null)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var newKinds = player.UpdateDragons(dragons, updateCache: true);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        taken();
        if (dragons.Count > 0)
        {
            var payload = new RewardSequencePayload(new RewardPayload(null, dragons, null, null), newKinds, player.CaptureTrust()) { HatchesDragons = true, Nests = nests };
            ApplicationFacade.GetEventBus<RewardSequenceEventBus>().Play.Invoke(payload, RewardSequenceStep.PlayAllSteps);
        }
    }
}
