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
        popup.Question.And(static () => Spend.Runes(ArenaModel.GetProtectionUpsellCost())).Then(ApplicationFacade.GetEventBus<ArenaEventBus>().UpsellProtection.Invoke);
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
        PopupView.InfoBox.InfoText.Show(now + (hours * TimeModel.HoursToMsLong) > arena.SeasonData.SeasonEnd
            ? Localization.Format("global_arena_protection_upsell_warning_description", TimeModel.GetFormattedMillisecondsTime(arena.GameDowntime - now))
            : Localization.Format("global_arena_protection_upsell_description", hours));
        PopupView.InfoBox.Show();
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, null, Localization.Format("global_arena_protection_purchase_btn", ArenaModel.GetProtectionUpsellCost())));
        PopupView.Close.Show();
        base.OnShow();
        TakeBackWhen(() => arena.GetSeasonState() != ArenaSeasonState.Active, () => Question.End(Hindrance.Lost));
    }

    private void ShowLosses(List<ArenaBattleData> battles)
    {
        if (DescribeLosses(battles) is { } losses)
        {
            PopupView.Message.Show(losses);
        }

        var arena = ApplicationFacade.GetModel<ArenaModel>();
        if (battles.FindAll(arena.HasSecondChance) is { Count: > 0 } open)
        {
            var next = open.Find(battle => !arena.HasTruce(battle));
            var caption = next == null ? "global_arena_revenge_truce" : "global_arena_revenge_revenge";
            PopupView.MultiVerticalButtons.ShowButtons([new(() => GoToRevenge(next!), caption, ButtonColor: Swatches.Buttons.GetDefault(), WhyNot: "global_arena_error_opponent_protected")]);
            PopupView.MultiVerticalButtons.ButtonGroups[0].Button.Interactable = next != null;
        }
    }

    /// <summary>The log behind it has the others whom the player may want to meet again. The arena may still be showing what the attacks have cost him.</summary>
    private void GoToRevenge(ArenaBattleData battle) => Answer(() =>
    {
        Question.End(Hindrance.Declined);
        ApplicationFacade.GetManager<KelvarNavigationManager>().GoToView<ArenaLogsView>();
        ArenaLogInfoPopupHandler.Show(battle);
    });

    /// <summary>None where they cost no trophies. A name may still be on its way.</summary>
    private static string? DescribeLosses(List<ArenaBattleData> battles)
    {
        var trophies = -battles.Sum(static battle => battle.TrophiesPlayer);
        if (trophies <= 0)
        {
            return null;
        }

        var last = battles[0];
        var name = ArenaModel.GetOpponentName(last.OpponentId, last.BotId, last.OpponentNoun, last.OpponentAdjective);
        return name.Length == 0 ? Localization.Format("arena_attacked", trophies)
            : Localization.Format(battles.TrueForAll(battle => battle.OpponentId == last.OpponentId) ? "arena_attacked_by" : "arena_attacked_by_several", name, trophies);
    }
}
