using Kelvar.Engine;
using OmbrelNet.Authentication;

namespace Kelvar;

/// <summary>One way of signing in, with the button that ties it to the account or unties it. It is hidden where the machine hasn't that way.</summary>
public sealed partial class AccountLinkRow : Component
{
    /// <summary>For somebody who has clicked twice, and doesn't mean to untie what he has just tied.</summary>
    private const double SecondsToLook = 1;

    [Authored] private ButtonGroup _button;

    private bool? _wasConnected;

    public void Show(LoginService service, string connectKey, Color connectColor, Color disconnectColor)
    {
        var isConnected = service.CredentialState == CredentialState.Connected;
        GameObject.Active = service.IsValid;
        _button.Text.ShowWithLocalization(isConnected ? "global_multilogin_disconnect" : connectKey);
        _button.Image?.ShowWithColor(isConnected ? disconnectColor : connectColor);
        if (_wasConnected is { } before && before != isConnected)
        {
            Widget.RenewAll(_button.GameObject, SecondsToLook);
        }

        _wasConnected = isConnected;
    }
}
