using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Where breeding and hatching stand at the game's time, and with the dragons that the player owns.</summary>
public static class PlayerTimers
{
    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    extension(PlayerBreedSpotData spot)
    {
        /// <summary>Both parents are in it, and the player still owns them.</summary>
        public bool Occupied => AreOwned(spot.CurrentDragonAId, spot.CurrentDragonBId);

        public bool InProgress => spot.Occupied && spot.BreedStartTime != 0 && spot.ExpectedEndTime != 0;

        /// <summary>Milliseconds, negative when the end is past.</summary>
        public long TimeLeft => spot.ExpectedEndTime - Now;

        public bool IsDone => spot.ExpectedEndTime < Now;

        /// <summary>Whether the parents of the last time could breed again.</summary>
        public bool LastDragonsAvailable => AreOwned(spot.LastDragonAId, spot.LastDragonBId);
    }

    extension(PlayerDragonData dragon)
    {
        /// <summary>The breeding spot that keeps it from fighting. Once the egg is there it may, though it sits there until that is collected.</summary>
        public PlayerBreedSpotData? BusySpot => dragon is { IsGuest: false, BreedSpot: { Length: > 0 } id }
            && ApplicationFacade.GetModel<PlayerModel>().BreedSpots.GetValueOrDefault(id) is { TimeLeft: > 0 } spot
            && (dragon.Uid == spot.CurrentDragonAId || dragon.Uid == spot.CurrentDragonBId) ? spot : null;
    }

    extension(PlayerHatcherySlotData slot)
    {
        public long GetTimeLeft() => slot.GetEndTime() - Now;

        public bool IsReadyToCollect() => slot.Rewards.Exists(reward => reward.EndTime < Now);

        public bool IsHatching() => slot.Rewards.Exists(reward => reward.EndTime > Now);
    }

    extension(HatcheryStateData hatchery)
    {
        public bool IsHatchCollectReady() => hatchery.Slots.Exists(static slot => slot.IsReadyToCollect());

        public List<string> GetSlotReadyToCollectId() => [.. hatchery.Slots.Where(static slot => slot.IsReadyToCollect()).Select(static slot => slot.Id)];

        /// <summary>The ids of the nests with an egg that still takes time.</summary>
        public List<string> GetSlotPending() => [.. hatchery.Slots.Where(static slot => slot.IsHatching()).Select(static slot => slot.Id)];
    }

    private static bool AreOwned(string? dragonA, string? dragonB)
    {
        var dragons = ApplicationFacade.GetModel<PlayerModel>().Dragons;
        return !string.IsNullOrEmpty(dragonA) && !string.IsNullOrEmpty(dragonB) && dragons.ContainsKey(dragonA) && dragons.ContainsKey(dragonB);
    }
}
