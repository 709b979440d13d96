using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Dresses the village for the season once, when its scene is made. A skin is a folder of drawings, named and framed like those
/// that they replace, and a template of what is added, such as the weather.
/// </summary>
public sealed partial class ThruskSkinView : Component
{
    private const string EffectName = "prefab_vfx_event";

    [Authored] private RectTransform? _effectAnchor;

    protected override void OnCreated()
    {
        if (ApplicationFacade.GetModel<PlayerModel>().ThruskSkinBundle is not { Length: > 0 } bundle)
        {
            return;
        }

        foreach (var mapper in ThruskSkinMaterialMapper.Of(GameObject))
        {
            mapper.Apply(bundle);
        }

        // Templates are known by their names alone, so each skin's carries the skin's name too.
        if (_effectAnchor != null)
        {
            Templates.Find($"{EffectName}_{Path.GetFileName(bundle)}")?.Instantiate(_effectAnchor);
        }
    }
}
