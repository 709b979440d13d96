using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the player has drawn, as the server has told it last.</summary>
public sealed class DraftsModel : IModel
{
    public DraftsStateData? DraftsStateData { get; set; }

    public DraftMeterStateData MeterState => (DraftsStateData ??= new()).DraftMeter;

    /// <summary>None while the meter is switched off.</summary>
    public DraftMeterData? CurrentMeter =>
        DraftsDatabase.Get().GetDraftMeterDataById(OrvaneConfig.LoadedConfig?.DraftConfig?.DraftDispatch?.ElementAtOrDefault(MeterState.CurrentCycleStep));

    /// <summary>What the meter fills.</summary>
    public string? ChestId => CurrentMeter is { ChestRewardId: { Length: > 0 } own } ? own : OrvaneConfig.LoadedConfig?.DraftConfig?.DefaultChestId;

    /// <summary>The first tutorial keeps it out of sight.</summary>
    public bool IsMeterShown => CurrentMeter != null && !ApplicationFacade.GetModel<TutorialsModel>().IsInBasicTutorial();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public bool ShouldBurnDraftMeter() => CurrentMeter?.IsBurnt(MeterState, Now) == true;

    public bool IsDraftMeterClaimable() => CurrentMeter?.IsClaimable(MeterState, Now) == true;

    public bool IsDraftMeterFull() =>
        !ApplicationFacade.GetModel<ShopModel>().IsHarnessed && CurrentMeter is { } meter && MeterState.DraftMeterPoints >= Math.Max(meter.GetTopPoints(), 1);

    /// <summary>The points to show to somebody who is about to draw, if the meter should be claimed first.</summary>
    public int? GetPointsToRemindOf() => IsDraftMeterFull() || IsDraftMeterClaimable() ? MeterState.DraftMeterPoints : null;

    public void Clear()
    {
    }
}
