/*
 * Sets up what a page needs to show a village: the content databases, the card pool, the shop and
 * quest models, and a player whose experience and buildings are fixed here. Prepare returns at
 * once when PlayerModel is registered, which it does itself near its end. It needs
 * KelvarNavigationModel with a context root beforehand, since the card pool is built on that root.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar.Desktop.Gallery;

/// <summary>A player with a small village and the real content, for pages that show what the game knows.</summary>
internal static class SampleVillage
{
    private const int Experience = 900;

    /// <summary>
    /// Loaded at the first use and kept for later ones.
    /// </summary>
    public static GameContent Content => field ??= GameContent.Load();

    /// <summary>To be called once the page has its event buses.</summary>
    public static void Prepare()
    {
        if (ApplicationFacade.IsRegistered<PlayerModel>())
        {
            return;
        }

        // The databases can be there already without a player; finding one of them keeps the whole
        // set from being added again.
        if (!DatabaseManager.TryGetDatabase<BuildingDatabase>(out _))
        {
            Content.Databases.ToList().ForEach(DatabaseManager.Content.Add);
            OrvaneConfig.LoadedConfig = Content.Options;
        }

        var cards = new PoolInfo<DragonCardUI>(ApplicationFacade.GetModel<KelvarNavigationModel>().ContextRoot!, Templates.Get<DragonCardUI>("DragonCard"));
        ApplicationFacade.RegisterResource(new DragonCardPool(cards, initialCapacity: 0));
        ApplicationFacade.RegisterModel<ShopModel>();
        ApplicationFacade.RegisterModel<IapModel>();
        ApplicationFacade.RegisterModel<SubscriptionModel>();
        ApplicationFacade.RegisterModel<NurturingModel>();
        ApplicationFacade.RegisterModel<TutorialsModel>();
        ApplicationFacade.RegisterModel<TieredQuestsModel>();
        ApplicationFacade.RegisterModel<MissionsModel>();
        var player = ApplicationFacade.RegisterModel<PlayerModel>();
        player.SetResource(new ResourceData { Type = ResourceType.Xp, Amount = Experience });
        // Each building type with a value above zero gets level 2; the others are left out.
        player.BuildingsState = new BuildingsStateData
        {
            BuildingsLevelsEntryPoint = [.. Enum.GetValues<BuildingType>().Where(type => type > 0).Select(type => new BuildingsStateData.LevelPair { Building = (int)type, Level = 2 })],
        };
    }
}
