using Kelvar.Data;
using OmbrelNet.Localization;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Asks how often the dragons shall fly out for eggs.</summary>
public sealed class ExplorationQuestAutoCompletePopupHandler : PopupHandlerBase<GenericPopupView>
{
    public TieredQuestEconomyData TieredQuestEconomyData { get; set; } = new();

    /// <summary>Gets the number that was chosen.</summary>
    public Action<int>? ConfirmCallback { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_auto_title");
        PopupView.AutoCompletionQuest.Setup(TieredQuestEconomyData, count => PopupView.ConfirmationButton.SetText(GetButtonText(count)));
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ButtonText: GetButtonText(1)));
        PopupView.Close.Show();
        base.OnShow();
    }

    private string GetButtonText(int count) =>
        Numbers.Fill(LocalizationManager.GetLocalizedValue("popup_auto_btn"), count * TieredQuestEconomyData.EnergyCost);

    private void OnConfirm()
    {
        var count = PopupView.AutoCompletionQuest.RepetitionCount;
        if (Close() != null)
        {
            ConfirmCallback?.Invoke(count);
        }
    }
}
