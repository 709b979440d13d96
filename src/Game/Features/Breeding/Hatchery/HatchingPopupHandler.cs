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

    public override void OnShow()
    {
        PopupView.Title.Show(HatchingSlotInfos.GetTitle(SlotData));
        PopupView.Nest.Show(SlotData.HatchType);
        PopupView.Message.Show(HatchingSlotInfos.GetMessage(SlotData));

        var box = PopupView.InfoBox;

        // What the player has only matters when it is too little. The egg of the lesson is given to him as he lays it.
        var isGift = ApplicationFacade.GetModel<TutorialsModel>().IsInHatcheryTutorial();
        var isEnough = isGift || Resources.TrueForAll(static cost => cost.AvailableAmount >= cost.Amount);
        box.Title.ShowWithLocalization(isGift ? "hatch_gift_title" : isEnough ? "hatch_not_enough_egg_title" : "hatch_eggs_owned_needed");
        box.Requirements.Show(isEnough ? Resources.Select(static cost => cost with { AvailableAmount = RewardComponentBlock.NoAmount }) : Resources, randomizedRewards: true);
        box.Splitter.Show();
        box.WaitTime.Show(Numbers.Fill(GetLocalizedValue("hatch_wait_time_amt"), StringUtil.GetDurationString(SlotData.UseTime)));
        box.Show();

        var text = SlotData.UseCosts?.Find(static cost => cost.ResourceType == ResourceType.Coin) is { } coins
            ? Numbers.Fill(GetLocalizedValue("hatch_start_cost_btn"), coins.Amount)
            : GetLocalizedValue("hatch_start_btn");
        PopupView.ConfirmationButton.ShowButton(new(OnConfirm, null, text, isEnough ? Swatches.Buttons.GetConfirmActive() : Swatches.Buttons.GetDefault()));
        PopupView.ConfirmationButton.Interactable = true;
        PopupView.Close.Show();
        base.OnShow();
    }
}
