using System.Collections;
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
        Show();
        if (DragonDatabase.Get().GetDragonById(dragonId) is { } kind)
        {
            _dragonCard = ApplicationFacade.GetResource<DragonCardPool>().Get();
            _dragonCard.PlaceUnder(_cardAnchor);
            _dragonCard.ShowMaxedDragon(kind);
            _dragonCard.GetOrCreateInspector().ReadyInspection(kind, DragonTooltips.ShowMaxedWithCard);
            if (ApplicationFacade.GetModel<PlayerModel>().Dragons.CountOwnedDragonOfSpecies(dragonId) == 0)
            {
                StartRoutine(KeepTellingWay(kind));
            }
            else
            {
                _message.Text = $"{Localization.Get("popup_trust_event_info_again")}\n{DragonUtils.TellUseOfOneMore(kind)}".TrimEnd();
            }
        }
    }

    /// <summary>The quest may end while the player reads.</summary>
    private IEnumerator KeepTellingWay(DragonData kind)
    {
        while (true)
        {
            _message.Text = TellWay(kind);
            yield return new WaitForSeconds(1);
        }
    }

    /// <summary>How many hearts it takes, how many of them wait here while there is time for all, and what becomes of them when the quest ends.</summary>
    private static string TellWay(DragonData kind)
    {
        var quests = ApplicationFacade.GetModel<TieredQuestsModel>();
        var left = quests.GetHeartsToCome(kind.Id!);
        var way = !quests.HasTimeFor(kind) ? null
            : quests.CanHeartsComeAgainForFree(kind.Id!) ? Localization.Format("popup_trust_event_info_anew", quests.GetHeartsOfOneRun(kind.Id!))
            : left > 0 ? Localization.Format("popup_trust_event_info_left", left)
            : null;
        return string.Join('\n', new[] { Localization.Format("popup_trust_event_info_content", kind.RequiredTrust), way, Localization.Get("popup_trust_event_info_stay") }.OfType<string>());
    }

    public override void ResetState() => DragonCardPool.GiveBack(ref _dragonCard);

    protected override void OnDestroyed() => ResetState();
}
