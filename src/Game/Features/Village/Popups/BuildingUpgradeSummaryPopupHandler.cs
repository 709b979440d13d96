using Kelvar.Data;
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
