using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Stands over everything while the game waits for its server.</summary>
public sealed partial class ReconnectionPopupHandler : CorePopup
{
    [Authored] private TitleComponentBlock _title;

    public void Show()
    {
        Open();
        ApplicationFacade.GetEventBus<NurturingEventBus>().UnlockUi.Invoke();
    }

    public void CloseReconnectPopup() => Close();

    public void SetReconnectingText() => _title.ShowWithLocalization("global_reconnect");

    public void SetProcessingText() => _title.ShowWithLocalization("global_loading");
}
