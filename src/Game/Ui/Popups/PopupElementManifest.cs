/*
 * Holds the templates from which popups are put together; the blocks on screen are pooled
 * instances, never these. PopupElementPoolRegistry keys its pools by template, and a view keeps
 * one instance for each, so asking twice for the same template in one popup yields the same block.
 * The order here doesn't place anything: a block stands where its handler's calls put it. A
 * template may be registered only once, or the registry throws when it is built.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The block templates of the generic popup. A feature adds its blocks here.</summary>
public sealed partial class PopupElementManifest : ElementManifest
{
    /// <summary>
    /// Shares its type with Illustration, but pools go by template and not by type, so one popup
    /// can hold both at once.
    /// </summary>
    [Authored] public ImageComponentBlock Header { get; set; }
    [Authored] public ImageComponentBlock Illustration { get; set; }
    [Authored] public TitleComponentBlock Title { get; set; }
    [Authored] public AutoCompletionQuestComponentBlock AutoCompletionQuest { get; set; }
    [Authored] public ChallengeComponentBlock Challenge { get; set; }
    /// <summary>
    /// YesNoPopupHandler shows this only when it has no illustration, so the two take the same
    /// place between title and message.
    /// </summary>
    [Authored] public ObjectComponentBlock Splitter { get; set; }
    [Authored] public InputComponentBlock Input { get; set; }
    [Authored] public TextComponentBlock Message { get; set; }
    [Authored] public WeekDaysComponentBlock WeekDays { get; set; }
    [Authored] public UnlockLevelComponentBlock UnlockLevel { get; set; }
    [Authored] public ObjectComponentBlock Spinner { get; set; }
    [Authored] public AnchorComponentBlock Grid { get; set; }
    [Authored] public RankUpComponentBlock RankUp { get; set; }
    [Authored] public NestComponentBlock Nest { get; set; }
    [Authored] public BreedingComponentBlock BreedingBlock { get; set; }
    [Authored] public BreedingOddsComponentBlock BreedingOdds { get; set; }
    [Authored] public DefenseTeamReleaseComponentBlock DefenseTeamRelease { get; set; }
    [Authored] public ArenaLogInfoComponentBlock ArenaLog { get; set; }

    [Authored] public ArenaLeaderboardRewardsComponentBlock ArenaLeaderboardRewards { get; set; }

    [Authored] public ArenaWinStreakUpsellComponentBlock ArenaWinStreak { get; set; }

    [Authored] public InfoBoxComponentBlock InfoBox { get; set; }
    [Authored] public InfoBoxQuestEventComponentBlock InfoBoxQuestEvent { get; set; }
    /// <summary>
    /// On a dragon's new level this appears only if the level-up information names a dragon.
    /// </summary>
    [Authored] public LevelProgressComponentBlock Progress { get; set; }
    /// <summary>
    /// Shown for a rank gained, and also for none, except in the basic tutorial, where it is left
    /// out.
    /// </summary>
    [Authored] public AbilityComponentBlock Ability { get; set; }
    [Authored] public RewardComponentBlock RewardBox { get; set; }

    [Authored] public LootBagBlock LootBag { get; set; }
    [Authored] public DragonSelectionComponentBlock DragonSelection { get; set; }
    [Authored] public TagTitleComponentBlock TagTitle { get; set; }
    [Authored] public TagListComponentBlock TagList { get; set; }
    [Authored] public TrustBoostComponentBlock TrustBoost { get; set; }
    [Authored] public TrustBoostBannerComponentBlock TrustBoostBanner { get; set; }
    [Authored] public ObjectComponentBlock TrustBoostImage { get; set; }
    [Authored] public BasicSettingsComponentBlock BasicSettings { get; set; }
    [Authored] public AlphaRuleComponentBlock AlphaRule { get; set; }
    [Authored] public WorldAlphaConnectingComponentBlock WorldAlphaConnecting { get; set; }
    [Authored] public AlphaLeaderboardComponentBlock AlphaLeaderboard { get; set; }
    [Authored] public AlphaLogComponentBlock AlphaLog { get; set; }
    [Authored] public ConfirmationButtonBlock ConfirmationButton { get; set; }
    /// <summary>
    /// The first button answers yes, the second ends the question as Declined; closing
    /// YesNoPopupHandler's popup without either ends it as Lost.
    /// </summary>
    [Authored] public YesNoButtonBlock YesNoButtons { get; set; }
    [Authored] public MultiButtonBlock MultiButtons { get; set; }
    /// <summary>
    /// Has the type of MultiButtons but needs a template of its own: the same one in both would be
    /// a duplicate key for the registry.
    /// </summary>
    [Authored] public MultiButtonBlock MultiVerticalButtons { get; set; }
    /// <summary>
    /// InfoPopupHandler always asks for it, YesNoPopupHandler only with ShowClose, since its
    /// buttons already lead out.
    /// </summary>
    [Authored] public ObjectComponentBlock Close { get; set; }
    [Authored] public ObjectComponentBlock CustomClose { get; set; }
    [Authored] public TextComponentBlock ErrorCode { get; set; }
    [Authored] public TimerComponentBlock Timer { get; set; }
    [Authored] public ObjectComponentBlock RateMe { get; set; }

    [Authored] public ObjectComponentBlock ColorWheel { get; set; }
    [Authored] public ObjectComponentBlock DownloadPanel { get; set; }
    [Authored] public BufferComponentBlock Buffer { get; set; }
    [Authored] public ScrollListComponentBlock ScrollingList { get; set; }
    [Authored] public BuildingUpgradeComponentBlock BuildingUpgrade { get; set; }
    [Authored] public GeneratorStatsComponentBlock GeneratorStats { get; set; }
    [Authored] public BuildingUpgradeSummaryComponentBlock BuildingUpgradeSummary { get; set; }
    [Authored] public PlayerLevelUpTitleComponentBlock PlayerLevelUpTitle { get; set; }
    [Authored] public PlayerLevelUpAnchorComponentBlock PlayerMainFeature { get; set; }
    [Authored] public PlayerLevelUpAnchorComponentBlock PlayerMinorFeature { get; set; }
    [Authored] public ShopCardListComponentBlock CardContainer { get; set; }
    [Authored] public NormalShopItemListComponentBlock ShopCards { get; set; }
    [Authored] public UpgradeCapacityUpsellComponentBlock UpgradeCapacityUpsell { get; set; }
    [Authored] public VipRosterOfferComponentBlock VipRosterOffer { get; set; }
    [Authored] public DropRateComponentBlock DropRate { get; set; }
    [Authored] public DraftMeterContentBlock DraftMeterContent { get; set; }
    /// <summary>
    /// Draws from a different pool than UpsellableButtonBlock despite the common type, so an
    /// instance must go back under the template it was taken with.
    /// </summary>
    [Authored] public UpsellableButtonBlock DraftMeterButtons { get; set; }
    [Authored] public UpsellableButtonBlock UpsellableButtonBlock { get; set; }
}
