/*
 * Sells a time of protection for runes. Offer opens the popup and ties the payment and the
 * UpsellProtection event to its question. OnShow then puts the offer together: after an attack it
 * tells of the losses and may add a button for a revenge, and below that stands either the length
 * of the protection or a countdown. The question can also end without a purchase, when the player
 * goes for the revenge or the season stops being active.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Offers some hours in which nobody can attack the player.</summary>
public sealed class ArenaProtectionUpsellPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public bool BeenAttacked { get; set; }

    public static void Offer(bool beenAttacked)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<ArenaProtectionUpsellPopupHandler>(out var popup);
        popup.BeenAttacked = beenAttacked;
        // The price is read when the payment is asked for, not when the popup opens.
        popup.Question.And(static () => Spend.Runes(ArenaModel.GetProtectionUpsellCost(), Localization.Get("shop_protection"))).Then(ApplicationFacade.GetEventBus<ArenaEventBus>().UpsellProtection.Invoke);
    }

    public override void OnShow()
    {
        var (arena, now) = (ApplicationFacade.GetModel<ArenaModel>(), ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp);
        var hours = OrvaneConfig.LoadedConfig?.ArenaMatchmakingConfig?.ProtectionDurationUpsell ?? 0;
        PopupView.Title.ShowWithLocalization(BeenAttacked ? "global_arena_protection_upsell_attacked_title" : "global_arena_protection_upsell_title");
        if (BeenAttacked)
        {
            ShowLosses(ArenaModel.FindUnseenLosses());
        }

        PopupView.CardContainer.ShowProtectionCard();
        // Protection that would outlast the season gets a warning: 8 hours offered 5 hours before
        // the season's end show the countdown to the downtime, 3 hours show the plain description.
        // The times are in milliseconds, the countdown in seconds.
        if (now + (hours * TimeModel.HoursToMsLong) > arena.SeasonData.SeasonEnd)
        {
            PopupView.InfoBox.InfoText.ShowCountdown(
                (arena.GameDowntime - now) * TimeModel.MsToSeconds, Localization.Get("global_arena_protection_upsell_warning_description"));
        }
        else
        {
            PopupView.InfoBox.InfoText.Show(Localization.Format("global_arena_protection_upsell_description", hours));
        }

        PopupView.InfoBox.Show();
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, null, Localization.Format("global_arena_protection_purchase_btn", ArenaModel.GetProtectionUpsellCost())));
        PopupView.Close.Show();
        base.OnShow();
        // The offer is withdrawn if the season ends while the popup is open.
        TakeBackWhen(() => arena.GetSeasonState() != ArenaSeasonState.Active, () => Question.End(Hindrance.Lost));
    }

    /// <summary>A revenge is offered on the latest whom the player can fight now. Whoever has a truce waits in the log.</summary>
    private void ShowLosses(List<ArenaBattleData> battles)
    {
        var arena = ApplicationFacade.GetModel<ArenaModel>();
        var open = battles.FindAll(arena.HasSecondChance);
        var next = open.Find(battle => !arena.HasTruce(battle));
        // Tells of the battle that can be avenged now, or else of the first loss. The hint added
        // to it has three cases: none when no loss allows a second chance, the one about a truce
        // when all that do are under one, and the one about revenge otherwise.
        if (DescribeLosses(battles, next ?? battles.FirstOrDefault()) is { } losses)
        {
            PopupView.Message.Show(open.Count == 0 ? losses : $"{losses} {Localization.Get(next == null ? "arena_attacked_truce" : "arena_attacked_revenge")}");
        }

        if (next != null)
        {
            PopupView.MultiButtons.ShowButtons([new(() => GoToRevenge(next), "global_arena_revenge_revenge", ButtonColor: Swatches.Buttons.GetDefault())]);
        }
    }

    /// <summary>The log behind it has the others whom the player may want to meet again. The arena may still be showing what the attacks have cost him.</summary>
    private void GoToRevenge(ArenaBattleData battle) => Answer(() =>
    {
        // The question is settled before the navigation starts. The log is opened first and the
        // battle's details after it, so that closing the details leaves the player in the log.
        Question.End(Hindrance.Declined);
        ApplicationFacade.GetManager<KelvarNavigationManager>().GoToView<ArenaLogsView>();
        ArenaLogInfoPopupHandler.Show(battle);
    });

    /// <summary>None where they cost no trophies. A name may still be on its way.</summary>
    private static string? DescribeLosses(List<ArenaBattleData> battles, ArenaBattleData? told)
    {
        // Losses are stored as negative numbers, so -8 and -12 become 20 lost trophies. A sum of
        // zero or a gain gives no text.
        var trophies = -battles.Sum(static battle => battle.TrophiesPlayer);
        if (told == null || trophies <= 0)
        {
            return null;
        }

        var name = ArenaModel.GetOpponentName(told.OpponentId, told.BotId, told.OpponentNoun, told.OpponentAdjective);
        // Without a name only the number is told. Three losses to opponents 7, 7 and 9 use the
        // text for several, three to opponent 7 the one for a single attacker.
        return name.Length == 0 ? Localization.Format("arena_attacked", trophies)
            : Localization.Format(battles.TrueForAll(battle => battle.OpponentId == told.OpponentId) ? "arena_attacked_by" : "arena_attacked_by_several", name, trophies);
    }
}
