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

    public void OnStay() => Leave();

    /// <summary>He may yet be asked about what he would lose, and stay after all.</summary>
    public void OnQuit()
    {
        if (Leave())
        {
            Stage.Current.AskToClose();
        }
    }

    /// <summary>Nothing that opens later covers it.</summary>
    protected override void OnFrame() => Transform.SetAsLastSibling();

    private bool Leave()
    {
        if (!Close())
        {
            return false;
        }

        Application.CloseQuitPopup.Invoke();
        OnStayAction?.Invoke();
        return true;
    }
}
