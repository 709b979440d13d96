using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>A draft box as the shop lists it. What its event lacks counts as empty.</summary>
public sealed class DraftBoxModel(DraftBoxEvent draftBoxEvent) : IGacha
{
    public const int UnlimitedRefreshes = -1;

    private const int PriorityWithoutBox = 1000;

    public DraftBoxEvent DraftBoxEvent => draftBoxEvent;

    public string? Id { get; set; } = draftBoxEvent.DraftBox?.DraftBox?.Id ?? "";

    public int Priority { get; set; } = draftBoxEvent.DraftBox?.Priority ?? PriorityWithoutBox;

    public string? Art { get; set; } = draftBoxEvent.DraftBox?.ArtImage ?? "";

    public string? Title { get; set; } = draftBoxEvent.DraftBox?.TitleLocalization ?? "";

    public string? Description { get; set; } = draftBoxEvent.DraftBox?.DescriptionLocalization ?? "";

    public GachaType Type { get; set; } = GachaType.Event;

    public string? BackgroundColor { get; set; } = "";

    public string? GlowColor { get; set; } = "";

    public bool IsGachaTrustEvent => false;

    /// <summary>Also when its next event has begun meanwhile, which has the same box anew.</summary>
    public bool HasEnded => draftBoxEvent.Actual.EndIn() is { Ticks: <= 0 };

    /// <summary>By the names of their rewards.</summary>
    public OrderedDictionary<string, DraftBoxItem> Items { get; } = draftBoxEvent.DraftBox?.DraftBox?.Data?.ItemList ?? [];

    /// <summary>What the player has drawn from it. Before the first draw it is full.</summary>
    public DraftBoxStateData State =>
        ApplicationFacade.GetModel<DraftsModel>().DraftsStateData?.DraftBoxes.GetValueOrDefault(Id ?? "")
        ?? new() { PullsLeft = GetTotalPulls(), TotalPulls = GetTotalPulls() };

    public string GetTopRewardId() => Items.FirstOrDefault(item => item.Value.IsTopReward).Key ?? "";

    public int GetTotalPulls() => Items.Values.Sum(item => item.Quantity);

    public int GetBuyPrice() => draftBoxEvent.DraftBoxBuyCost > 0 ? draftBoxEvent.DraftBoxBuyCost : draftBoxEvent.DraftBox?.DraftBoxBuyCost ?? 0;

    public int GetRefreshPrice() => draftBoxEvent.DraftBoxRefreshCost > 0 ? draftBoxEvent.DraftBoxRefreshCost : draftBoxEvent.DraftBox?.DraftBoxRefreshCost ?? 0;

    public int GetRefreshAmount() => draftBoxEvent.DraftBoxRefreshAmount != 0 ? draftBoxEvent.DraftBoxRefreshAmount : draftBoxEvent.DraftBox?.DraftBoxRefreshAmount ?? 0;

    public string GetPullsText() => Numbers.Write($"{State.PullsLeft}{DraftBoxView.BoxIcon}/{State.TotalPulls}");
}
