using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>Tells what an egg in a nest takes, and asks whether to begin.</summary>
public sealed class HatchingPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    public SlotData SlotData { get; set; } = new();

    /// <summary>All that it costs but the coins, which stand on the button.</summary>
    public List<RewardComponentBlock.ResourceReward> Resources { get; set; } = [];

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public override void OnShow()
    {
        PopupView.Title.Show(HatchingSlotInfos.GetTitle(SlotData));
        PopupView.Nest.Show(SlotData.HatchType);
        PopupView.Message.Show(HatchingSlotInfos.GetMessage(SlotData));

        var box = PopupView.InfoBox;

        // What the player has only matters when it is too little. The egg of the lesson is given to him as he lays it.
        var isGift = ApplicationFacade.GetModel<TutorialsModel>().IsInHatcheryTutorial();
        var missing = isGift ? 0 : Resources.Sum(static cost => Math.Max(cost.Amount - cost.AvailableAmount, 0));
        box.Title.Show(missing == 0 ? GetLocalizedValue(isGift ? "hatch_gift_title" : "hatch_not_enough_egg_title")
            : Numbers.Fill(GetLocalizedValue(missing == 1 ? "hatch_eggs_missing_one" : "hatch_eggs_missing"), missing));
        box.Requirements.Show(missing == 0 ? Resources.Select(static cost => cost with { AvailableAmount = RewardComponentBlock.NoAmount }) : Resources, randomizedRewards: true);
        box.Splitter.Show();
        box.WaitTime.Show(missing > 0 ? GetLocalizedValue("hatch_eggs_source")
            : Numbers.Fill(GetLocalizedValue(isGift ? "hatch_wait_time_amt" : ChooseWaitKey()), StringUtil.GetDurationString(SlotData.UseTime)));
        box.Show();

        var coins = SlotData.UseCosts?.Find(static cost => cost.ResourceType == ResourceType.Coin);
        var text = coins == null ? GetLocalizedValue("hatch_start_btn") : Numbers.Fill(GetLocalizedValue("hatch_start_cost_btn"), coins.Amount);

        // No coins make up for an egg, so the button doesn't shine as if they did. A tap still tells what is missing.
        var color = missing > 0 ? Swatches.Buttons.GetConfirmBlocked()
            : Player.GetResourceAmount(ResourceType.Coin) < coins?.Amount ? Swatches.Buttons.GetDefault()
            : Swatches.Buttons.GetConfirmActive();
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, null, text, color));
        PopupView.ConfirmationButton.Interactable = true;
        PopupView.Close.Show();
        base.OnShow();
    }

    /// <summary>Several open nests look as if all could be used at once.</summary>
    private string ChooseWaitKey()
    {
        var delaysUpgrade = BuildingUtil.CanUpgradeBegin(BuildingType.Hatchery);
        var closesOthers = Player.GetHatchingCapacity() == 1 && SlotsDatabase.Get().HatcherySlotUnlockLevel.Values.Count(static level => level <= BuildingUtil.GetLevel(BuildingType.Hatchery)) > 1;
        return (closesOthers, delaysUpgrade) switch
        {
            (true, true) => "hatch_wait_time_no_other_no_upgrade",
            (true, false) => "hatch_wait_time_no_other",
            (false, true) => "hatch_wait_time_no_upgrade",
            _ => "hatch_wait_time_amt",
        };
    }
}
