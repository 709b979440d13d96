/*
 * Fills the middle of the upsell popup, choosing by State which blocks are shown. SetupForState is
 * the way in, and the SetupFor methods write straight into PopupView; several end in ShowCapacity
 * or ShowInfoText, which fill one part of the InfoBox before they show the box itself. The scales
 * form also sets what the confirmation button says and does, so it has to run before that button
 * is drawn.
 */
using System.Globalization;
using Kelvar.Data;
using Zodireru.Mvc;

namespace Kelvar;

/// <content>What stands between title and button, by what is missing.</content>
public sealed partial class UpsellPopupHandler
{
    /// <summary>
    /// {0} is the icon and stands twice, {1} is the capacity now and {2} the later one: 500 and 800
    /// give MAX, icon, 500 and then MAX, icon, 800 in another colour.
    /// </summary>
    private const string StorageFormat = "<color=#FC5733>MAX{0}{1}<sprite=9><size=1.2em><color=#EFF658>MAX{0}{2}";
    private const float SpacerHeight = 35;

    private static void GoToExploration() => ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();

    private void SetupForState()
    {
        switch (State)
        {
            case PopupState.Resource:
                SetupForResources();
                break;
            case PopupState.EggCapacity:
                SetupForEggCapacity();
                break;
            case PopupState.RosterCapacity:
                SetupForRosterCapacity();
                break;
            case PopupState.DragonScales:
                SetupForDragonScales();
                break;
            // Storage of another resource matches no case, and there is no default, so nothing is
            // added for it.
            case PopupState.ResourceStorage when Capacity.ResourceType is ResourceType.Coin or ResourceType.Fish:
                SetupForResourceStorage(Capacity.ResourceType == ResourceType.Coin ? CapacityType.Meadery : CapacityType.Fishery);
                break;
            case PopupState.DragonCopy or PopupState.ShopCards:
                ShowInfoText();
                break;
        }
    }

    private void SetupForResources()
    {
        PopupView.ResourceList.Show(ResourceList);
        ShowInfoText();
    }

    private void SetupForEggCapacity()
    {
        PopupView.UpgradeCapacityUpsell.Show(CapacityType.Egg, Capacity.AmountToBeLost);
        ShowCapacity(CapacityType.Egg);
    }

    private void SetupForRosterCapacity()
    {
        PopupView.UpgradeCapacityUpsell.Show(CapacityType.Roster, Capacity.AmountToBeLost);
        // Equal capacities, such as 50 and 50, leave no growth to show, so an empty strip takes
        // the place of the box.
        if (Capacity.CurrentCapacity == Capacity.FutureCapacity)
        {
            PopupView.Buffer.Show(SpacerHeight);
        }
        else
        {
            ShowCapacity(CapacityType.Roster);
        }
    }

    /// <summary>Scales are won, not bought.</summary>
    private void SetupForDragonScales()
    {
        PopupView.Message.ShowWithLocalization("popup_not_enough_scales_content");
        (ButtonLocalizationKey, ButtonCallback, ShowConfirmButton) = ("popup_goto_exploration", GoToExploration, PlayButton.HasMap);
    }

    private void SetupForResourceStorage(CapacityType capacityType)
    {
        // The key is built from the member's name: Meadery gives popup_title_meadery_full, so
        // renaming a CapacityType member changes the key that is looked up.
        PopupView.Title.ShowWithLocalization($"popup_title_{capacityType.ToString().ToLowerInvariant()}_full");
        PopupView.UpgradeCapacityUpsell.Show(capacityType, Capacity.AmountToBeLost);
        var icon = FontUtil.GetFontIconStringFromResourceType(Capacity.ResourceType);
        PopupView.InfoBox.ResourceCapacity.Show(string.Format(CultureInfo.InvariantCulture, StorageFormat, icon, Capacity.CurrentCapacity, Capacity.FutureCapacity));
        PopupView.InfoBox.Show();
    }

    private void ShowCapacity(CapacityType capacityType)
    {
        PopupView.InfoBox.ExtraCapacity.ShowCapacity(Capacity, capacityType);
        PopupView.InfoBox.Show();
    }

    private void ShowInfoText()
    {
        PopupView.InfoBox.InfoText.Show(MessageLocalizationKey, MessageText);
        PopupView.InfoBox.Show();
    }
}
