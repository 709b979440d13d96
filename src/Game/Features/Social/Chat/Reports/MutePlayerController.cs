/*
 * Opens the mute or unmute dialog when the event bus asks for it. The model's mute list is changed
 * only by the callback handed to the dialog, not by opening it. Dispose ends the connection to the
 * bus.
 */
using Kelvar.Core;

namespace Social.Chat;

/// <summary>Asks before a player is muted or heard again.</summary>
public sealed class MutePlayerController : IDisposable
{
    private readonly BusConnections _connections = new();
    private readonly ChatModel _model;
    private readonly IChatNavigation _navigation;

    public MutePlayerController(SocialManager socialManager, IChatNavigation navigation)
    {
        (_model, _navigation) = (socialManager.GetModel<ChatModel>(), navigation);
        _connections.Connect(socialManager.GetEventBus<GuildChatViewEventBus>().ShowMuteView, OnOpenView);
    }

    public void Dispose() => _connections.Dispose();

    private void OnOpenView(PlayerInfo player, bool mute)
    {
        // A player whose gamer info isn't loaded is shown with an empty alias and tag.
        var (alias, tag) = (player.GamerInfo?.Alias ?? "", player.GamerInfo?.Tag ?? "");
        if (mute)
        {
            _navigation.ShowMutePlayerView(() => _model.AddToMuteList(player), alias, tag);
        }
        else
        {
            _navigation.ShowUnmutePlayerView(() => _model.RemoveFromMuteList(player), alias, tag);
        }
    }
}
