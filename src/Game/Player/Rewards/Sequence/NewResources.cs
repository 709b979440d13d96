using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Shop;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Says of a resource whose name doesn't tell it what it is good for, when a newcomer wins the first of it.</summary>
internal static class NewResources
{
    private static int RoyalLevel => ApplicationFacade.GetModel<ShopModel>().EpicGacha?.LevelLock ?? 0;

    public static void Explain(IReadOnlyList<RewardSequenceResource> gains)
    {
        if (ApplicationFacade.GetModel<ExplorationModelV2>().HasReachedRegion(2))
        {
            return;
        }

        if (gains.Select(static gain => FindWords(gain.Type)).FirstOrDefault(static key => key != null && EnginePreferences.GetInt($"Told {key}") == 0) is { } news)
        {
            // Whoever closes the game before that is on the screen, or goes on at once, is told when he wins more.
            ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().TellTip(
                Numbers.Fill(LocalizationManager.GetLocalizedValue(news), RoyalLevel),
                seen: () => EnginePreferences.Set($"Told {news}", 1),
                unread: () => EnginePreferences.Set($"Told {news}", 0));
        }
    }

    private static string? FindWords(ResourceType type) => type switch
    {
        >= ResourceType.ScaleDefenderStandard and <= ResourceType.ScaleValorousFlawless => "rewards_first_scales",
        ResourceType.DragonTokenPremium => ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel() < RoyalLevel ? "rewards_first_royal_token_later" : "rewards_first_royal_token",
        _ => null,
    };
}
