using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Puts dragon cards where a template has room for them.</summary>
internal static class CardAnchors
{
    /// <summary>An empty card of the global pool, which its owner gives back.</summary>
    public static DragonCardUI Fill(RectTransform anchor) => Place(ApplicationFacade.GetResource<DragonCardPool>().Get(), anchor);

    public static DragonCardUI Place(DragonCardUI card, RectTransform anchor)
    {
        card.PlaceUnder(anchor);
        card.Transform.SetAsLastSibling();
        return card;
    }
}
