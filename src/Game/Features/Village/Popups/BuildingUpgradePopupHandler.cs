using Kelvar.Core;
using Kelvar.Data;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Shows what the next level of a building brings, and what it takes.</summary>
public sealed class BuildingUpgradePopupHandler : PopupHandlerBase<GenericPopupView>
{
    /// <summary>Minutes after which a player misses the builder elsewhere.</summary>
    private const int LongWork = 60;

    private readonly BusConnections _connections = new();

    public BuildingUpgradePopupHandler() => RebuildLayoutOnShow = true;

    public BuildingType BuildingType { get; set; }

    /// <summary>The building's screen has the last word, if it wants one.</summary>
    public Func<bool>? ValidateAction { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        var level = BuildingUtil.GetLevel(BuildingType);
        var (current, next) = (BuildingDatabase.Get().Get(BuildingType, level), BuildingDatabase.Get().Get(BuildingType, level + 1));
        PopupView.Title.ShowWithLocalization("global_upgrade_btn");
        PopupView.Title.ShowLevel(level + 1);
        PopupView.BuildingUpgrade.Show(BuildingType, withNext: true);
        if (Describe(next) is { Length: > 0 } description)
        {
            PopupView.Message.Show(description);
        }

        if (next is GeneratorBuildingData { Generator: { } later } && current is GeneratorBuildingData { Generator: { } now })
        {
            PopupView.GeneratorStats.Show(now.ResourceType, now.ProductionPerHour, later.ProductionPerHour, now.PlayerStorage, later.PlayerStorage);
        }

        if (next?.Upgrade is { } upgrade)
        {
            PopupView.InfoBox.WaitTime.Show(Format("popup_wait_time_amt", StringUtil.GetDurationString(upgrade.Time * 60)));
            var isOpen = BuildingUtil.IsUpgradeAvailable(next, ApplicationFacade.GetModel<PlayerModel>().GetCurrentLevel());
            if (isOpen)
            {
                TellAboutBuilder(upgrade);
            }

            PopupView.InfoBox.Show();
            ShowButton(upgrade, isOpen);
        }

        _connections.Connect(ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>().BuildingUpgraded, OfferAnew);
        PopupView.Close.Show();
        base.OnShow();
    }

    public override void OnClose() => _connections.Dispose();

    private static string Format(string key, object value) => Numbers.Fill(LocalizationManager.GetLocalizedValue(key), value);

    /// <summary>Buildings that produce show their figures instead.</summary>
    private static string Describe(IBuildingComponent? next) => next switch
    {
        HatcheryBuildingData { Hatchery: { } hatchery } => SlotsDatabase.Get().GetEntityByName(hatchery.SpotUnlocked ?? "")?.GetComponent<SlotData>() is { } slot
            ? LocalizationManager.GetLocalizedValue($"hatch_unlock_{NameOf(slot.HatchType)}")
            : LocalizationManager.GetLocalizedValue($"hatch_unlock_{hatchery.HatchingCapacity}egg"),
        BreederyBuildingData => BuildingUpgradeDetail.GetBreederyUpgradeDescription(next: true, out _),
        MissionsBuildingData { Slot: { } slot } => LocalizationManager.GetLocalizedValue($"mission_unlock_home_{NameOf(slot.Character)}"),
        _ => "",
    };

    private void TellAboutBuilder(Upgrade upgrade)
    {
        if (BuildingUtil.FindBuildingSite() is { } site && BuildingUtil.GetUpgradeTimeLeft(site) is > 0 and var left)
        {
            PopupView.InfoBox.InfoText.ShowCountdown(left * TimeModel.MsToSeconds, LocalizationManager.GetLocalizedValue("popup_upgrade_builder_busy"));
        }
        else if (BuildingUtil.IsNestTaken(BuildingType))
        {
            TellAboutNests();
        }
        else if (DescribeWork(upgrade) is { Length: > 0 } note)
        {
            PopupView.InfoBox.InfoText.Show(note);
        }
    }

    /// <summary>Often a minute does what the player would pay runes for.</summary>
    private void TellAboutNests()
    {
        var demand = LocalizationManager.GetLocalizedValue("popup_upgrade_nest_taken");
        if (BuildingUtil.GetNestTimeLeft(BuildingType) is > 0 and var left)
        {
            PopupView.InfoBox.InfoText.ShowCountdown(left * TimeModel.MsToSeconds, $"{demand}\n{LocalizationManager.GetLocalizedValue("popup_upgrade_nest_wait")}", TellAboutNests);
        }
        else
        {
            PopupView.InfoBox.InfoText.Show(demand);
        }
    }

    /// <summary>What nobody can do while the builder is at work.</summary>
    private string DescribeWork(Upgrade upgrade)
    {
        string?[] keys = [GetRestKey(), upgrade.Time >= LongWork ? "popup_upgrade_others_rest" : null];
        return string.Join('\n', keys.OfType<string>().Select(LocalizationManager.GetLocalizedValue));
    }

    /// <summary>The Task Lodge stays open.</summary>
    private string? GetRestKey() => BuildingType switch
    {
        BuildingType.Hatchery => "popup_upgrade_hatchery_rests",
        BuildingType.Breedery => "popup_upgrade_breedery_rests",
        BuildingType.Meadery or BuildingType.Fishery => "popup_upgrade_generator_rests",
        _ => null,
    };

    private static string NameOf(Enum value) => value.ToString().ToLowerInvariant();

    /// <summary>The builder is free now.</summary>
    private void OfferAnew()
    {
        if (Close() != null)
        {
            BuildingUtil.ShowUpgradePopup(BuildingType, ValidateAction);
        }
    }

    private void ShowButton(Upgrade upgrade, bool isOpen)
    {
        // A busy builder can only be hurried, and among eggs or beside a pair he doesn't begin at all.
        var canBegin = BuildingUtil.FindBuildingSite() == null && !BuildingUtil.IsNestTaken(BuildingType);
        var color = canBegin ? Swatches.Buttons.GetConfirmActive() : Swatches.Buttons.GetDefault();
        PopupView.ConfirmationButton.ShowButton(isOpen
            ? new(() => OnUpgrade(upgrade), ButtonText: Format("popup_upgrade_content_coins_btn", upgrade.Cost), ButtonColor: color)
            : new(null, ButtonText: Format("global_unlock_player_lvl_btn", upgrade.PlayerMinLevel), ButtonColor: Swatches.Buttons.GetConfirmBlocked()));
        PopupView.ConfirmationButton.Interactable = true;
    }

    /// <summary>
    /// A busy builder comes first, and then missing coins: it would be a pity to pay for room at a place where he can't begin. Eggs and pairs
    /// are out of the way in a while without runes, too. Who hurries the builder finds the upgrade still on offer.
    /// </summary>
    private void OnUpgrade(Upgrade upgrade)
    {
        if (BuildingUtil.FindBuildingSite() != null)
        {
            Begin();
            return;
        }

        Spend.Coins(upgrade.Cost).Then(() =>
        {
            if (ValidateAction?.Invoke() != false)
            {
                Begin();
            }
        });
        Close();

        void Begin() => ApplicationFacade.GetEventBus<UpgradeBuildingEventBus>().UpgradeBuilding.Invoke(BuildingType);
    }
}
