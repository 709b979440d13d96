using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The members' tower in the village scene. A member's runes pile up at its door.</summary>
public sealed partial class WorldMapSceneNodeVipView : WorldMapSceneNodeView
{
    [Authored] private GameObject _partiallyFullState;
    [Authored] private GameObject _fullState;

    public override void SetLockedState(bool locked)
    {
        base.SetLockedState(locked);
        Refresh();
    }

    public void Refresh()
    {
        var model = ApplicationFacade.GetModel<SubscriptionModel>();
        _fullState.Active = model.IsSubscribed() && model.IsVipReadyToCollect();
        _partiallyFullState.Active = model.IsSubscribed() && !_fullState.Active;
    }
}
