using Zodireru.Mvc;

namespace Kelvar;

/// <content>Which season the village is dressed for.</content>
public sealed partial class PlayerController
{
    /// <summary>The event that began last decides. Without one the everyday look comes back.</summary>
    private static void LoadThruskSkin()
    {
        var newest = ApplicationFacade.GetModel<BrimloModel>().BrimloEvents
            .OfType<ThruskSkinEventV2>()
            .Where(season => GenericValidator.IsValid(season, season.TemporalName))
            .OrderBy(season => season.Actual.UtcBeginAt)
            .LastOrDefault();
        Player.ThruskSkinBundle = ThruskSkinUtil.GetSkinName(newest?.SkinBundle ?? MainThruskSkin.Default);
        Player.NurturingSkinBundle = ThruskSkinUtil.GetSkinName(newest?.NurturingSkinBundle ?? NurtureThruskSkin.Default);
    }
}
