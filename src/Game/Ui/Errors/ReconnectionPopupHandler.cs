using Kelvar.Engine;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Stands over everything while the game waits for its server.</summary>
public sealed partial class ReconnectionPopupHandler : CorePopup
{
    /// <summary>Seconds after which the player need not wait any longer.</summary>
    private const float Patience = 15;

    [Authored] private TitleComponentBlock _title;
    [Authored] private GameObject _waysOut;

    private float _waited;

    public void Show()
    {
        _waited = IsOpen ? _waited : 0;
        _waysOut.Active = _waited >= Patience;
        Open();
    }

    public void CloseReconnectPopup() => Close();

    public void SetReconnectingText() => _title.ShowWithLocalization("global_reconnect");

    public void SetProcessingText() => _title.ShowWithLocalization("global_loading");

    /// <summary>Gives the silent session up, or begins anew when there is none.</summary>
    public void OnRetry()
    {
        _waited = 0;
        if (ApplicationFacade.GetService<IGameServer>() is { IsConnected: true } server)
        {
            server.Disconnect(new DisconnectionTimeOutException());
        }
        else
        {
            Startup.DoRebootstrap();
        }
    }

    public void OnQuit() => Stage.Current.Quit();

    protected override void OnFrame()
    {
        _waited += FrameTime.UnscaledDeltaTime;
        _waysOut.Active = _waited >= Patience;
    }
}
