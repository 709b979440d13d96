using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>Sends a battle to whoever shall play it again.</summary>
public sealed class ReportBattleLogsWindow : Component
{
    /// <summary>Opens a mail with the replay text.</summary>
    public void SendReplay() => UrlUtils.OpenURL(
        "mailto:?subject=Battle+Replay&body=" + Uri.EscapeDataString(ApplicationFacade.GetManager<BattleLogManager>().Replay.Text));
}
