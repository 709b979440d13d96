using Kelvar.Core;
using Kelvar.Core.Chains;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>The state of the whole application.</summary>
public sealed class ApplicationModel : IModel
{
    /// <summary>Milliseconds by which the account's time differs from the network's.</summary>
    public long TimeOffset { get; set; }

    /// <summary>The steps of the boot that the loading bar follows.</summary>
    public Chain? BootChain { get; set; }

    public bool ModelsBound { get; set; }

    public bool DatabasesLoaded { get; set; }

    /// <summary>The version that the game server told when the session began.</summary>
    public string ServerExtensionVersion { get; set; } = "";

    /// <summary>Lets a routine wait for the end of the login, also when it has long ended.</summary>
    public BusEvent.YieldInstruction? LoginWaitInstruction { get; set; }

    /// <summary>Lets a routine wait until all models are filled.</summary>
    public BusEvent.YieldInstruction? ModelsReadyInstruction { get; set; }

    /// <summary>On a desktop the game shows its reminders itself, and needs nobody's leave.</summary>
    public LocalNotificationStatus NotificationsStatus { get; set; } = LocalNotificationStatus.Authorized;

    /// <summary>The template of the landscape behind the loading screen of the map.</summary>
    public GameObject? RegionLoadingImage { get; set; }

    /// <summary>Held by whatever is open over a battle that has to wait.</summary>
    public LeasedSwitch BattlePause { get; } = new();

    public bool BattlePaused => BattlePause.IsHeld;

    /// <summary>Set where the player has a reason to be pleased; the next quiet moment may ask for a rating.</summary>
    public bool NeedsToRateApp { get; set; }

    public bool ShowInterstitials { get; set; }

    /// <summary>The running download of all bundles.</summary>
    public AggregatePromise? DownloadPromise { get; set; }

    /// <summary>Its size in megabytes.</summary>
    public decimal DownloadSize { get; set; }

    /// <summary>Whether the player's game was fetched since the boot began.</summary>
    public bool FirstGetGameDone { get; set; }

    public void Clear()
    {
        TimeOffset = 0;
        BootChain = null;
        ModelsBound = false;
        LoginWaitInstruction = null;
        ModelsReadyInstruction = null;
        RegionLoadingImage = null;
        NeedsToRateApp = false;
        DownloadPromise = null;
        DownloadSize = 0;
        FirstGetGameDone = false;
    }
}
