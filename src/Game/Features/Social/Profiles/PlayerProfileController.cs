/*
 * Answers the events of the own profile's screen. Opening makes the navigation show the profile
 * with OnCreateUi as callback, which receives the view's bindings and returns the data and actions
 * to fill it with. Closing ends the connections that were made for that showing, while those to
 * the open and close events last until Dispose.
 */
using Kelvar.Core;
using OmbrelNet.GameServer;
using Social.GamerId;

namespace Social;

/// <summary>Fills the own profile, and starts the changes of name and picture that it offers.</summary>
public sealed class PlayerProfileController : IDisposable
{
    private readonly BusConnections _connections = new();
    /// <summary>
    /// Filled by OnCreateUi and emptied at each close, so it is used again for the next showing.
    /// </summary>
    private readonly BusConnections _whileOpen = new();
    private readonly SocialManager _socialManager;

    public PlayerProfileController(SocialManager socialManager)
    {
        _socialManager = socialManager;
        var events = socialManager.GetEventBus<PlayerProfileEventBus>();
        // The manager is looked up when the event comes, not while this constructor runs.
        _connections.Connect(events.OpenPlayerProfile, () => socialManager.GetManager<PlayerProfileManager>().Navigation.ShowPlayerProfile(OnCreateUi));
        _connections.Connect(events.ClosePlayerProfile, _whileOpen.Dispose);
    }

    /// <summary>The first name is asked for as at a gate.</summary>
    public static void EditGamerId() => SocialManager.Instance.GetEventBus<GamerIdEventBus>().Change.Invoke(
        SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo.Alias.Length == 0 ? ChangeGamerIdContext.Gate : ChangeGamerIdContext.Rename);

    public void Dispose()
    {
        _connections.Dispose();
        // Needed in case the profile is still open, when no close event has emptied it.
        _whileOpen.Dispose();
    }

    private PlayerPrivateProfileParameters OnCreateUi(PlayerPrivateProfileBindings bindings)
    {
        var names = _socialManager.GetEventBus<GamerIdEventBus>();
        // A new name or picture redraws the open profile through these, until it closes.
        _whileOpen.Connect(names.ChangeCompleted, bindings.Refresh);
        _whileOpen.Connect(names.ChangeIconCompleted, bindings.Refresh);
        return new()
        {
            PlayerInfo = PlayerInfo.GetPlayer(SocialManager.Services.GetAccountId()),
            OnGetIcon = _socialManager.GetManager<GamerIdManager>().Icon.GetGamerIcon,
            OnGetGuildIcon = _socialManager.GetManager<GuildManager>().Icon.GetGuildIcon,
            OnChangeGamerId = EditGamerId,
            OnChangeGamerIcon = _socialManager.GetEventBus<GamerIdViewEventBus>().ShowChangeIconView.Invoke,
        };
    }
}
