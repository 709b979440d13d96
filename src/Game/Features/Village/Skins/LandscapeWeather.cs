using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Lets it snow in a landscape outside the village while snow lies there.</summary>
public sealed partial class LandscapeWeather : Component
{
    [Authored] private Picture _land;

    protected override void OnStart()
    {
        if (_land.Art is { } land && Sprites.IsInSnow(land) && ApplicationFacade.GetModel<PlayerModel>().ThruskSkinBundle is { Length: > 0 } season)
        {
            BundleManager.GetBundle(season).AddFulfilled(skin => ThruskSkinView.AddWeather(skin, Transform));
        }
    }
}
