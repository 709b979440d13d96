using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The card of an event's dragon, as strong as it can become, and what its heart is for.</summary>
public sealed partial class InfoBoxQuestEventComponentBlock : ComponentBlockBase
{
    [Authored] private RectTransform _cardAnchor;
    [Authored] private Label _message;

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
            _message.Text = ApplicationFacade.GetModel<PlayerModel>().Dragons.CountOwnedDragonOfSpecies(dragonId) == 0
                ? Localization.Get("popup_trust_event_info_content")
                : $"{Localization.Get("popup_trust_event_info_again")}\n{DragonUtils.TellUseOfOneMore(kind)}".TrimEnd();
        }

        Show();
    }

    public override void ResetState() => DragonCardPool.GiveBack(ref _dragonCard);

    protected override void OnDestroyed() => ResetState();
}
