using System.Text.Json.Nodes;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.GameServer;
using OmbrelNet.WebServices;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The game's side of guilds: its screens, its emblems, its price and its scores.</summary>
public sealed class GuildImplementation : IGuildNavigation, IGuildIcon, IGuildPurchase, IGuildCommand
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public bool IsGuildUnlocked() => Player.IsFeatureUnlocked(Feature.Guild);

    public bool IsInGuildFtue() => ApplicationFacade.GetModel<TutorialsModel>().IsInGuildTutorial();

    public bool IsGuildInMaintenance() => !Player.IsFeatureAvailable(Feature.Guild);

    public bool IsGuildViewVisible() => false;

    public void ShowError(GuildErrorType errorType) =>
        ApplicationFacade.GetResource<ErrorPopupPool>().Get().Show(Enum.IsDefined(errorType) ? ErrorType.Guild + (int)errorType : ErrorType.GuildUnknown);

    public void GetGuildIcon(long iconId, Action<Sprite> callback) => AssetDatabase.GuildBanners.GetIcon(iconId)?.Load()?.AddFulfilled(callback);

    public List<long> GetAvailableGuildIcons() => AssetDatabase.GuildBanners.IconIds;

    public int GetCreateGuildCost() => OrvaneConfig.LoadedConfig?.SocialConfig?.CreateGuildCost ?? 0;

    public void OnCreateGuildUpsellRequired(Action onAgreePayment) =>
        ApplicationFacade.GetEventBus<UpsellEventBus>().CheckHasEnoughResources.Invoke(ResourceType.Rune, GetCreateGuildCost(), onAgreePayment, null);

    public void OnPaidCreateGuild() => ApplicationFacade.GetManager<IBackend>().PayCreateGuild(new CreateGuildRequest()).AddFulfilled(static response =>
    {
        if (response.UpdatedResources.Count > 0)
        {
            Player.SetResources(response.UpdatedResources);
            ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated.Invoke();
        }
    });

    public List<string> GetGuildOnlineStorageScoreKey() => ["alpha_pts"];

    /// <summary>The members come first, so that a list which hears of the guild's change is sorted by their new points.</summary>
    public void OnGuildOnlineStorageContentReceived(List<GuildOnlineCollectionData> collections)
    {
        foreach (var collection in collections)
        {
            if (collection.Storages is not [{ Content: { } content }] || content["gui_alpha_pts"] is not { } score)
            {
                continue;
            }

            foreach (var member in content["ply_alpha_pts"] as JsonArray ?? [])
            {
                PlayerInfo.GetPlayer((long)member!["aid"]!).SetPlayerScore((long)member["pnts"]!);
            }

            SocialManager.Instance.GetModel<GuildModel>().GetRecords(collection.GuildId).ForEach(guild => guild.SetInfo((long)score));
        }
    }
}
