/*
 * Adds sign-ins to the account and takes the player's decision back to the login when one of them
 * belongs elsewhere. ConnectLinking wires the events; a conflict or a collision then arrives as
 * args, which stay in a field while a popup is open, and the answering event resolves them. A
 * conflict first reads what the server stores about both accounts, so that the switch popup can
 * describe them.
 */
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>Further sign-ins for the player's account, and what to do when they belong to another one.</content>
public sealed partial class LoginController
{
    /// <summary>Where the server tells the level and the customer key of each account.</summary>
    private const string MultiLoginCommonStorageKey = "mlsi";

    private CoreMultiLoginSwitchPopupHandler? _multiLoginSwitchPopupHandler;
    private CoreMultiLoginConfirmationPopupHandler? _multiLoginConfirmationPopupHandler;
    private CoreMultiLoginCollisionPopupHandler? _multiLoginCollisionPopupHandler;
    private ConflictArgs? _conflictArgs;
    private CollisionArgs? _collisionArgs;

    private void ConnectLinking(BackendEventBus questions)
    {
        _connections.Connect(_loginEventBus.AddCredential, AddCredential);
        _connections.Connect(_loginEventBus.ResolveConflict, OnConflictResolved);
        _connections.Connect(_loginEventBus.ResolveCollision, OnCollisionResolved);
        _connections.Connect(_loginEventBus.ShowMultiLoginConfirmationPopup, OnShowMultiLoginConfirmationPopup);
        _connections.Connect(questions.MultiLoginConflict, ResolveConflict);
        _connections.Connect(questions.MultiLoginCollision, ResolveCollision);
    }

    private void AddCredential(LoginService service)
    {
        // Set before the request goes out, because a return from Facebook's page is judged by it;
        // both outcomes clear it again.
        _isLoggingWithFacebook = service is Facebook;
        _backend.AddCredential(service).AddFulfilled(OnCredentialAdded).AddFailed(ShowMultiLoginErrorPopup);
    }

    private void OnCredentialAdded(LoginService service)
    {
        _isLoggingWithFacebook = false;
        UpdateLastLoginInfo([service]);
    }

    /// <summary>A link that broke off between two accounts leaves a village on the screen that has no session.</summary>
    private void ShowMultiLoginErrorPopup(BackendError error)
    {
        _isLoggingWithFacebook = false;
        NetworkUtil.ShowError(error, () =>
        {
            // Asked when the error's action runs and not when the error appears, since a session
            // may have come in between. With a session the game simply goes on.
            if (!_loginModel.IsConnected())
            {
                Startup.DoRebootstrap();
            }
        });
    }

    private void ResolveConflict(ConflictArgs args)
    {
        _conflictArgs = args;
        var own = ApplicationFacade.GetService<IAccountInformation>()!.AccountId();
        // One request reads both accounts, the player's own and the one that holds the sign-in.
        var request = new CommonStorageReadRequest { KeyId = MultiLoginCommonStorageKey, AccountIds = [own, args.OtherAccountId] };
        // When the read fails no switch popup can be filled, so the error's action cancels the
        // conflict and the args still get an answer.
        _backend.GetAccountsInfo(request)
            .AddFulfilled(response => ShowMultiLoginSwitchPopup(response.Store ?? [], args))
            .AddFailed(error => NetworkUtil.ShowError(error, () => args.Resolve(ConflictResolution.Cancel)));
    }

    private void ShowMultiLoginSwitchPopup(IEnumerable<CommonStorageStore> stores, ConflictArgs args)
    {
        if (!_multiLoginSwitchPopupHandler.IsAlive)
        {
            _multiLoginSwitchPopupHandler = LoginPopup.Open<CoreMultiLoginSwitchPopupHandler>();
            // The popup gets the first way out that isn't Cancel: of Cancel and one other it is
            // the other, wherever it stands in the list.
            _multiLoginSwitchPopupHandler.SetInfo(
                ApplicationFacade.GetService<ISessionInformation>()!.CustomerId,
                [.. stores.Select(Describe)],
                args.AvailableResolutions.FirstOrDefault(static way => way != ConflictResolution.Cancel));
        }
    }

    /// <summary>
    /// A store without content gives level 0 and an empty customer key. A key that isn't text also
    /// becomes empty, while the level may be stored as any type that Convert can turn into a long.
    /// </summary>
    private static AccountDetails Describe(CommonStorageStore store) => new(
        store.OwnerAccountId,
        Convert.ToInt64(store.Content?.GetValueOrDefault("lvl") ?? 0),
        store.Content?.GetValueOrDefault("ck") as string ?? "",
        LocalizationManager.GetLocalizedValue("gamerid_fallback_name"));

    private void OnShowMultiLoginConfirmationPopup(bool show, MultiLoginConfirmationDisplayInfo? displayInfo)
    {
        // Hiding needs no displayInfo, showing does. A popup still open is left as it is.
        if (!show)
        {
            _multiLoginConfirmationPopupHandler?.Close();
            _multiLoginConfirmationPopupHandler = null;
        }
        else if (!_multiLoginConfirmationPopupHandler.IsAlive)
        {
            _multiLoginConfirmationPopupHandler = LoginPopup.Open<CoreMultiLoginConfirmationPopupHandler>();
            _multiLoginConfirmationPopupHandler.SetInfo(displayInfo!);
        }
    }

    private void OnConflictResolved(ConflictResolution resolution)
    {
        // Both popups are closed and forgotten before Resolve, so that whatever it sets off can
        // open new ones.
        OnShowMultiLoginConfirmationPopup(false, null);
        _multiLoginSwitchPopupHandler?.Close();
        _multiLoginSwitchPopupHandler = null;
        _conflictArgs?.Resolve(resolution);
    }

    private void ResolveCollision(CollisionArgs args)
    {
        _collisionArgs = args;
        if (!_multiLoginCollisionPopupHandler.IsAlive)
        {
            _multiLoginCollisionPopupHandler = LoginPopup.Open<CoreMultiLoginCollisionPopupHandler>();
        }
    }

    private void OnCollisionResolved(CollisionResolution resolution)
    {
        // Closed before the answer goes out, as with a conflict.
        _multiLoginCollisionPopupHandler?.Close();
        _multiLoginCollisionPopupHandler = null;
        _collisionArgs?.Resolve(resolution);
    }
}
