using Kelvar.Data;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>
/// The nests of the hatchery. Each hatches its eggs one after another, and who comes out is drawn when the egg is collected. A
/// full roster stops nothing here: the game asks before, and a dragon is never lost.
/// </summary>
public sealed class Nests(Player player)
{
    private const long Second = 1000;

    public HatcheryStateData State => player.Game.Hatchery;

    /// <summary>The egg of the lesson.</summary>
    private bool IsFirst => player.Lessons.IsIn(Lessons.Hatchery);

    private int Level => player.Village.Buildings.BuildingsLevels.GetValueOrDefault(BuildingType.Hatchery);

    public PlayerHatcherySlotData AddEgg(string slotId)
    {
        var nest = FindNest(slotId);
        var slot = State.Slots.Find(slot => slot.Id == slotId) ?? Occupy(nest);
        foreach (var cost in nest.UseCosts ?? [])
        {
            player.Wallet.Spend(cost.ResourceType, cost.Amount, ErrorType.HatcheryStartInvalidTransaction);
        }

        slot.Rewards.Add(new PlayerSlotRewardData { Reward = nest.RewardId!, EndTime = Math.Max(slot.GetEndTime(), player.Now) + (nest.UseTime * Second) });
        return slot;
    }

    /// <summary>Takes the last egg out while it still waits for its turn, and gives back what it cost.</summary>
    public PlayerHatcherySlotData RemoveEgg(string slotId)
    {
        var (nest, slot) = (FindNest(slotId), FindSlot(slotId, ErrorType.HatcheryStartInvalidTransaction));
        if (slot.Rewards is not [.., var before, _] || before.EndTime <= player.Now)
        {
            throw Refuse("The last egg of this nest has begun to hatch.");
        }

        slot.Rewards.RemoveAt(slot.Rewards.Count - 1);
        nest.UseCosts?.ForEach(cost => player.Wallet[cost.ResourceType] += cost.Amount);
        return slot;
    }

    /// <summary>Hatches all eggs of a nest at once, for runes.</summary>
    public List<PlayerDragonData> SpeedUp(string slotId)
    {
        var slot = FindSlot(slotId, ErrorType.HatcherySpeedUpInvalidInput);
        player.PayForHaste(IsFirst ? player.Now : slot.GetEndTime(), ErrorType.HatcherySpeedUpInvalidResource);
        return Hatch(slot, slot.Rewards.Count);
    }

    public void Shorten(string slotId, long milliseconds)
    {
        var slot = FindSlot(slotId, ErrorType.HatcherySpeedUpInvalidInput);
        slot.StartTime -= milliseconds;
        slot.Rewards.ForEach(egg => egg.EndTime -= milliseconds);
    }

    /// <summary>Takes what has hatched; nothing from a nest that was emptied before.</summary>
    public List<PlayerDragonData> Collect(List<string> slotIds) =>
        [.. State.Slots.FindAll(slot => slotIds.Contains(slot.Id)).SelectMany(slot => Hatch(slot, slot.Rewards.Count(egg => egg.EndTime <= player.LatestNow)))];

    private static CommandException Refuse(string why) => new(why, ErrorType.HatcheryStartInvalidTransaction);

    private PlayerHatcherySlotData Occupy(SlotData nest)
    {
        var slots = player.Content.Slots;
        if (Level < slots.HatcherySlotUnlockLevel.GetValueOrDefault(slots.GetEntityByData(nest)!.Name!, int.MaxValue))
        {
            throw Refuse("This nest is not unlocked yet.");
        }

        if (player.Village.IsUpgrading(BuildingType.Hatchery))
        {
            throw Refuse("The hatchery is being upgraded.");
        }

        if (State.Slots.Count >= player.Content.Buildings.Get<HatcheryBuildingData>(BuildingType.Hatchery, Level)?.Hatchery?.HatchingCapacity)
        {
            throw Refuse("The hatchery can't keep another nest warm.");
        }

        State.Slots.Add(new PlayerHatcherySlotData { Id = nest.Guid!, StartTime = player.Now });
        return State.Slots[^1];
    }

    private List<PlayerDragonData> Hatch(PlayerHatcherySlotData slot, int count)
    {
        var eggs = slot.Rewards[..count];
        slot.Rewards.RemoveRange(0, count);
        if (slot.Rewards.Count == 0)
        {
            State.Slots.Remove(slot);
        }
        else if (count > 0)
        {
            slot.StartTime = Math.Max(eggs[^1].EndTime, slot.Rewards[0].EndTime - (FindNest(slot.Id).UseTime * Second));
        }

        var hatched = eggs.SelectMany(egg => player.Rewards.Give(Draw(egg.Reward)).PlayerDragonsGiven).Select(DragonCare.MakeBaby).ToList();
        player.Missions.Count(MissionType.DragonHatch, hatched.Count);
        foreach (var kind in hatched.Select(player.KindOf))
        {
            player.Missions.Count(MissionType.DragonBabyHatchColor, isMeant: variables => DragonUtils.GetDragonClassForColorString(variables[0]) == kind.ClassType);
        }

        if (hatched.Count > 0)
        {
            player.Lessons.Secure(Lessons.Hatchery);
        }

        return hatched;
    }

    /// <summary>
    /// Doubles are welcome as teachers, but after one comes somebody new who is as rare, and in the lesson anybody new. Not among legends:
    /// each of them needs another of its kind for its last training.
    /// </summary>
    private string Draw(string egg)
    {
        var rewards = player.Content.Rewards;
        if (RewardsDatabase.GetWeightedReward(rewards.GetEntity(egg))?.RewardGuids is not { Count: > 0 })
        {
            return egg;
        }

        var (hadDouble, known) = (player.State.HasHadDouble, player.Game.OwnedDragons);
        player.State.HasHadDouble = false;
        return player.Random.WeightedRandom(
            IsFirst ? rewards.GetWeightsWithout([.. known, player.Map.NextDragon ?? ""], rewards.GetEntity(egg))
            : rewards.GetWeightsSwapping(
                hadDouble ? known.FindAll(kind => player.Content.Dragons.GetDragonById(kind)?.Rarity != DragonRarity.Legendary) : [], player.Map.NextDragon, rewards.GetEntity(egg)));
    }

    private SlotData FindNest(string slotId) =>
        player.Content.Slots.GetTable<SlotData>().Find(nest => nest.Guid == slotId && nest.SlotType == SlotType.Hatchery)
        ?? throw Refuse($"There is no nest {slotId}.");

    private PlayerHatcherySlotData FindSlot(string slotId, ErrorType error) =>
        State.Slots.Find(slot => slot.Id == slotId) ?? throw new CommandException($"The nest {slotId} is empty.", error);
}
