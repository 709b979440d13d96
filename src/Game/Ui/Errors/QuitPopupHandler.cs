using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Asks whether the player really wants to leave.</summary>
public sealed partial class QuitPopupHandler : CorePopup
{
    [Authored] private TitleComponentBlock _title;

    public Action? OnStayAction { get; set; }

    private static ApplicationEventBus Application => ApplicationFacade.GetEventBus<ApplicationEventBus>();

    public void Show()
    {
        Application.OpenQuitPopup.Invoke();
        Open();
        _title.ShowWithLocalization("global_quit_title");
    }

    public void OnStay()
    {
        if (Close())
        {
            Application.CloseQuitPopup.Invoke();
            OnStayAction?.Invoke();
        }
    }

    public void OnQuit()
    {
        if (Close())
        {
            Application.CloseQuitPopup.Invoke();
            Stage.Current.AskToClose();
        }
    }

    /// <summary>Nothing that opens later covers it.</summary>
    protected override void OnFrame() => Transform.SetAsLastSibling();
}
