using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Dresses the village for the season once, when its scene is made. A skin is a bundle of drawings, named and framed like those
/// that they replace, and a template of what is added, such as the weather.
/// </summary>
public sealed partial class ThruskSkinView : Component
{
    private const string EffectName = "prefab_vfx_event";

    [Authored] private RectTransform? _effectAnchor;

    /// <summary>Templates are known by their names alone, so each skin's carries the skin's name too.</summary>
    public static void AddWeather(AssetBundle skin, RectTransform anchor)
    {
        if (anchor.IsAlive)
        {
            skin.LoadAsset<GameObject>($"{EffectName}_{Path.GetFileName(skin.Name)}")?.Instantiate(anchor);
        }
    }

    protected override void OnCreated()
    {
        if (ApplicationFacade.GetModel<PlayerModel>().ThruskSkinBundle is { Length: > 0 } bundleName)
        {
            BundleManager.GetBundle(bundleName).AddFulfilled(Wear);
        }
    }

    /// <summary>A bundle that had to be downloaded may arrive after the scene has gone.</summary>
    private void Wear(AssetBundle skin)
    {
        if (!this.IsAlive)
        {
            return;
        }

        foreach (var mapper in ThruskSkinMaterialMapper.Of(GameObject))
        {
            mapper.Apply(skin);
        }

        if (_effectAnchor != null)
        {
            AddWeather(skin, _effectAnchor);
        }
    }
}
