/*
 * Offers popup handlers the building blocks of a popup as properties, so that one view can serve
 * many different popups. Reading a property passes the matching template from the manifest to
 * GetBlock, and the handler then fills and shows the block it gets. ConfirmationPopupHandler, for
 * example, takes Title, Message and ConfirmationButton in its OnShow and leaves the rest alone.
 * Close is the one property that also wires up the block, and Clear gives the blocks up through
 * ClearPool.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The popup of nearly everything.</summary>
public sealed partial class GenericPopupView : GenericPopupViewBase
{
    /// <summary>
    /// Holds the templates, not the blocks on screen. It is authored rather than assigned in this
    /// class, and the properties below can't work before it is set.
    /// </summary>
    [Authored] private PopupElementManifest _manifest;

    public ImageComponentBlock Header => GetBlock(_manifest.Header);

    /// <summary>A small drawing of what a question is about.</summary>
    public ImageComponentBlock Illustration => GetBlock(_manifest.Illustration);

    /// <summary>
    /// Handlers read a property like this again whenever they need the block, instead of keeping it
    /// in a field. They count on getting the same block while the popup is up.
    /// </summary>
    public TitleComponentBlock Title => GetBlock(_manifest.Title);

    public AutoCompletionQuestComponentBlock AutoCompletionQuest => GetBlock(_manifest.AutoCompletionQuest);

    public ChallengeComponentBlock Challenge => GetBlock(_manifest.Challenge);

    /// <summary>
    /// Several properties share the type ObjectComponentBlock, among them this one, Spinner and
    /// RateMe. Only the template tells them apart, so a wrong manifest property here would compile
    /// and show the wrong thing.
    /// </summary>
    public ObjectComponentBlock Splitter => GetBlock(_manifest.Splitter);

    public InputComponentBlock Input => GetBlock(_manifest.Input);

    /// <summary>
    /// Can be filled more than once while shown: ActionPopupHandler puts up a waiting text first
    /// and replaces it when the outcome arrives.
    /// </summary>
    public TextComponentBlock Message => GetBlock(_manifest.Message);

    public WeekDaysComponentBlock WeekDays => GetBlock(_manifest.WeekDays);

    public UnlockLevelComponentBlock UnlockLevel => GetBlock(_manifest.UnlockLevel);

    /// <summary>
    /// ActionPopupHandler shows it before starting its action and calls HideAndReset once the
    /// outcome is there.
    /// </summary>
    public ObjectComponentBlock Spinner => GetBlock(_manifest.Spinner);

    /// <summary>For content that the handler puts together itself.</summary>
    public AnchorComponentBlock Grid => GetBlock(_manifest.Grid);

    public RankUpComponentBlock RankUp => GetBlock(_manifest.RankUp);

    public NestComponentBlock Nest => GetBlock(_manifest.Nest);

    public BreedingComponentBlock BreedingBlock => GetBlock(_manifest.BreedingBlock);

    public BreedingOddsComponentBlock BreedingOdds => GetBlock(_manifest.BreedingOdds);

    public DefenseTeamReleaseComponentBlock DefenseTeamRelease => GetBlock(_manifest.DefenseTeamRelease);

    public ArenaLogInfoComponentBlock ArenaLog => GetBlock(_manifest.ArenaLog);

    public ArenaLeaderboardRewardsComponentBlock ArenaLeaderboardRewards => GetBlock(_manifest.ArenaLeaderboardRewards);

    public ArenaWinStreakUpsellComponentBlock ArenaWinStreak => GetBlock(_manifest.ArenaWinStreak);

    /// <summary>
    /// ConfirmationPopupHandler hides it before calling its OnShowCallback, so a callback that
    /// wants the box has to show it itself.
    /// </summary>
    public InfoBoxComponentBlock InfoBox => GetBlock(_manifest.InfoBox);

    public InfoBoxQuestEventComponentBlock InfoBoxQuestEvent => GetBlock(_manifest.InfoBoxQuestEvent);

    public LevelProgressComponentBlock Progress => GetBlock(_manifest.Progress);

    public AbilityComponentBlock Ability => GetBlock(_manifest.Ability);

    public RewardComponentBlock RewardBox => GetBlock(_manifest.RewardBox);

    public LootBagBlock LootBag => GetBlock(_manifest.LootBag);

    public DragonSelectionComponentBlock DragonSelection => GetBlock(_manifest.DragonSelection);

    public TagTitleComponentBlock TagTitle => GetBlock(_manifest.TagTitle);

    public TagListComponentBlock TagList => GetBlock(_manifest.TagList);

    public TrustBoostComponentBlock TrustBoost => GetBlock(_manifest.TrustBoost);

    public TrustBoostBannerComponentBlock TrustBoostBanner => GetBlock(_manifest.TrustBoostBanner);

    public ObjectComponentBlock TrustBoostImage => GetBlock(_manifest.TrustBoostImage);

    public BasicSettingsComponentBlock BasicSettings => GetBlock(_manifest.BasicSettings);

    public AlphaRuleComponentBlock AlphaRule => GetBlock(_manifest.AlphaRule);

    public WorldAlphaConnectingComponentBlock WorldAlphaConnecting => GetBlock(_manifest.WorldAlphaConnecting);

    public AlphaLeaderboardComponentBlock AlphaLeaderboard => GetBlock(_manifest.AlphaLeaderboard);

    public AlphaLogComponentBlock AlphaLog => GetBlock(_manifest.AlphaLog);

    /// <summary>
    /// Handlers set Interactable themselves: ActionPopupHandler turns it off until its action is
    /// done, and ConfirmationPopupHandler turns it on right after ShowButton. A handler that uses
    /// this block should likewise set the state it needs.
    /// </summary>
    public ConfirmationButtonBlock ConfirmationButton => GetBlock(_manifest.ConfirmationButton);

    /// <summary>First no, then yes.</summary>
    public YesNoButtonBlock YesNoButtons => GetBlock(_manifest.YesNoButtons);

    public MultiButtonBlock MultiButtons => GetBlock(_manifest.MultiButtons);

    /// <summary>
    /// The same block type as MultiButtons, from a different template.
    /// </summary>
    public MultiButtonBlock MultiVerticalButtons => GetBlock(_manifest.MultiVerticalButtons);

    public BuildingUpgradeComponentBlock BuildingUpgrade => GetBlock(_manifest.BuildingUpgrade);

    public GeneratorStatsComponentBlock GeneratorStats => GetBlock(_manifest.GeneratorStats);

    public BuildingUpgradeSummaryComponentBlock BuildingUpgradeSummary => GetBlock(_manifest.BuildingUpgradeSummary);

    public PlayerLevelUpTitleComponentBlock PlayerLevelUpTitle => GetBlock(_manifest.PlayerLevelUpTitle);

    public PlayerLevelUpAnchorComponentBlock PlayerMainFeature => GetBlock(_manifest.PlayerMainFeature);

    /// <summary>
    /// Shares its type with PlayerMainFeature but has its own template, so both can be filled in
    /// one popup.
    /// </summary>
    public PlayerLevelUpAnchorComponentBlock PlayerMinorFeature => GetBlock(_manifest.PlayerMinorFeature);

    public ShopCardListComponentBlock CardContainer => GetBlock(_manifest.CardContainer);

    public NormalShopItemListComponentBlock ShopCards => GetBlock(_manifest.ShopCards);

    public UpgradeCapacityUpsellComponentBlock UpgradeCapacityUpsell => GetBlock(_manifest.UpgradeCapacityUpsell);

    public VipRosterOfferComponentBlock VipRosterOffer => GetBlock(_manifest.VipRosterOffer);

    public DropRateComponentBlock DropRate => GetBlock(_manifest.DropRate);

    public DraftMeterContentBlock DraftMeterContent => GetBlock(_manifest.DraftMeterContent);

    public UpsellableButtonBlock DraftMeterButtons => GetBlock(_manifest.DraftMeterButtons);

    public UpsellableButtonBlock UpsellableButtonBlock => GetBlock(_manifest.UpsellableButtonBlock);

    /// <summary>Closes the popup, if its handler lets it be closed.</summary>
    public ObjectComponentBlock Close
    {
        get
        {
            // The block has to be fetched first, since SetupCloseButton works on it. The setup is
            // repeated on each read, so it must bear being run twice on one block. Reading the
            // property doesn't show the button; ConfirmationPopupHandler calls Show on it when
            // ShowClose is set.
            var close = GetBlock(_manifest.Close);
            SetupCloseButton(close);
            return close;
        }
    }

    /// <summary>Looks the same, but does what the handler ties to it.</summary>
    public ObjectComponentBlock CustomClose => GetBlock(_manifest.CustomClose);

    public ObjectComponentBlock RateMe => GetBlock(_manifest.RateMe);

    public ObjectComponentBlock ColorWheel => GetBlock(_manifest.ColorWheel);

    public TextComponentBlock ErrorCode => GetBlock(_manifest.ErrorCode);

    public TimerComponentBlock Timer => GetBlock(_manifest.Timer);

    public ScrollListComponentBlock ScrollingList => GetBlock(_manifest.ScrollingList);

    public ObjectComponentBlock DownloadPanel => GetBlock(_manifest.DownloadPanel);

    public BufferComponentBlock Buffer => GetBlock(_manifest.Buffer);

    /// <summary>
    /// Has nothing else to reset in this class, as the manifest stays for the next popup. A handler
    /// shouldn't hold on to a block beyond this point.
    /// </summary>
    protected override void Clear() => ClearPool();
}
