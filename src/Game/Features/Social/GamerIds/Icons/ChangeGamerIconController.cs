/*
 * Runs the choice of a picture from the view bus to the manager. The event opens the popup, which
 * calls OnCreateUi with its Close action and gets the pictures and callbacks in return. A choice
 * leads to the confirmation, and only a confirmed one reaches the manager and closes the popup.
 */
using Kelvar.Core;
using Kelvar.Engine;
using OmbrelNet.GameServer;

namespace Social.GamerId;

public sealed record ChangeGamerIconBindings(Action Close);

/// <param name="FirstTime">Whether the player has no picture yet.</param>
public sealed record ChangeGamerIconParameters(List<long> IconIds, bool FirstTime, Action<int> OnConfirm, Action<long, Action<Sprite>> OnGetIcon);

/// <summary>Lets the player choose a picture, and asks once more with that picture large.</summary>
public sealed class ChangeGamerIconController : IDisposable
{
    private readonly BusConnections _connections = new();
    private readonly GamerIdManager _manager;
    private readonly GamerIdModel _model;
    private ChangeGamerIconBindings? _bindings;

    public ChangeGamerIconController(SocialManager socialManager)
    {
        (_manager, _model) = (socialManager.GetManager<GamerIdManager>(), socialManager.GetModel<GamerIdModel>());
        _connections.Connect(socialManager.GetEventBus<GamerIdViewEventBus>().ShowChangeIconView, OnOpenView);
    }

    public void Dispose() => _connections.Dispose();

    private void OnOpenView() => _manager.Navigation.ShowChangeGamerIconView(OnCreateUi);

    private ChangeGamerIconParameters OnCreateUi(ChangeGamerIconBindings bindings)
    {
        _bindings = bindings;
        return new(_manager.Icon.GetAvailableGamerIcons(), _model.GamerInfo.IconId == PublicGamerInfo.DefaultIconId, OnSubmit, _manager.Icon.GetGamerIcon);
    }

    /// <summary>
    /// The confirmation opens from the callback of GetGamerIcon, since it needs the picture itself
    /// and not just its number. Backing out there leaves the first popup open, as nothing but
    /// OnConfirmed closes it.
    /// </summary>
    private void OnSubmit(int iconId) =>
        _manager.Icon.GetGamerIcon(iconId, icon => _manager.Navigation.ShowChangeGamerIconConfirmationView(icon, () => OnConfirmed(iconId)));

    private void OnConfirmed(int iconId)
    {
        _manager.ChangeGamerIcon(iconId);
        _bindings?.Close();
    }
}
