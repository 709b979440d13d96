using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The card of an event's dragon, as strong as it can become.</summary>
public sealed partial class InfoBoxQuestEventComponentBlock : ComponentBlockBase
{
    [Authored] private RectTransform _cardAnchor;

    private DragonCardUI? _dragonCard;

    public void Show(string dragonId)
    {
        ResetState();
        if (DragonDatabase.Get().GetDragonById(dragonId) is { } kind)
        {
            _dragonCard = ApplicationFacade.GetResource<DragonCardPool>().Get();
            _dragonCard.PlaceUnder(_cardAnchor);
            _dragonCard.ShowMaxedDragon(kind);
            _dragonCard.GetOrCreateInspector().ReadyInspection(kind, DragonTooltips.ShowMaxedWithCard);
        }

        Show();
    }

    public override void ResetState() => DragonCardPool.GiveBack(ref _dragonCard);

    protected override void OnDestroyed() => ResetState();
}
