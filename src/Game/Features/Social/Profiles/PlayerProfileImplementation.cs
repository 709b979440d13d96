using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Shows the own profile on its screen and any other in a popup, for which it fetches what is missing or stale.</summary>
public sealed class PlayerProfileImplementation : IPlayerProfileNavigation
{
    private static KelvarNavigationManager Navigation => ApplicationFacade.GetManager<KelvarNavigationManager>();

    public void ShowPlayerProfile(Func<PlayerPrivateProfileBindings, PlayerPrivateProfileParameters> initializationCallback) =>
        Navigation.Model.GetView<KelvarPlayerProfileView>()?.Initialize(initializationCallback);

    public void ShowPublicProfile(long accountId, Func<PublicProfileBindings, PublicProfileParameters> initializationCallback)
    {
        Navigation.ShowPopup<PlayerProfilePopupHandler>(out var popup);
        popup.OnCreated = initializationCallback;
        if (PlayerInfo.GetPlayer(accountId).GameInfo is not PublicPlayerProfileModel known || known.NeedsRefresh())
        {
            GetPublicProfile(accountId);
        }
    }

    /// <summary>The popup hears of it through the player's record, if it still shows that player.</summary>
    private static void GetPublicProfile(long accountId) => ApplicationFacade.GetManager<IBackend>()
        .GetPublicProfile(new GetPublicProfileRequest { AccountId = accountId })
        .AddFulfilled(profile => PlayerInfo.GetPlayer(accountId).SetGameInfo(new PublicPlayerProfileModel(accountId, profile)))
        .AddFailed(error => NetworkUtil.HandleErrorWithRetry(error, () => GetPublicProfile(accountId), inBootstrap: false));
}
