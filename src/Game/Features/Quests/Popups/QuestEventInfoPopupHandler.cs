/*
 * Opens the shared popup for one dragon and fills its title, info box and close button; the box
 * looks the dragon up by the id. OnShow reads DragonId, so it must not run before Show has
 * assigned it.
 */
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Presents the dragon whose trust an event's quest line builds.</summary>
public sealed class QuestEventInfoPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string DragonId { get; set; } = "";

    public override bool CanBackOut => true;

    public static void Show(string dragonId)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<QuestEventInfoPopupHandler>(out var popup);
        popup.DragonId = dragonId;
    }

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization("popup_trust_event_info_title");
        PopupView.InfoBoxQuestEvent.Show(DragonId);
        PopupView.Close.Show();
        base.OnShow();
    }
}
