using Kelvar.Core;
using OmbrelNet.GameServer;
using Social.GamerId;

namespace Social;

/// <summary>Opens the profile of any player, keeps it current, and does what it offers.</summary>
public sealed class PlayerPublicProfileController : IDisposable
{
    private readonly BusConnections _connections = new();
    private readonly SocialManager _socialManager;
    private PlayerInfo? _playerInfo;
    private PublicProfileBindings? _bindings;

    public PlayerPublicProfileController(SocialManager socialManager)
    {
        _socialManager = socialManager;
        var events = socialManager.GetEventBus<PlayerProfileEventBus>();
        _connections.Connect(events.ShowPlayerPublicProfileView, Open);
        _connections.Connect(events.HidePlayerPublicProfileView, Close);
    }

    private GamerIdManager Names => _socialManager.GetManager<GamerIdManager>();

    public void Dispose()
    {
        Close();
        _connections.Dispose();
    }

    private void Open(PlayerInfo info, bool hideGamerIdTag)
    {
        if (info.GamerInfo == null)
        {
            Names.GetGamerId(info.AccountId, null);
        }

        _socialManager.GetManager<PlayerProfileManager>().Navigation.ShowPublicProfile(info.AccountId, bindings => OnCreateUi(bindings, info, hideGamerIdTag));
    }

    private PublicProfileParameters OnCreateUi(PublicProfileBindings bindings, PlayerInfo info, bool hideGamerIdTag)
    {
        Close();
        (_playerInfo, _bindings) = (info, bindings);
        info.OnChanged += Refresh;
        return new()
        {
            PlayerInfo = info,
            HideGamerIdTag = hideGamerIdTag,
            OnGetIcon = Names.Icon.GetGamerIcon,
            OnReport = () => _socialManager.GetEventBus<GamerIdViewEventBus>().ShowReportView.Invoke(info),
        };
    }

    private void Refresh() => _bindings?.Refresh?.Invoke();

    private void Close()
    {
        _playerInfo?.OnChanged -= Refresh;
        (_playerInfo, _bindings) = (null, null);
    }
}
