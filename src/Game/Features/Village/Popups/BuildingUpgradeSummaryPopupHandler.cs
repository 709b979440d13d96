using Kelvar.Data;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells once what a finished upgrade has brought.</summary>
public sealed class BuildingUpgradeSummaryPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public BuildingUpgradeSummaryPopupHandler() => RebuildLayoutOnShow = true;

    public BuildingType BuildingType { get; set; }

    public Action? OnContinue { get; set; }

    public override bool CanBackOut => true;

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

    /// <summary>Also when the player backs out: what the upgrade has brought waits for this to be revealed.</summary>
    public override void OnClose() => OnContinue?.Invoke();

    private void OnConfirm() => Close();
}
