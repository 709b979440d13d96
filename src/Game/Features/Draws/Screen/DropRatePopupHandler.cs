using Kelvar.Data;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Lists every dragon of a draw with its chance.</summary>
public sealed class DropRatePopupHandler : PopupHandlerBase<GenericPopupView>
{
    private const float Width = 1040;

    public string? TitleLocalizationKey { get; set; }

    /// <summary>The table of the draw.</summary>
    public string? RewardGuid { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.SetWidth(Width);
        PopupView.Title.Show(TitleLocalizationKey, null);
        PopupView.DropRate.Show(GetDropRateItems());
        PopupView.Close.Show();
        base.OnShow();
    }

    /// <summary>The rarest come first.</summary>
    public List<DropRateItem> GetDropRateItems()
    {
        var rewards = RewardsDatabase.Get();
        var table = RewardsDatabase.GetWeightedReward(rewards.GetEntity(RewardGuid))?.RewardGuids ?? [];
        var total = table.Values.Sum();
        return
        [
            .. from entry in table
               let dragon = DragonDatabase.Get().GetDragonByGuid(RewardsDatabase.GetDragonReward(rewards.GetEntity(entry.Key))?.DragonGuid)
               where dragon != null
               orderby dragon.Rarity descending, dragon.ClassType, entry.Value descending
               select new DropRateItem(dragon, entry.Value * 100 / total),
        ];
    }
}

/// <summary>A dragon, and its chance in percent.</summary>
public sealed record DropRateItem(DragonData DragonData, double DropRate)
{
    public string Text => DropRate < 1 ? "< " + Numbers.Percent(1) : Numbers.Percent(Math.Round(DropRate, 1));
}
