using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Offers the first training of a baby, wherever the player has picked it for something that it is too small for.</summary>
public sealed class TrainingRequiredPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public PlayerDragonData CurrentDragonData { get; set; } = new();

    /// <returns>Whether it has been trained.</returns>
    public static Question Show(PlayerDragonData dragon)
    {
        var training = new Question();
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<TrainingRequiredPopupHandler>(out var popup);
        popup.CurrentDragonData = dragon;
        popup.Question.Then(() => ApplicationFacade.GetEventBus<NurturingEventBus>().RankUpDragon.Invoke(dragon.Uid, training)).Otherwise(training.End);
        return training;
    }

    public override void OnShow()
    {
        PopupView.Title.Show(LocalizationManager.GetLocalizedValue("popup_training_required_title"));
        PopupView.Message.Show(LocalizationManager.GetLocalizedValue("popup_training_required_content"));
        NurturingUtils.OfferTraining(PopupView, CurrentDragonData, OnConfirm);
        base.OnShow();
    }
}
