using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The eggs that the player holds, and for how many there is room.</summary>
public sealed partial class HatchingTitle : Component
{
    [Authored] private Label _eggCount;

    public void Refresh()
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        _eggCount.Text = Numbers.OutOf(player.GetResourceAmount(ResourceType.Egg), player.GetEggCapacity());
    }
}
