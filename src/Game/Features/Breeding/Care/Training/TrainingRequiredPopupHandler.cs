using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Offers the first training of a baby, wherever the player has picked it for something that it is too small for.</summary>
public sealed class TrainingRequiredPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public PlayerDragonData CurrentDragonData { get; set; } = new();

    public Action? OnTrainSuccessCallback { get; set; }

    public Action? OnCloseCallback { get; set; }

    public override bool CanBackOut => true;

    public static void Show(PlayerDragonData dragon, Action onTrained, Action? onClose = null)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<TrainingRequiredPopupHandler>(out var popup);
        (popup.CurrentDragonData, popup.OnTrainSuccessCallback, popup.OnCloseCallback) = (dragon, onTrained, onClose);
    }

    public override void OnShow()
    {
        PopupView.Title.Show(LocalizationManager.GetLocalizedValue("popup_training_required_title"));
        PopupView.Message.Show(LocalizationManager.GetLocalizedValue("popup_training_required_content"));
        NurturingUtils.OfferTraining(PopupView, CurrentDragonData, OnYes);
        base.OnShow();
    }

    public void OnYes()
    {
        if (Close() != null)
        {
            ApplicationFacade.GetEventBus<NurturingEventBus>().RankUpDragon.Invoke(CurrentDragonData.Uid, OnTrainSuccessCallback);
        }
    }

    public override void OnClose()
    {
        OnCloseCallback?.Invoke();
        base.OnClose();
    }
}
