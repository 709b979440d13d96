using Kelvar.Data;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Lists every dragon of a draw with its chance.</summary>
public sealed class DropRatePopupHandler : PopupHandlerBase<GenericPopupView>
{
    private const float Width = 1040;

    public string? TitleLocalizationKey { get; set; }

    public OrderedDictionary<string, double> Chances { get; set; } = [];

    /// <summary>Whether they hold for a single draw only.</summary>
    public bool AreOfOne { get; set; }

    public override bool CanBackOut => true;

    public static void ShowOdds(Gacha gacha)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<DropRatePopupHandler>(out var popup);
        (popup.TitleLocalizationKey, popup.Chances, popup.AreOfOne) = (gacha.Title, GetChances(gacha), gacha.PrefersNewcomers(ApplicationFacade.GetModel<PlayerModel>().ShopState, isMulti: false));
    }

    /// <summary>For a single draw.</summary>
    public static OrderedDictionary<string, double> GetChances(Gacha gacha)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        return gacha.GetChances(isMulti: false, player.ShopState, player.Dragons.OwnedDragons, NextDragon.Find()?.Kind.Id, RewardsDatabase.Get());
    }

    public override void OnShow()
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().KeepTopFree(PopupView);
        PopupView.SetWidth(Width);
        var items = GetDropRateItems();
        PopupView.Title.Show(TitleLocalizationKey, null);
        PopupView.Title.SubtitleText.Show($"{Localization.Get(AreOfOne ? "draw_odds_of_one" : "draw_odds_by_stars")}\n<color=#1B2347>{DescribeRarities(items)}</color>");
        PopupView.DropRate.Show(items);
        PopupView.Close.Show();
        base.OnShow();
    }

    /// <summary>Of many dragons each single one is rare, and only together their odds say what to hope for.</summary>
    private static string DescribeRarities(List<DropRateItem> items) => string.Join("     ", items
        .GroupBy(static item => item.DragonData.MaxTier)
        .Select(static group => Numbers.Write($"{group.Key}<sprite=7>\u00A0{Numbers.Percent(Math.Round(group.Sum(static item => item.DropRate), 1))}")));

    /// <summary>The rarest come first.</summary>
    public List<DropRateItem> GetDropRateItems()
    {
        var rewards = RewardsDatabase.Get();
        var total = Chances.Values.Sum();
        return
        [
            .. from entry in Chances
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
