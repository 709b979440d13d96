/*
 * Runs the view that stands in for the chat while no channel is joined. ShowDisabledView opens it,
 * its action starts Refresh, and a joined channel closes it and asks for the chat view again.
 * _bindings is set from the view's creation until OnCloseView.
 */
using System.Collections;
using Kelvar.Core;
using Kelvar.Engine;

namespace Social.Chat;

/// <summary>Offers to connect while there is no chat, and makes way as soon as there is.</summary>
public sealed class GuildChatDisabledController : IDisposable
{
    /// <summary>
    /// In seconds.
    /// </summary>
    private const float LongestSpin = 10;

    private readonly BusConnections _connections = new();
    private readonly GuildChatViewEventBus _views;
    private readonly ChatManager _manager;
    private ChatDisabledBindings? _bindings;

    public GuildChatDisabledController(SocialManager socialManager, IChatNavigation navigation)
    {
        (_manager, _views) = (socialManager.GetManager<ChatManager>(), socialManager.GetEventBus<GuildChatViewEventBus>());
        _connections.Connect(_views.ShowDisabledView, () => navigation.ShowDisabledView(OnCreateUi));
        _connections.Connect(_views.HideDisabledView, OnCloseView);
        _connections.Connect(socialManager.GetEventBus<ChatEventBus>().OnChannelJoined, OnChannelJoined);
    }

    public void Dispose() => _connections.Dispose();

    private ChatDisabledParameters OnCreateUi(ChatDisabledBindings bindings)
    {
        _bindings = bindings;
        bindings.ShowSpinner(false);
        return new ChatDisabledParameters(() => SocialManager.Services.StartRoutine(Refresh()));
    }

    /// <summary>Also where the connection stands and only the joining has failed: connecting joins again.</summary>
    private IEnumerator Refresh()
    {
        _bindings?.ShowSpinner(true);
        _manager.Connect();
        // The spinner isn't tied to the outcome: if the view is still there, it stops after this
        // time. Real time keeps a paused or slowed game from stretching the wait.
        yield return new WaitForSecondsRealtime(LongestSpin);
        _bindings?.ShowSpinner(false);
    }

    private void OnChannelJoined()
    {
        // Without this view on screen a join opens nothing, so the chat doesn't come up unasked.
        if (_bindings != null)
        {
            OnCloseView();
            _views.ShowChatView.Invoke();
        }
    }

    private void OnCloseView()
    {
        _bindings?.Close();
        _bindings = null;
    }
}
