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

    /// <summary>Whoever compares two draws looks at the best that each can bring.</summary>
    private const int RaritiesToCompare = 3;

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

    /// <summary>What is to be hoped for, in a few words. Of ten draws, each has these odds.</summary>
    public static string TellBest(Gacha gacha, bool isMulti) =>
        Localization.Format("draw_best_odds", string.Join("   ", ListRarities(List(GetChances(gacha, isMulti))).Take(RaritiesToCompare)));

    public static OrderedDictionary<string, double> GetChances(Gacha gacha, bool isMulti = false)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        return gacha.GetChances(isMulti, player.ShopState, player.Dragons.OwnedDragons, NextDragon.Find()?.Kind.Id, RewardsDatabase.Get());
    }

    public override void OnShow()
    {
        PopupView.SetWidth(Width);
        var items = GetDropRateItems();
        PopupView.Title.Show(TitleLocalizationKey, null);
        PopupView.Title.SubtitleText.Show($"{Localization.Get(AreOfOne ? "draw_odds_of_one" : "draw_odds_by_stars")}\n<color=#1B2347>{string.Join("     ", ListRarities(items))}</color>");
        PopupView.DropRate.Show(items);
        PopupView.Close.Show();
        base.OnShow();
    }

    /// <summary>
    /// Of many dragons each single one is rare, and only together their odds say what to hope for. The likeliest take what rounding leaves, so that all make 100.
    /// </summary>
    public static IEnumerable<string> ListRarities(List<DropRateItem> items)
    {
        var odds = items.GroupBy(static item => item.DragonData.MaxTier).Select(static group => new { Stars = group.Key, Share = Math.Round(group.Sum(static item => item.DropRate), 1) }).ToList();
        var (likeliest, left) = (odds.MaxBy(static each => each.Share), 100 - odds.Sum(static each => each.Share));
        return odds.Select(each => Numbers.Write($"{each.Stars}<sprite=7>\u00A0{Numbers.Percent(Math.Round(each == likeliest ? each.Share + left : each.Share, 1))}"));
    }

    public List<DropRateItem> GetDropRateItems() => List(Chances);

    /// <summary>The rarest come first.</summary>
    private static List<DropRateItem> List(OrderedDictionary<string, double> chances)
    {
        var rewards = RewardsDatabase.Get();
        var total = chances.Values.Sum();
        return
        [
            .. from entry in chances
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
