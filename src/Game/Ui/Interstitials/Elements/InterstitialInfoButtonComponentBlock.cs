using Kelvar.Data;

namespace Kelvar;

/// <summary>Opens the tooltip of the featured dragon. An offer has its cards for that.</summary>
public sealed class InterstitialInfoButtonComponentBlock : ComponentBlockBase, IInterstitialElement
{
    private DragonData? _dragon;

    public void Show(InterstitialElementInfo info)
    {
        _dragon = DragonDatabase.Get().GetDragonById(info.EventData.DragonId);
        GameObject.Active = _dragon != null && info.OptionalOffer == null;
    }

    public void OnInfoButton()
    {
        if (_dragon != null)
        {
            DragonTooltips.ShowMaxedWithCard(_dragon);
        }
    }

    public override void ResetState() => _dragon = null;
}
