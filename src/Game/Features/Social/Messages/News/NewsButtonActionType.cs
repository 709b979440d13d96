using OmbrelNet.Framework;

namespace Kelvar;

/// <summary>Where a button of a piece of news leads.</summary>
public enum NewsButtonActionType
{
    [WireName("none")] None = 0,
    [WireName("popup")] OpenNewsPopup = 1,
    [WireName("quest")] GoToQuest = 2,
    [WireName("gacha")] GoToGacha = 3,
    [WireName("runeShop")] GoToRuneShop = 4,
    [WireName("runeSection")] GoToRuneShopRunesSection = 5,
    [WireName("arenaShop")] GoToArenaShop = 6,
    [WireName("openUrl")] OpenUrl = 7,
}
