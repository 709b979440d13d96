/*
 * Fills a tooltip with panels of reward icons, each with a name and a number. Each ShowFor method
 * calls Begin, which clears what was there and sets the labels, and then lists the contents in one
 * of two ways. ShowOdds takes a chest apart into lists of chances and separates what is certain
 * from what is one of several; ShowTotals adds up known rewards and shows amounts. The panel of
 * certain rewards is kept in a field, because several lists of the same chest may add to it.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;
using static Kelvar.RewardUtil;

namespace Kelvar;

/// <summary>The tooltip of a chest or a battle: what is always in it, and what may be, with the odds.</summary>
public sealed partial class ChestPreviewPanel : Component
{
    /// <summary>For the name of what comes in an amount that isn't told.</summary>
    private const int Several = 2;

    [Authored] private RewardIconUI _rewardTemplate;
    [Authored] private RewardsPanel _rewardsPanelTemplate;

    /// <summary>Below a reward and its number.</summary>
    [Authored] private Label _nameTemplate;
    [Authored] private Label _titleText;
    [Authored] private Label _chestLevel;
    [Authored] private Label _containsText;
    [Authored] private Label _bottomText;
    [Authored] private RectTransform _rewardsPanelAnchor;
    [Authored] private RectTransform _frame;

    /// <summary>
    /// Made by ShowList when the first certain reward turns up, shared by all lists of one chest,
    /// and forgotten in Clear.
    /// </summary>
    private RewardsPanel? _guaranteedPanel;

    public void ShowForWorldAlpha(string rewardId, int chestLevel)
    {
        Begin(Localization.Get("global_guild_alpha_chest"), Localization.Format("global_guild_alpha_chest_level", chestLevel), Localization.Get("global_guild_alpha_chest_content"));
        ShowOdds(rewardId);
    }

    /// <summary>
    /// The difficulty's name in lower case is part of the localization key, so renaming a member of
    /// MissionDifficulty means renaming its key too.
    /// </summary>
    public void ShowForDuties(string rewardId, MissionDifficulty missionDifficulty)
    {
        Begin(
            Localization.Get(ShopUtil.IsMember ? "global_vip_hallrim_chest" : "mission_reward_chest_title"),
            Localization.Get($"mission_reward_chest_popup_{missionDifficulty.ToString().ToLowerInvariant()}_title"),
            ApplicationFacade.GetModel<MissionsModel>().CanOpenChest ? Localization.Get("mission_chest_ready") : "");
        ShowOdds(rewardId);
    }

    /// <summary>
    /// A chest id without info gives an empty title, which hides the label; the odds are still
    /// listed, since they depend on the reward alone.
    /// </summary>
    public void ShowForDirectChest(string chestId, string rewardId)
    {
        Begin(AssetDatabase.ChestTemplateAsset.GetChestInfo(chestId) is { } info ? Localization.Get(info.TitleLocId) : "");
        ShowOdds(rewardId);
    }

    public void ShowForDraftMeter(string meterNameId, IReadOnlyList<string> accumulatedRewards)
    {
        Begin(Localization.Get(meterNameId), bottom: Localization.Get("popup_draft_meter_description"));
        if (accumulatedRewards.Count == 0)
        {
            // Replaces the text that Begin has just put into this label, so it must come after it.
            Tell(_containsText, Localization.Get("popup_draft_meter_empty"));
            return;
        }

        ShowTotals(accumulatedRewards);
    }

    public void ShowForBattle(int number, IReadOnlyList<string> rewards)
    {
        Begin(Localization.Format("global_quest_battle", number));
        ShowTotals(rewards);
    }

    /// <param name="height">In stage units above the middle of the screen.</param>
    public void HangBelow(float height) => Transform.AnchoredPosition = new Vector2(0, height - (_frame.Size.Y / 2));

    public void Clear()
    {
        // The icons are cleared while they still exist, the inactive ones included; the next line
        // destroys the panels that hold them.
        GetComponentsInChildren<RewardIconUI>(includeInactive: true).ForEach(static icon => icon.Clear());
        _rewardsPanelAnchor.DestroyChildren();
        // Otherwise the next chest would add its certain rewards to a panel that has just been
        // destroyed, since ShowList makes a new one only when this is null.
        _guaranteedPanel = null;
    }

    /// <summary>
    /// An empty text also switches the label off, and a later text switches it on again, so one
    /// panel can serve titles with and without a level or a bottom line.
    /// </summary>
    private static void Tell(Label label, string text) => (label.Text, label.GameObject.Active) = (text, text.Length > 0);

    /// <summary>
    /// Certain rewards get no number. Odds of 0.004 are told as less than 1 percent, and 0.1234 is
    /// rounded to 12.3 percent.
    /// </summary>
    private static string OddsText(double odds) =>
        odds > OddsGuaranteedValue ? "" : odds < 0.01 ? "< " + Numbers.Percent(1) : Numbers.Percent(Math.Round(odds * 100, 1));

    private static string NameDragons(bool areSheep, int amount) => Localization.Get(areSheep ? "dragon_species_shp" : amount == 1 ? "reward_dragon_one" : "reward_dragon");

    private void Begin(string title, string level = "", string bottom = "")
    {
        Clear();
        Tell(_titleText, title);
        Tell(_chestLevel, level);
        Tell(_bottomText, bottom);
        Tell(_containsText, Localization.Get("mission_reward_chest_popup_content"));
    }

    /// <summary>
    /// Rewards are flattened and summed first, so the same resource from two rewards gets one icon
    /// with the whole amount. Resources come first, then dragons, then trust.
    /// </summary>
    private void ShowTotals(IReadOnlyList<string> rewards)
    {
        var (panel, totals) = (AddPanel("mission_reward_title"), RewardsDatabase.Get().SplitFlattenReward(rewards));
        foreach (var (resource, amount) in totals.Resources)
        {
            var icon = AddIcon(panel);
            icon.SetupUI(resource, amount, RewardComponentBlock.NoAmount);
            AddName(panel, icon, LocalizationUtils.GetShortNameOfAmount(resource, amount));
        }

        foreach (var (dragonId, amount) in totals.Dragons)
        {
            var icon = AddDragon(panel, dragonId, isTrust: false, amount);
            AddName(panel, icon, NameDragons(DragonDatabase.Get().GetDragonById(dragonId)?.Species == DragonSpecies.Sheep, amount));
        }

        foreach (var (dragonId, amount) in totals.Trusts)
        {
            AddName(panel, AddDragon(panel, dragonId, isTrust: true, amount), Localization.Get("nur_stat_trust"));
        }
    }

    private void ShowOdds(string rewardId)
    {
        var (guaranteed, chances) = ExtractRewardsForChestWithOdds(rewardId);
        // The guaranteed list goes first, so that its panel is made ahead of those for the
        // chances.
        chances.Prepend(guaranteed).ToList().ForEach(ShowList);
    }

    /// <summary>Dragons with as many stars stand for each other. What is certain goes to the first panel, wherever it was listed.</summary>
    private void ShowList(List<RewardOdds> entries)
    {
        // Local, unlike the guaranteed panel: each list is a draw of its own and gets its own
        // panel, made only when something uncertain is in it.
        RewardsPanel? oneOf = null;
        void Add(double odds, string name, Action<RewardIconUI> fill)
        {
            var isCertain = odds > OddsGuaranteedValue;
            var panel = isCertain ? _guaranteedPanel ??= AddPanel("popup_chest_tooltip") : oneOf ??= AddPanel("popup_chest_tooltip_one_of");
            var icon = AddIcon(panel);
            fill(icon);
            icon.SetupText(OddsText(odds));
            // A certain reward shows no number, so its name moves up into the free place.
            AddName(panel, icon, name, isBelowNumber: !isCertain);
        }

        foreach (var entry in entries.Where(entry => entry.DragonOrSheep.Length == 0))
        {
            if (entry.TrustId.Length > 0)
            {
                Add(entry.Odds, Localization.Get("nur_stat_trust"), icon => icon.SetupDragonCard(entry.TrustId, withTrust: true, withLevel: true, noStars: false, inspectable: true));
            }
            else
            {
                // Tokens come one or two at a time, and their plural leaves no gap in a row of four.
                var amount = entry.Resource is ResourceType.DragonTokenBasic or ResourceType.DragonTokenPremium ? 1 : Several;
                Add(entry.Odds, LocalizationUtils.GetShortNameOfAmount(entry.Resource, amount), icon => icon.SetupResource(entry.Resource));
            }
        }

        // Ids that the dragon database doesn't know drop out here, the empty ones of resources and
        // trust among them. The rest are grouped by stars, with sheep apart from dragons, and the
        // groups with the most stars come first.
        var dragons =
            from entry in entries
            let kind = DragonDatabase.Get().GetDragonById(entry.DragonOrSheep)
            where kind != null
            group (Kind: kind, entry.Odds) by (kind.MaxTier, IsSheep: kind.Species == DragonSpecies.Sheep) into alike
            orderby alike.Key.MaxTier descending
            select alike;
        foreach (var alike in dragons)
        {
            // The odds of a group are added up: two dragons with as many stars at 0.1 and 0.15
            // make one icon with 25 percent. It is this sum that decides between the two panels.
            // Sheep show the card of the first in the group, dragons an empty card with the stars.
            Add(alike.Sum(dragon => dragon.Odds), NameDragons(alike.Key.IsSheep, 1), alike.Key.IsSheep
                ? icon => icon.SetupDragonCard(alike.First().Kind.Id!, withTrust: false, withLevel: true, noStars: false, inspectable: false)
                : icon => icon.SetupDragonCardEmpty(alike.Key.MaxTier));
        }
    }

    private RewardsPanel AddPanel(string titleKey)
    {
        var panel = _rewardsPanelTemplate.Instantiate(_rewardsPanelAnchor);
        panel.SetTitle(Localization.Get(titleKey));
        return panel;
    }

    /// <summary>
    /// The text is set after the card, so that the number under it is the amount.
    /// </summary>
    private RewardIconUI AddDragon(RewardsPanel panel, string dragonId, bool isTrust, int amount)
    {
        var icon = AddIcon(panel);
        icon.SetupDragonCard(dragonId, isTrust, withLevel: true, noStars: false, inspectable: true);
        icon.SetupText(Numbers.Write(amount));
        return icon;
    }

    /// <summary>
    /// The label becomes a child of its icon and is destroyed along with it. The offset is added to
    /// the template's own position, so moving the template moves all names. The panel is told last,
    /// when text and position are final.
    /// </summary>
    private void AddName(RewardsPanel panel, RewardIconUI icon, string name, bool isBelowNumber = true)
    {
        const float heightOfNumber = 34;
        var label = _nameTemplate.Instantiate(icon.Transform);
        label.Text = name;
        label.Transform.AnchoredPosition += new Vector2(0, isBelowNumber ? 0 : heightOfNumber);
        panel.MakeRoomForName(label);
    }

    private RewardIconUI AddIcon(RewardsPanel panel)
    {
        var icon = _rewardTemplate.Instantiate(panel.GetRewardAnchor());
        icon.ResetImage();
        return icon;
    }
}
