/*
 * Carries the hatchery commands to player.Nests and returns the state after them. An egg is added,
 * may be brought forward by a video, and turns into a dragon only through SpeedUp or Collect.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

internal sealed class HatchStartHandler : PlayerCommandHandler<HatchStartRequest, HatchStartResponse>
{
    /// <summary>
    /// The switch runs before the resources are read, so they include what an added egg cost or a
    /// removed one gave back. An unknown operation throws before any nest is touched.
    /// </summary>
    protected override HatchStartResponse Handle(HatchStartRequest request, Player player) => new()
    {
        HatcherySlot = request.Operation switch
        {
            "add" => player.Nests.AddEgg(request.SlotId),
            "remove" => player.Nests.RemoveEgg(request.SlotId),
            var other => throw new CommandException($"An egg is added or removed, not \"{other}\".", ErrorType.HatcheryStartInvalidTransaction),
        },
        UpdateResources = player.Game.Resources,
    };
}

internal sealed class HatchSpeedUpHandler : PlayerCommandHandler<HatchSpeedUpRequest, HatchSpeedUpResponse>
{
    protected override HatchSpeedUpResponse Handle(HatchSpeedUpRequest request, Player player) =>
        new() { UpdateDragons = player.Nests.SpeedUp(request.SlotId), HatcheryState = player.Nests.State, UpdateResources = player.Game.Resources };
}

internal sealed class HatchSpeedUpVideoHandler : PlayerCommandHandler<HatchSpeedUpVideoRequest, HatchSpeedUpVideoResponse>
{
    protected override HatchSpeedUpVideoResponse Handle(HatchSpeedUpVideoRequest request, Player player)
    {
        // Every egg in the nest ends earlier by this time, but none hatches here, even if it is
        // now due.
        player.Nests.Shorten(request.SlotId, player.Videos.SpendTokenOnTime("HatcherySpeedup"));
        return new HatchSpeedUpVideoResponse { SlotId = request.SlotId, HatcheryState = player.Nests.State, UpdatedResources = player.Game.Resources };
    }
}

internal sealed class HatchCollectHandler : PlayerCommandHandler<HatchCollectRequest, HatchCollectResponse>
{
    /// <summary>
    /// Of three eggs with two due, two hatch and the third keeps the slot. A nest left without eggs
    /// loses its slot, so the state is read afterwards.
    /// </summary>
    protected override HatchCollectResponse Handle(HatchCollectRequest request, Player player) =>
        new() { UpdateDragons = player.Nests.Collect(request.SlotIds), HatcheryState = player.Nests.State };
}
