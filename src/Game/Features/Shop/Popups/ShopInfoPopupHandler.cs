/*
 * Fills a generic popup with a title, a message and a box of the rewards that a section may give.
 * The properties are read in OnShow, so they must be set before it. RewardUtil turns the reward
 * ids into kinds of rewards, and GetName gives each of them the name shown with it.
 */
using Kelvar.Data;
using Social;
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
        // Adds to the list that it is given, which is why an empty one is made for each showing.
        RewardUtil.SetupReward(rewards, RewardId, ShowProtection);
        // Kinds that compare as equal are shown once, however many of the rewards contain them.
        // This happens before the names are added.
        PopupView.RewardBox.Show(rewards.Distinct().Select(static reward => new RewardComponentBlock.NamedReward(reward, GetName(reward))), randomizedRewards: false);
        PopupView.Close.Show();
        base.OnShow();
    }

    /// <summary>
    /// The case for one resource type must stay above the general one for resources, which would
    /// take it otherwise. Other resources are named as for an amount of 2, since the popup tells no
    /// number. A kind not listed here gets an empty name instead of an exception.
    /// </summary>
    private static string GetName(RewardComponentBlock.BaseReward reward) => reward switch
    {
        RewardComponentBlock.Protection => Localization.Get("shop_protection"),
        RewardComponentBlock.RandomScaleReward => Localization.Get("reward_scale"),
        RewardComponentBlock.RandomSheepReward => Localization.Get("dragon_species_shp"),
        RewardComponentBlock.RandomDragonReward => Localization.Get("reward_dragon_one"),
        RewardComponentBlock.TrustReward => Localization.Get("nur_stat_trust"),

        // The arena has one kind of them, whose whole name is too long for its place.
        RewardComponentBlock.ResourceReward { Type: ResourceType.DragonTokenPremium } => Localization.Get("reward_token"),
        RewardComponentBlock.ResourceReward resource => LocalizationUtils.GetShortNameOfAmount(resource.Type, 2),
        _ => "",
    };
}
