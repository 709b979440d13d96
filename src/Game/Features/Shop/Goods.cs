using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What an offer without a name of its own sells, by the first thing that it holds.</summary>
/// <param name="Title">For its card, where a picture and the amount are seen.</param>
/// <param name="Text">For the question whether to buy it.</param>
public sealed record Goods(string Title, string Text)
{
    private static readonly Goods Unnamed = new("", "");

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public static Goods Of(string? rewards)
    {
        var (reward, amount) = RewardsDatabase.Get().FlattenRewards(rewards).FirstOrDefault();
        var dragons = DragonDatabase.Get();
        return reward?.GetComponent<RewardTypeData>() switch
        {
            { IsChest: true } chest when AssetDatabase.ChestTemplateAsset.GetChestInfo(chest.AdditionalData) is { } info => Some(Localization.Get(info.TitleLocId), 1),
            { RewardType: RewardType.Resource } when reward.GetComponent<ResourceRewardData>() is { } resource => Some(resource.ResourceType, amount),
            { RewardType: RewardType.Trust } when dragons.GetDragonById(reward.GetComponent<TrustRewardData>()?.DragonId) is { } kind => Hearts(kind, amount),
            { RewardType: RewardType.Dragon } => Dragon(reward.GetComponent<DragonRewardData>()?.DragonGuid),
            { RewardType: RewardType.Sheep } => Dragon(reward.GetComponent<SheepRewardData>()?.SheepGuid),
            _ => Unnamed,
        };

        Goods Dragon(string? guid) => (dragons.GetDragonByEntityGuid(guid) ?? dragons.GetDragonByGuid(guid)) is { } kind ? Some(kind, amount) : Unnamed;
    }

    /// <summary>The drawing of a chest among the rewards, or else of their first heap. None for dragons alone.</summary>
    public static string? FindPicture(string? rewards)
    {
        var chest = AssetDatabase.ChestTemplateAsset.GetChestInfo(RewardUtil.GetSingleChestReward(rewards)?.AdditionalData);
        return chest?.Drawing.LoadSync()?.Name
            ?? RewardUtil.GetResourceRewards(rewards).Select(static reward => FindHeap(RewardsDatabase.GetResourceReward(reward.Key)!.ResourceType, reward.Value)).OfType<string>().FirstOrDefault();
    }

    /// <summary>As great as the shop shows that much. None for what nobody heaps up, such as free draws.</summary>
    public static string? FindHeap(ResourceType type, double amount)
    {
        (string Goods, int Few, int Some)? heap = type switch
        {
            ResourceType.Coin => ("coins", 500, 3000),
            ResourceType.Fish => ("fish", 300, 1500),
            ResourceType.Egg => ("eggs", 1, 3),
            ResourceType.Rune => ("runes", 10, 25),
            ResourceType.PuzzleEnergy or ResourceType.PvPEnergy => ("energy", 10, 30),
            _ => type.IsScale() ? ("scales", 1, 5) : null,
        };
        return heap is var (goods, few, some) ? $"shop/goods/{goods}_{(amount <= few ? 1 : amount <= some ? 2 : 3)}" : null;
    }

    private static Goods Some(string name, double amount) => new(name, amount > 1 ? $"{name} {Numbers.Times(amount)}" : name);

    /// <summary>Nobody should pay for a dragon as for a new one, and learn afterwards that he knows its kind.</summary>
    private static Goods Some(DragonData kind, double amount)
    {
        var goods = Some(LocalizationUtils.GetDragonName(kind.Id!), amount);
        return kind.Species.CanBeTrained() && Player.Dragons.IsOwned(kind.Id!)
            ? goods with { Text = $"{goods.Text}. {DragonUtils.TellUseOfOneMore(kind) ?? Localization.Get("shop_goods_known")}" }
            : goods;
    }

    /// <summary>The picture tells the colour and the grade of scales, whose whole name is long.</summary>
    private static Goods Some(ResourceType resource, double amount)
    {
        var goods = Some(LocalizationUtils.GetResourceName(resource), amount);
        return resource.IsScale() ? goods with { Title = Localization.Get("reward_scale") } : goods;
    }

    /// <summary>They are only a part of a dragon, and the player should know how small a part.</summary>
    private static Goods Hearts(DragonData kind, double amount) => new(
        Localization.Format("shop_goods_hearts", amount, kind.RequiredTrust),
        Localization.Format(
            "shop_goods_hearts_of",
            amount,
            kind.RequiredTrust,
            LocalizationUtils.GetDragonName(kind.Id!),
            Player.GetTrustPoints(kind.Id!)));
}
