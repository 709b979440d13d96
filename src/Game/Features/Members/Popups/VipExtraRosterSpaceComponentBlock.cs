using Kelvar.Engine;

namespace Kelvar;

/// <summary>The room for dragons that a new member has gained.</summary>
public sealed partial class VipExtraRosterSpaceComponentBlock : ComponentBlockBase
{
    [Authored] private VipDetailRosterOffer _offer;

    public void Show(int amount)
    {
        _offer.Setup(amount);
        Show();
    }

    public override void ResetState() => _offer.Clear();
}
