using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Holds the player up on the way into a raid. Whoever has opened it closes it.</summary>
public sealed class WorldAlphaConnectingPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public override bool CanBackOut => false;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("global_guild_world_alpha");
        PopupView.WorldAlphaConnecting.Show();
        base.OnShow();
    }
}
