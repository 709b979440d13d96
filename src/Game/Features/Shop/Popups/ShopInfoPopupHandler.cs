using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Tells what a section of the arena's shop may have.</summary>
public sealed class ShopInfoPopupHandler : PopupHandlerBase<GenericPopupView>
{
    public string TitleLocalizationKey { get; set; } = "";

    public string MessageLocalisedKey { get; set; } = "";

    public IReadOnlyList<string> RewardId { get; set; } = [];

    public bool ShowProtection { get; set; }

    public override bool CanBackOut => true;

    public override void OnShow()
    {
        PopupView.Title.ShowWithLocalization(TitleLocalizationKey);
        PopupView.Message.ShowWithLocalization(MessageLocalisedKey);
        var rewards = new List<RewardComponentBlock.BaseReward>();
        RewardUtil.SetupReward(rewards, RewardId, ShowProtection);
        PopupView.RewardBox.Show(rewards, randomizedRewards: false);
        PopupView.Close.Show();
        base.OnShow();
    }
}
