using OmbrelNet.Authentication;

namespace Kelvar;

/// <summary>The account has another login of the same provider: the player changes to that one's account, or signs out again.</summary>
public sealed partial class CoreMultiLoginCollisionPopupHandler : LoginPopup
{
    public void OnConfirm() => LoginEvents.ResolveCollision.Invoke(CollisionResolution.SwitchAccount);

    public void OnCancelCollision() => LoginEvents.ResolveCollision.Invoke(CollisionResolution.Logout);
}
