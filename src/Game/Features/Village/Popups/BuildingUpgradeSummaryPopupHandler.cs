using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells once what a finished upgrade has brought.</summary>
public sealed class BuildingUpgradeSummaryPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public BuildingUpgradeSummaryPopupHandler() => RebuildLayoutOnShow = true;

    public BuildingType BuildingType { get; set; }

    /// <summary>Nothing is asked here.</summary>
    public override bool ClosesByTapBeside => true;

    /// <summary>What the upgrade has brought waits for this to be revealed, however the player closes it.</summary>
    protected override Hindrance? Silence => null;

    /// <summary>It stays news until the player has closed it himself: another screen or the end of the game may come before he can have read it.</summary>
    public static Question Show(BuildingType building)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<BuildingUpgradeSummaryPopupHandler>(out var popup);
        popup.BuildingType = building;
        return popup.Question.Then(() =>
        {
            // He may be home or inside before the server has answered.
            ApplicationFacade.GetModel<PlayerModel>().BuildingsState.NoteUpgradeSeen(building);
            ApplicationFacade.GetEventBus<BuildingEventBus>().EnterBuilding.Invoke(building, null);
        });
    }

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization($"global_level_up_unlock_{BuildingType.ToString().ToLowerInvariant()}_upgrade");
        PopupView.Title.ShowLevel(BuildingUtil.GetLevel(BuildingType));
        PopupView.BuildingUpgrade.Show(BuildingType);
        PopupView.BuildingUpgradeSummary.Show(BuildingType);
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ButtonLocalizationKey: "global_ok"));
        PopupView.ConfirmationButton.Interactable = true;
        base.OnShow();
    }

    /// <summary>What follows is to be seen, so that it waits until the popup has left.</summary>
    public override void OnConfirm() => Close();
}
