using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the screens of the raid have in common.</summary>
public static class RaidDisplay
{
    /// <summary>Leads to the guild screen, and there to the raid for a player who has one. Others are told that raids need a guild. Before guilds open it only tells when they will.</summary>
    public static void OpenTab()
    {
        if (!ApplicationFacade.GetModel<PlayerModel>().IsFeatureUnlocked(Feature.Guild))
        {
            BuildingLockedPopupHandler.Show(Feature.Guild_WorldAlpha, PlayerModel.GetUnlockLevelForFeature(Feature.Guild));
            return;
        }

        var navigation = ApplicationFacade.GetManager<KelvarNavigationManager>();
        var loading = navigation.LoadMenuViewsWith<GuildView>(removeLoadScreen: true);
        ApplicationFacade.GetEventBus<ApplicationEventBus>().LoadingMonitorPromise.Invoke(loading);
        loading.AddFulfilled(_ =>
        {
            if (ApplicationFacade.GetModel<PlayerModel>().IsFeatureAvailable(Feature.Guild_WorldAlpha))
            {
                navigation.Model.GetView<GuildView>()?.GoToAlphaTab();
            }

            if (HasRaids)
            {
                ApplicationFacade.GetEventBus<NavigationEventBus>().ForceBottomBarTab.Invoke(Tabs.GuildTab, EnergiesLayout.AlphaEnergy, OthersLayout.None, false);
            }
        });
    }

    /// <summary>Whether raids are switched on, and the player is known to be in a guild.</summary>
    public static bool HasRaids =>
        ApplicationFacade.GetModel<PlayerModel>() is var player && player.IsFeatureAvailable(Feature.Guild_WorldAlpha) && player.IsFeatureUnlocked(Feature.Guild)
        && WorldAlphaModel.Guild is { Initialized: true, IsGuilded: true };

    public static string Format(string format, params ReadOnlySpan<object?> values) => Numbers.Fill(format, values);

    public static (string Alias, string Tag) GetName(long accountId)
    {
        var gamerId = PlayerInfo.GetPlayer(accountId).GamerInfo?.GamerId ?? LocalizationManager.GetLocalizedValue("gamerid_fallback_name");
        return (PublicGamerInfo.GetAliasFromGamerId(gamerId), PublicGamerInfo.GetTagFromGamerId(gamerId));
    }

    public static void ShowGuildIcon(Picture image)
    {
        if (WorldAlphaModel.Guild.GuildInfo is { } guild)
        {
            SocialManager.Instance.GetManager<GuildManager>().Icon.GetGuildIcon(guild.IconId, icon => image.Art = icon);
        }
    }

    /// <summary>Shows as many of the children as the alpha has stars.</summary>
    public static void ShowStars(RectTransform row, DragonData alpha)
    {
        for (var i = 0; i < row.Children.Count; i++)
        {
            row.Children[i].GameObject.Active = i < alpha.Stars;
        }
    }

    /// <summary>Borrows a card of the alpha, which tells about it when it is tapped or held.</summary>
    public static DragonCardUI ShowCard(DragonData alpha, RectTransform anchor, bool isOver = false)
    {
        var card = ApplicationFacade.GetResource<DragonCardPool>().Get();
        card.PlaceUnder(anchor);
        if (isOver)
        {
            card.ShowWithState(CardState.Inactive, alpha);
        }
        else
        {
            card.ShowDragonBasics(alpha);
        }

        card.GetOrCreateInspector().ReadyInspection(alpha, _ => Describe(alpha));
        return card;
    }

    /// <summary>What it can do, and which colour to bring against it.</summary>
    public static void Describe(DragonData alpha) => DragonTooltips.Open(alpha, panel => FillTooltip(alpha, panel));

    private static void FillTooltip(DragonData alpha, BattleAbilityPreviewPanel panel)
    {
        panel.SetupCommon(alpha);
        if (alpha.GetAbility() is { } ability)
        {
            var rank = OrvaneConfig.LoadedConfig?.NurturingConfig?.AbilityRankMax ?? 0;
            panel.Ability.Show(ability, rank, hideRank: false, Swatches.DragonClasses.GetPalette(alpha.ClassType), "");
        }

        panel.Stamina.Show(alpha.BaseValueHp);
        panel.StarTiers.ShowWithActiveTiers(alpha.Stars, alpha.Stars);
        var weakness = BattleUtil.IsStrongAgainstItsWeakness(alpha.ClassType) ? "raid_weakness_risky" : "raid_weakness";
        panel.ShowNote(Format(LocalizationManager.GetLocalizedValue(weakness), LocalizationUtils.GetColorName(BattleUtil.DragonClassWeaknesses[alpha.ClassType])));
    }
}
