using Kelvar.Engine;
using OmbrelNet.Authentication;

namespace Kelvar;

/// <summary>One way of signing in, with the button that ties it to the account or unties it. It is hidden where the machine hasn't that way.</summary>
public sealed partial class AccountLinkRow : Component
{
    [Authored] private ButtonGroup _button;

    public void Show(LoginService service, string connectKey, Color connectColor, Color disconnectColor)
    {
        var isConnected = service.CredentialState == CredentialState.Connected;
        GameObject.Active = service.IsValid;
        _button.Text.ShowWithLocalization(isConnected ? "global_multilogin_disconnect" : connectKey);
        _button.Image?.ShowWithColor(isConnected ? disconnectColor : connectColor);
    }
}
