using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The members' dragon in full figure.</summary>
public sealed partial class VipDetailDragonOffer : Component
{
    [Authored] private Label _name;
    [Authored] private Label _stars;
    [Authored] private GachaDragonAnchor _figure;

    public void Setup(DragonData dragon)
    {
        (_name.Text, _stars.Text) = (LocalizationUtils.GetDragonName(dragon.Id!), string.Concat(Enumerable.Repeat("<sprite=7>", dragon.MaxTier)));
        _figure.LoadDragon(dragon);
    }

    public void OnInfo() => DragonTooltips.ShowMaxedWithCard(_figure.DragonData);
}
