using Kelvar.Battle;
using Kelvar.Core;

namespace Kelvar;

/// <summary>What the game reports about the player's behaviour. Who fires these events never depends on a listener.</summary>
public sealed class AnalyticsEventBus : EventBus
{
    /// <summary>Payload: stepCurrent.</summary>
    public readonly BusEvent<string> BootstrapStep = new();

    public readonly BusEvent BootstrapOnlineDatabaseDownloaded = new();
    public readonly BusEvent AutoPlayEnabled = new();
    public readonly BusEvent PlayerTurn = new();
    public readonly BusEvent WaveCompleted = new();
    public readonly BusEvent BattleLost = new();
    public readonly BusEvent BattleWon = new();
    public readonly BusEvent BattleFled = new();
    public readonly BusEvent BattleOutOfTurn = new();
    public readonly BusEvent<BattleDragonModel> BattleOnAbilityLaunched = new();
    public readonly BusEvent<BattleDragonModel> BattleOnDragonExhausted = new();
    public readonly BusEvent BattleContinueUsed = new();
    public readonly BusEvent PlayerLevelUp = new();
    public readonly BusEvent SettingsChanged = new();
    public readonly BusEvent RosterExpanded = new();

    /// <summary>Payload: id.</summary>
    public readonly BusEvent<string> BasicTutorialStep = new();

    public readonly BusEvent TutorialActivateStep = new();

    /// <summary>Payload: target.</summary>
    public readonly BusEvent<string> HudClick = new();

    /// <summary>Payload: duration.</summary>
    public readonly BusEvent<float> HudScroll = new();

    /// <summary>Payload: target, duration.</summary>
    public readonly BusEvent<string, float> HudPet = new();

    /// <summary>Payload: fileName.</summary>
    public readonly BusEvent<string> CdnAssetDownloadFinished = new();

    /// <summary>Payload: fileName.</summary>
    public readonly BusEvent<string> CdnAssetDownloadStarted = new();

    /// <summary>What happened, the megabytes a second, and the seconds.</summary>
    public readonly BusEvent<DownloadAssetsState, float, float> DownloadAllAssets = new();

    public readonly BusEvent IdfaStatusChanged = new();

    /// <summary>Payload: placementCategory, funnel, rewardId.</summary>
    public readonly BusEvent<PlacementCategory?, RewardVideoFunnel, string> RewardVideoInteract = new();

    /// <summary>Payload: team.</summary>
    public readonly BusEvent<IReadOnlyList<PlayerTeamData.Member>> DefenseTeamSet = new();
}
