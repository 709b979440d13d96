using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What all screens of buildings ask about upgrades.</summary>
public static class BuildingUtil
{
    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    private static long Now => ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;

    public static BuildingType GetGeneratorBuildingTypeForResource(ResourceType resource) => resource switch
    {
        ResourceType.Coin => BuildingType.Meadery,
        ResourceType.Fish => BuildingType.Fishery,
        _ => BuildingType.Invalid,
    };

    /// <summary>0 for a building that isn't there yet.</summary>
    public static int GetLevel(BuildingType type) => Player.BuildingsState.BuildingsLevels.GetValueOrDefault(type);

    /// <summary>None at the top level.</summary>
    public static IBuildingComponent? GetNextLevel(BuildingType type) => BuildingDatabase.Get().Get(type, GetLevel(type) + 1);

    /// <summary>What the resource's building does at the player's level of it; none while it is locked.</summary>
    public static Generator? GetGenerator(ResourceType resource) =>
        BuildingDatabase.Get().GetGenerator(resource, GetLevel(GetGeneratorBuildingTypeForResource(resource)))?.Generator;

    /// <summary>Whether the coins suffice is another question: the player is offered a way out.</summary>
    public static bool IsUpgradable(BuildingType type) =>
        Player.BuildingsState.BuildingsLevels.ContainsKey(type)
        && IsUpgradeAvailable(GetNextLevel(type), Player.GetCurrentLevel())
        && Player.DoesWorkAssignmentExist(BuildingType.None);

    public static bool HasCoinsForUpgrade(BuildingType type) => Player.GetResourceAmount(ResourceType.Coin) >= GetNextLevel(type)?.Upgrade?.Cost;

    /// <summary>Whether the player could have it upgraded now. An egg in its nest would end that.</summary>
    public static bool CanUpgradeBegin(BuildingType type) => IsUpgradable(type) && HasCoinsForUpgrade(type) && UpgradeObstacle.Find(type) == null;

    public static bool IsBuildingUpgrading(BuildingType type) => FindWorker(type) != null;

    /// <summary>Milliseconds; 0 when nothing is under way.</summary>
    public static long GetUpgradeTimeLeft(BuildingType type) =>
        FindWorker(type) is { } worker && GetNextLevel(type)?.Upgrade is { } next ? Math.Max(GetTimeLeft(worker, next), 0) : 0;

    /// <summary>Milliseconds until the worker is done, negative when that is past.</summary>
    public static long GetTimeLeft(BuildingsStateData.Assignment worker, Upgrade next) =>
        worker.GetTimeLeft(next, Now);

    public static long GetTimeSpentInSecond(this BuildingsStateData.Assignment worker) => (Now - worker.StartTime) / TimeModel.SecondsToMsLong;

    /// <summary>Minutes that the next upgrade takes.</summary>
    public static int GetUpgradeTime(BuildingType type) => GetNextLevel(type)?.Upgrade?.Time ?? 0;

    /// <summary>The one that the only builder works on; none while he is free.</summary>
    public static BuildingType? FindBuildingSite() =>
        Player.BuildingsState.WorkAssignments.Find(worker => worker.AssignedBuilding != (int)BuildingType.None) is { } busy ? (BuildingType)busy.AssignedBuilding : null;

    public static BuildingsStateData.Assignment? FindWorker(BuildingType type) =>
        Player.BuildingsState.WorkAssignments.Find(worker => worker.AssignedBuilding == (int)type);

    public static bool IsUpgradeAvailable(IBuildingComponent? next, int playerLevel) => playerLevel >= next?.Upgrade?.PlayerMinLevel;

    public static Color GetUpgradeButtonColor(IBuildingComponent? next, int playerLevel) =>
        next == null ? Swatches.Buttons.GetConfirmBlocked()
        : IsUpgradeAvailable(next, playerLevel) ? Swatches.Buttons.GetConfirmActive()
        : Swatches.Buttons.GetDefault();

    public static string GetUpgradeButtonText(BuildingType type, IBuildingComponent? next) =>
        IsBuildingUpgrading(type)
            ? Numbers.Fill(LocalizationManager.GetLocalizedValue("popup_speedup_content_runes_btn"), GetSpeedUpCost(type))
            : LocalizationManager.GetLocalizedValue(next == null ? "hatch_unlock_max_btn" : "global_upgrade_btn");

    /// <summary>What the button does is settled now, not when it is pressed.</summary>
    public static Action GetButtonAction(BuildingType type, Func<bool>? validationAction) =>
        IsBuildingUpgrading(type) ? () => ShowSpeedUpPopup(type) : () => ShowUpgradePopup(type, validationAction);

    public static ContextualButtonAttributes GenerateButtonAttributes(BuildingType type, Func<bool>? validationAction)
    {
        var (next, playerLevel) = (GetNextLevel(type), Player.GetCurrentLevel());
        return new ContextualButtonAttributes(
            next != null,
            GetUpgradeButtonText(type, next),
            GetButtonAction(type, validationAction),
            OnClickSortAction: null,
            GetUpgradeButtonColor(next, playerLevel),
            IsUpgradeAvailable(next, playerLevel),
            Obstacle: UpgradeObstacle.Find(type),
            Note: TellMissingLevel(next, playerLevel));
    }

    /// <summary>The button looks ready although the player still needs a level for it.</summary>
    private static string? TellMissingLevel(IBuildingComponent? next, int playerLevel) => next?.Upgrade is { PlayerMinLevel: var needed } && playerLevel < needed
        ? $"<sprite=10> {Numbers.Fill(LocalizationManager.GetLocalizedValue("global_unlock_player_lvl_btn"), needed)}"
        : null;

    public static void ShowUpgradePopup(BuildingType type, Func<bool>? validateAction)
    {
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<BuildingUpgradePopupHandler>(out var popup);
        (popup.BuildingType, popup.ValidateAction) = (type, validateAction);
    }

    /// <summary>0 for a building that isn't being upgraded, or not any more.</summary>
    public static int GetSpeedUpCost(BuildingType type) => GetUpgradeTimeLeft(type) is > 0 and var left ? OrvaneConfig.GetSpeedUpCost(left) : 0;

    /// <summary>Nothing is built where eggs or a pair are.</summary>
    public static bool IsNestTaken(BuildingType type) => type switch
    {
        BuildingType.Hatchery => Player.Hatchery.HasPendingHatch(),
        BuildingType.Breedery => Player.BreedSpots.Values.Any(static spot => spot.IsStarted),
        _ => false,
    };

    /// <summary>In milliseconds, until the last egg has hatched or the last pair is done.</summary>
    public static long GetNestTimeLeft(BuildingType type) => type switch
    {
        BuildingType.Hatchery => Player.Hatchery.Slots.Max(static slot => (long?)slot.GetTimeLeft()) ?? 0,
        BuildingType.Breedery => Player.BreedSpots.Values.Max(static spot => (long?)spot.TimeLeft) ?? 0,
        _ => 0,
    };

    public static void ShowSpeedUpPopup(BuildingType type) =>
        ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>().SpeedupUpgradeBuilding.Invoke(type);

    /// <summary>Feeds the progress bar that the screens share.</summary>
    public static void UpdateUpgradeProgressBar(BuildingType type, Action endTimerCallback)
    {
        var seconds = GetUpgradeTimeLeft(type) / TimeModel.SecondsToMsLong;
        var total = GetUpgradeTime(type) * 60f;
        var bus = ApplicationFacade.GetEventBus<NavigationEventBus>();
        bus.SetProgressBarTimer.Invoke(seconds, endTimerCallback);
        bus.SetProgressBarProgress.Invoke(total > 0 ? 1 - (seconds / total) : 1);
    }
}
