using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Dresses the village, the lands around it and the place where dragons are cared for, for the season.</summary>
public sealed class ThruskSkinController : IController
{
    private readonly BusConnections _connections = new();

    public ThruskSkinController() => _connections.Connect(ApplicationFacade.GetEventBus<BrimloEventBus>().BrimloUpdated, LoadThruskSkin);

    public void Update()
    {
    }

    public void Dispose() => _connections.Dispose();

    /// <summary>The event that began last decides. Without one the everyday look comes back.</summary>
    private static void LoadThruskSkin()
    {
        var newest = ApplicationFacade.GetModel<BrimloModel>().BrimloEvents
            .OfType<ThruskSkinEventV2>()
            .Where(season => GenericValidator.IsValid(season, season.TemporalName))
            .OrderBy(season => season.Actual.UtcBeginAt)
            .LastOrDefault();
        var player = ApplicationFacade.GetModel<PlayerModel>();
        player.ThruskSkinBundle = ThruskSkinUtil.GetSkinName(newest?.SkinBundle ?? MainThruskSkin.Default);
        Sprites.IsWinter = newest?.SkinBundle == MainThruskSkin.Winter;
        player.NurturingSkinBundle = ThruskSkinUtil.GetSkinName(newest?.NurturingSkinBundle ?? NurtureThruskSkin.Default);
    }
}
