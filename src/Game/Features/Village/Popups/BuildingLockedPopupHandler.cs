using Kelvar.Data;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Says when a building or feature opens.</summary>
public sealed class BuildingLockedPopupHandler : PopupHandlerBase<GenericPopupView>
{
    /// <summary>As the player reads it.</summary>
    public string Title { get; set; } = "";

    public string Message { get; set; } = "";

    /// <summary>Below 1 when no level opens it.</summary>
    public int Level { get; set; }

    public override bool CanBackOut => true;

    public static void Show(BuildingType building) => Show(building, BuildingDatabase.Get().Get(building, 1)?.Upgrade?.PlayerMinLevel ?? 0);

    /// <param name="place">A building or a feature; its name finds the texts.</param>
    public static void Show(Enum place, int level)
    {
        var name = place.ToString().ToLowerInvariant();
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<BuildingLockedPopupHandler>(out var popup);
        popup.Title = LocalizationManager.GetLocalizedValue($"global_hub_{name}");
        popup.Message = LocalizationManager.GetLocalizedValue($"global_unlock_{name}_content");
        popup.Level = level;
    }

    public override void OnShow()
    {
        PopupView.Title.Show(Title);
        PopupView.Message.Show(Message);
        if (Level > 0)
        {
            PopupView.UnlockLevel.Show(Level);
        }

        PopupView.Close.Show();
        base.OnShow();
    }
}
