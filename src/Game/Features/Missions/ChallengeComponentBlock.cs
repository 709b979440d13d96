/*
 * Shows the chests of two difficulties and reports the chosen one through OnChallengeSelected.
 * ChallengePopupHandler sets that callback and then calls ShowForDifficulties, which keeps both
 * difficulties for the buttons. The offer of a membership leads to the tougher challenge once the
 * purchase is done. ResetState drops the callback, so it has to be set again before the next use.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Two chests to choose from, and for those who could become members the chest that members get.</summary>
public sealed partial class ChallengeComponentBlock : ComponentBlockBase
{
    [Authored] private DifficultyGroup _easierGroup;
    [Authored] private DifficultyGroup _tougherGroup;
    [Authored] private DifficultyGroup _vipGroup;
    [Authored] private GameObject _vipChest;

    private MissionDifficulty _easier;
    private MissionDifficulty _tougher;

    public Action<MissionDifficulty>? OnChallengeSelected { get; set; }

    public void ShowForDifficulties(MissionDifficulty a, MissionDifficulty b)
    {
        (_easier, _tougher) = (a, b);
        // Members already see their own contents in the two chests, and where the feature is
        // closed there is nothing to offer.
        _vipChest.Active = !ShopUtil.IsMember && ApplicationFacade.GetModel<PlayerModel>().IsFeatureOpen(Feature.Subscription);
        Show();
        _easierGroup.Setup(a, ShopUtil.IsMember, forceVip: false);
        _tougherGroup.Setup(b, ShopUtil.IsMember, forceVip: false);
        // The same difficulty as the tougher chest, but with the members' contents, so that the
        // two can be compared.
        _vipGroup.Setup(b, isVip: false, forceVip: true);
    }

    public void OnEasierChallenge() => OnChallengeSelected?.Invoke(_easier);

    public void OnTougherChallenge() => OnChallengeSelected?.Invoke(_tougher);

    /// <summary>
    /// Hands over OnTougherChallenge as the callback, so whoever joins here has chosen the tougher
    /// missions without another tap.
    /// </summary>
    public void OnVipOffer() => ApplicationFacade.GetEventBus<SubscriptionEventBus>().ShowSubscriptionPopup.Invoke(SubscriptionPurchaseEntryPoint.Duties, OnTougherChallenge);

    public override void ResetState()
    {
        OnChallengeSelected = null;
        _easierGroup.Reset();
        _tougherGroup.Reset();
    }

    /// <summary>A chest with what is in it, its price in keys and its button.</summary>
    public sealed partial class DifficultyGroup
    {
        [Authored] private MissionChest _chest;

        /// <summary>Two chests side by side are compared by it.</summary>
        [Authored] private RewardComponentBlock? _contents;
        [Authored] private Label _keysText;
        [Authored] private Label _buttonText;
        [Authored] private GameObject? _vipBorder;

        /// <summary>
        /// Either flag brings the members' chest and contents. They differ in the rest: forceVip
        /// turns the button into an invitation to join, isVip shows the border.
        /// </summary>
        public void Setup(MissionDifficulty difficulty, bool isVip, bool forceVip)
        {
            _chest.Show(difficulty, isVip || forceVip);
            _contents?.Show(FindContents(MissionsModel.GetChestReward(difficulty, isVip || forceVip)), randomizedRewards: false);
            _keysText.Text = Localization.Format("mission_next_challenge_required_keys", MissionsModel.GetChest(difficulty)?.RequiredKeys);
            _buttonText.Text = Localization.Get(forceVip ? "global_vip_join_btn" : $"mission_next_challenge_{difficulty}_btn".ToLowerInvariant());
            _vipBorder?.Active = isVip;
        }

        public void Reset() => _contents?.ResetState();

        /// <summary>
        /// Goes down two levels, from the chest to its rewards and from each of them to what it
        /// finally holds, because the block shows single items with amounts.
        /// </summary>
        private static IEnumerable<RewardComponentBlock.EntityReward> FindContents(Entity? chest) =>
            from part in RewardsDatabase.Get().GetRewardsForId(chest?.Guid)
            from content in RewardsDatabase.Get().FlattenRewards(part.Guid)
            select new RewardComponentBlock.EntityReward(content.Key, (int)content.Value);
    }
}
