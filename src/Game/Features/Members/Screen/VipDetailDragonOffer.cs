using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The members' dragon in full figure, with the stars that it comes with and room for the others.</summary>
public sealed partial class VipDetailDragonOffer : Component
{
    [Authored] private Label _name;
    [Authored] private StarTierComponentBlock _stars;
    [Authored] private GachaDragonAnchor _figure;

    public void Setup(DragonData dragon)
    {
        _name.Text = LocalizationUtils.GetDragonName(dragon.Id!);
        _stars.ShowWithActiveTiers(1, dragon.MaxTier);
        _figure.LoadDragon(dragon);
    }

    public void OnInfo() => DragonTooltips.ShowMaxedWithCard(_figure.DragonData);
}
