/*
 * Shows the player's energy beside a choice of count, and keeps the price on the button in step
 * with it. Whoever opens it sets TieredQuestEconomyData before OnShow runs, and reads Count once
 * the question is answered.
 */
using Kelvar.Data;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks how often the dragons shall fly out for eggs.</summary>
public sealed class ExplorationQuestAutoCompletePopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public TieredQuestEconomyData TieredQuestEconomyData { get; set; } = new();

    /// <summary>What the player has chosen.</summary>
    public int Count { get; private set; } = 1;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_auto_title");
        PopupView.Message.Show(Localization.Format("popup_auto_energy", ApplicationFacade.GetModel<PlayerModel>().GetResourceAmount(ResourceType.PuzzleEnergy)));
        PopupView.AutoCompletionQuest.Setup(TieredQuestEconomyData, OnCountChanged);
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ButtonText: GetButtonText()));
        PopupView.Close.Show();
        base.OnShow();
    }

    /// <summary>
    /// The price for all rounds together: a count of 3 at a cost of 10 shows 30.
    /// </summary>
    private string GetButtonText() => Localization.Format("popup_auto_btn", Count * TieredQuestEconomyData.EnergyCost);

    private void OnCountChanged(int count)
    {
        Count = count;
        PopupView.ConfirmationButton.SetText(GetButtonText());
    }
}
