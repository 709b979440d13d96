using System.Collections;
using AudioSystem;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using Zodireru.Navigation;
using Zodireru.Toolbox;

namespace Kelvar;

/// <summary>Celebrates a new level of the player, with all that it opens.</summary>
public sealed class PlayerLevelUpPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public Payload LevelUpPayload { get; set; } = new(1);

    public bool FromBattle { get; set; }

    protected override Hindrance? Silence => null;

    /// <summary>After a battle the counters need their time first.</summary>
    public static Question ShowPopupDelayed(Payload payload, bool fromBattle) =>
        ShowPopup(payload, fromBattle, ApplicationFacade.GetModel<KelvarNavigationModel>().GetView<ZazAvadadTopBar>()?.LevelUpPopupDelay ?? 0);

    public static Question ShowPopup(Payload payload, bool fromBattle, float delay = 0)
    {
        var isSeen = new Question().Finally(LevelUp.CountGifts);
        RuntimeHook.StartRoutine(DelayPopup(payload, isSeen, fromBattle, delay));
        return isSeen;
    }

    public override void OnShow()
    {
        LevelUp.Remember(LevelUpPayload.Level);
        if (LevelUpPayload.Opens(Feature.Subscription))
        {
            ApplicationFacade.GetEventBus<ShopEventBus>().RefreshRunePromos.Invoke();
        }

        PopupView.PlayerLevelUpTitle.Show(LevelUpPayload);
        PopupView.PlayerLevelUpTitle.Celebrate(FromBattle);
        if (Describe() is { Length: > 0 } message)
        {
            PopupView.Message.Show(message);
        }

        PopupView.PlayerMainFeature.Show(
            LevelUpPayload, main: true, LevelUpPayload.Opens(Feature.Guild), LevelUpPayload.Opens(Feature.Subscription), LevelUpPayload.Opens(Feature.Arena));
        PopupView.PlayerMinorFeature.Show(LevelUpPayload, main: false, guildUnlock: false, vipUnlock: false, arenaUnlock: false);
        if (PopupView.PlayerMinorFeature.GiftsWithoutLine is { Count: > 0 } gifts)
        {
            PopupView.RewardBox.Show(gifts.Select(static gift => new RewardComponentBlock.ResourceReward(gift.Key, gift.Value)), randomizedRewards: false);
        }

        PopupView.ConfirmationButton.ShowButton(new(OnConfirmPopup, ButtonLocalizationKey: "global_ok"));
        PopupView.ConfirmationButton.Interactable = true;
        RebuildLayout();
        base.OnShow();
    }

    public void OnConfirmPopup() => ApplicationFacade.GetEventBus<ApplicationEventBus>().TryRateGame.Invoke(FinalClose);

    public void FinalClose() => OnConfirm();

    /// <summary>What none of the lines below can tell.</summary>
    private string Describe()
    {
        // The line of its higher limit finds no room at some levels.
        var energy = LevelUpPayload.HasFilledEnergy ? Numbers.Fill(LocalizationManager.GetLocalizedValue("level_up_energy_full"), LevelUpPayload.EnergyCapacity.Now) : "";
        var left = LevelUp.LeftInMail.Select(static left => FontUtil.GetFontIconStringFromResourceType(left.Key) + Numbers.Write(left.Value)).ToList();
        var mail = left.Count > 0 ? Numbers.Fill(LocalizationManager.GetLocalizedValue("level_up_in_mail"), string.Join(' ', left)) : "";
        var village = LevelUpPayload.LeadsHome ? LocalizationManager.GetLocalizedValue("level_up_to_village") : "";
        return string.Join('\n', new[] { energy, mail, village }.Where(static line => line.Length > 0));
    }

    private static IEnumerator DelayPopup(Payload payload, Question isSeen, bool fromBattle, float delay)
    {
        yield return delay > 0 ? new WaitForSeconds(delay) : null;
        ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.MessageCenter);
        ApplicationFacade.GetEventBus<AnalyticsEventBus>().PlayerLevelUp.Invoke();
        ApplicationFacade.GetManager<KelvarNavigationManager>().ShowPopup<PlayerLevelUpPopupHandler>(out var popup);
        popup.LevelUpPayload = payload;
        popup.Question = isSeen;
        popup.FromBattle = fromBattle;
        AudioPlayer.PlayOnce(AudioEvents.Miscellaneous.GetPlayerLevelUpPopup());
    }

    /// <param name="newLevel">The level that the player has now.</param>
    /// <param name="oldLevel">The level before the gain; several can be gained at once.</param>
    /// <param name="oldEnergy">What the player had before the gain, where that is known.</param>
    public static Payload GetLevelUpPayload(int newLevel, int oldLevel, int? oldEnergy = null)
    {
        var player = ApplicationFacade.GetModel<PlayerModel>();
        var payload = new Payload(newLevel)
        {
            OldLevel = oldLevel,
            EggCapacity = (player.GetEggCapacityAtLevel(oldLevel), player.GetEggCapacityAtLevel(newLevel)),
            RosterCapacity = (player.GetRosterCapacityAtLevel(oldLevel), player.GetRosterCapacityAtLevel(newLevel)),
            EnergyCapacity = (player.GetEnergyCapacityAtLevel(oldLevel), player.GetEnergyCapacityAtLevel(newLevel)),
            HasFilledEnergy = oldEnergy < player.GetEnergyCapacityAtLevel(oldLevel),
        };
        foreach (var reward in RewardsDatabase.Get().GetRewardsForId(OrvaneConfig.LoadedConfig?.PlayerConfig?.LevelUpRewardGuid))
        {
            if (reward.GetComponent<ResourceRewardData>() is { } resource)
            {
                payload.AddedResources[resource.ResourceType] =
                    payload.AddedResources.GetValueOrDefault(resource.ResourceType) + GetAmount(reward.GetComponent<RewardTypeData>()!, newLevel, oldLevel);
            }
        }

        for (var level = oldLevel + 1; level <= newLevel; level++)
        {
            BuildingDatabase.Get().GetUpgradesForLevel(level).ForEach(payload.Add);
        }

        // Of a house that has only just opened, that is enough to know.
        payload.UpgradeableBuildings.RemoveAll(payload.UnlockedBuildings.Contains);
        return payload;
    }

    /// <summary>An amount without a curve is granted once, however many levels were gained.</summary>
    private static int GetAmount(RewardTypeData reward, int newLevel, int oldLevel) => reward.Amount is { AmountType: AmountType.Curve }
        ? Enumerable.Range(oldLevel + 1, Math.Max(newLevel - oldLevel, 0)).Sum(level => RewardsDatabase.Get().ExtractAmount(reward, new LevelReached(level)))
        : reward.Amount?.MinAmount ?? 0;

    /// <summary>Capacities are pairs: at the old level, and at the new one.</summary>
    public sealed class Payload(int level)
    {
        public int Level { get; } = level;

        /// <summary>Several levels can be gained at once.</summary>
        public int OldLevel { get; init; } = level - 1;

        public (int Before, int Now) EggCapacity { get; init; }

        public (int Before, int Now) RosterCapacity { get; init; }

        public (int Before, int Now) EnergyCapacity { get; init; }

        /// <summary>Whether some was missing that the new level has brought back.</summary>
        public bool HasFilledEnergy { get; init; }

        /// <summary>Whether the player finds himself in the village next, where something has opened.</summary>
        public bool LeadsHome { get; set; }

        public Dictionary<ResourceType, int> AddedResources { get; } = [];

        /// <summary>Buildings that open.</summary>
        public List<BuildingType> UnlockedBuildings { get; } = [];

        /// <summary>Buildings that can be upgraded further, each once.</summary>
        public List<BuildingType> UpgradeableBuildings { get; } = [];

        public bool Opens(Feature feature) => PlayerModel.GetUnlockLevelForFeature(feature) is var level && OldLevel < level && level <= Level;

        internal void Add(Upgrade upgrade)
        {
            if (upgrade.Level <= 1)
            {
                UnlockedBuildings.Add(upgrade.BuildingType);
            }
            else if (!UpgradeableBuildings.Contains(upgrade.BuildingType))
            {
                UpgradeableBuildings.Add(upgrade.BuildingType);
            }
        }
    }
}
