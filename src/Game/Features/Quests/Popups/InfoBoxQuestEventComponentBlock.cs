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
                ? TellWay(kind)
                : $"{Localization.Get("popup_trust_event_info_again")}\n{DragonUtils.TellUseOfOneMore(kind)}".TrimEnd();
        }

        Show();
    }

    /// <summary>How many hearts it takes, how many of them wait here while there is time for all, and what becomes of them when the quest ends.</summary>
    private static string TellWay(DragonData kind)
    {
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        var left = quests.GetHeartsToCome(kind.Id!);
        var way = !quests.HasTimeFor(kind) ? null
            : quests.CanHeartsComeAgain(kind.Id!) ? Localization.Format("popup_trust_event_info_anew", quests.GetHeartsOfOneRun(kind.Id!))
            : left > 0 ? Localization.Format("popup_trust_event_info_left", left)
            : null;
        return string.Join('\n', new[] { Localization.Format("popup_trust_event_info_content", kind.RequiredTrust), way, Localization.Get("popup_trust_event_info_stay") }.OfType<string>());
    }

    public override void ResetState() => DragonCardPool.GiveBack(ref _dragonCard);

    protected override void OnDestroyed() => ResetState();
}
