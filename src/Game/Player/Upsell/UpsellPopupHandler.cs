/*
 * Builds a popup that tells the player what is lacking and offers a way to get it. The caller sets
 * State and the properties that state reads before the popup is shown. OnShow then writes the
 * title, lets SetupForState fill the middle, and draws the button last, because a state may
 * replace the title or the button's key, callback and visibility. OnConfirm agrees to the question
 * and then runs ButtonCallback, if there is one.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Navigation;
using Kelvar.Shop;
using Social;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>Says what is missing, and asks whether the player wants to get it.</summary>
public sealed class UpsellPopupHandler : QuestionPopupHandler<GenericPopupView>
{
    private const string StorageFormat = "<color=#FC5733>MAX{0}{1}<sprite=9><size=1.2em><color=#EFF658>MAX{0}{2}";
    private const float SpacerHeight = 35;

    public UpsellPopupHandler() => RebuildLayoutOnShow = true;

    /// <summary>What is missing.</summary>
    public enum PopupState
    {
        Resource = 0,
        EggCapacity = 1,
        RosterCapacity = 2,
        DragonCopy = 3,
        DragonScales = 4,
        ResourceStorage = 5,
        ShopCards = 6,
    }

    public PopupState State { get; set; }

    public string? TitleLocalizationKey { get; set; }

    public string? TitleText { get; set; }

    public string? MessageLocalizationKey { get; set; }

    public string? MessageText { get; set; }

    public string? ButtonLocalizationKey { get; set; }

    public string? ButtonText { get; set; }

    /// <summary>What the player lacks.</summary>
    public IReadOnlyDictionary<ResourceType, int> ResourceList { get; set; } = new Dictionary<ResourceType, int>();

    /// <summary>The kind of dragon of which copies are missing.</summary>
    public string? DragonCopyId { get; set; }

    public int DragonCopyAmount { get; set; }

    /// <summary>The packs of runes that would help.</summary>
    public IReadOnlyList<Zodireru.Shop.OverridenOffer> ShopOffers { get; set; } = [];

    /// <summary>
    /// Read by the egg, roster and storage states. Left unset, both capacities are 0 and so count
    /// as equal, which gives the roster state a spacer instead of a capacity box.
    /// </summary>
    public CapacityStruct Capacity { get; set; }

    /// <summary>A subscription would bring more room for dragons.</summary>
    public bool ShowVip { get; set; }

    /// <summary>Where the button leads, if that is to another screen.</summary>
    public Action? ButtonCallback { get; set; }

    /// <summary>
    /// The scales state sets this to true whatever the caller chose; the other states leave it
    /// alone.
    /// </summary>
    public bool ShowConfirmButton { get; set; } = true;

    public override void OnShow()
    {
        PopupView.Title.Show(TitleLocalizationKey, TitleText);
        // Has to come after the title, which full storage overwrites, and before the button, whose
        // key, callback and visibility the scales state sets.
        SetupForState();
        if (ShowConfirmButton)
        {
            var color = State == PopupState.ShopCards ? Swatches.Buttons.GetDefault() : Swatches.Buttons.GetConfirmActive();
            PopupView.ConfirmationButton.ShowButton(new(OnConfirm, ButtonLocalizationKey, ButtonText, color));
            PopupView.ConfirmationButton.Interactable = true;
        }

        PopupView.Close.Show();
        base.OnShow();
    }

    /// <summary>
    /// The question is agreed to before the callback runs, so a callback that leads to another
    /// screen finds it already answered.
    /// </summary>
    public override void OnConfirm() => Answer(() =>
    {
        Question.Agree();
        ButtonCallback?.Invoke();
    });

    private static void GoToExploration() => ApplicationFacade.GetEventBus<ExplorationEventBus>().GoToExploration.Invoke();

    private void SetupForState()
    {
        switch (State)
        {
            case PopupState.Resource:
                SetupForResources();
                break;
            case PopupState.EggCapacity:
                SetupForEggCapacity();
                break;
            case PopupState.RosterCapacity:
                SetupForRosterCapacity();
                break;
            case PopupState.DragonScales:
                SetupForDragonScales();
                break;
            // The guard lets through just the two resources that have a storage building here.
            // With any other the switch does nothing, and the popup keeps its title, button and
            // close button.
            case PopupState.ResourceStorage when Capacity.ResourceType is ResourceType.Coin or ResourceType.Fish:
                SetupForResourceStorage(Capacity.ResourceType == ResourceType.Coin ? CapacityType.Meadery : CapacityType.Fishery);
                break;
            case PopupState.DragonCopy:
                PopupView.CardContainer.ShowDragonCopy(DragonCopyId, DragonCopyAmount);
                ShowInfoText();
                break;
            case PopupState.ShopCards:
                // The cards are given the base class's OnConfirm and not the override above, so
                // the ButtonCallback step of that override is passed by.
                PopupView.ShopCards.Show(ShopOffers, base.OnConfirm);
                ShowInfoText();
                break;
        }
    }

    private void SetupForResources()
    {
        PopupView.CardContainer.ShowResources(ResourceList);
        // Looks at the first missing resource alone. An empty list gives the enum's zero value
        // here instead of an exception.
        EnergyWait.ShowOutlook(ResourceList.Keys.FirstOrDefault(), PopupView);
        ShowInfoText();
    }

    private void SetupForEggCapacity()
    {
        PopupView.UpgradeCapacityUpsell.Show(CapacityType.Egg, Capacity.AmountToBeLost);
        ShowCapacity(CapacityType.Egg);
    }

    private void SetupForRosterCapacity()
    {
        // The subscription offer takes the place of the upgrade offer; the message and the
        // capacity part below follow either way.
        if (ShowVip)
        {
            PopupView.VipRosterOffer.Show(SubscriptionModel.Config.ExtraRosterSpaces, () => Close());
        }
        else
        {
            PopupView.UpgradeCapacityUpsell.Show(CapacityType.Roster, Capacity.AmountToBeLost);
        }

        PopupView.Message.Show(MessageLocalizationKey, MessageText);
        // With nothing to gain, as when both are 50, a spacer fills the gap where the before and
        // after box would stand.
        if (Capacity.CurrentCapacity == Capacity.FutureCapacity)
        {
            PopupView.Buffer.Show(SpacerHeight);
        }
        else
        {
            ShowCapacity(CapacityType.Roster);
        }
    }

    /// <summary>Runes buy no scales.</summary>
    private void SetupForDragonScales()
    {
        // Asks about one fixed kind of scale, whichever kinds are missing. If the answer is yes,
        // the popup leads to the quests, otherwise to exploration.
        if (ApplicationFacade.GetModel<TieredQuestsModel>().Bring(ResourceType.ScaleDefenderStandard))
        {
            // The two Tell methods return an empty text when they have nothing to say. Those are
            // dropped before joining, so one missing sentence leaves no double space.
            PopupView.Message.Show(string.Join(' ', new[] { Localization.Get("popup_not_enough_scales_content_b"), TellWhenScalesCome(), TellScalesForMedals() }.Where(static text => text != "")));
            PopupView.WeekDays.ShowWithCurrentScaleType();
            ButtonLocalizationKey = "popup_goto_quests";
            ButtonCallback = TieredQuestView.TryOpen;
            ShowConfirmButton = true;
            return;
        }

        PopupView.Message.Show(TellBattleWithScales());
        ButtonLocalizationKey = "popup_goto_exploration";
        ButtonCallback = GoToExploration;
        ShowConfirmButton = true;
    }

    private string TellBattleWithScales()
    {
        // ResourceList must hold at least one entry, or First throws. With several, the text
        // speaks of the first alone.
        var scale = ResourceList.Keys.First();
        // The pattern also tests for null: when no battle is found it doesn't match, and the
        // general text on how to get the scale is used.
        return WayToScales.FindBattle(scale) is var (number, _)
            ? Localization.Format("popup_not_enough_scales_content", number)
            : WayToScales.Find(PlayerModel.GetScaleClass(scale), scale).Text;
    }

    /// <summary>Today's quest may be for dragons of another colour.</summary>
    private string TellWhenScalesCome()
    {
        var scales = ResourceList.Keys;
        // A null or empty tier gives an empty text. Otherwise the icons of all missing scales are
        // shown, but the days are those of the first scale's class.
        return TieredQuestsModel.GetTierWith(scales) is { Length: > 0 } tier
            ? Localization.Format(
                "popup_not_enough_scales_tier", tier, string.Concat(scales.Select(FontUtil.GetFontIconStringFromScale)), WayToScales.TellDays(PlayerModel.GetScaleClass(scales.First())))
            : "";
    }

    private string TellScalesForMedals()
    {
        // Names just the missing scales that the shop sells for medals. If two of three are sold,
        // two icons appear; if none is, the sentence falls away.
        var sold = string.Concat(ResourceList.Keys.Where(ApplicationFacade.GetModel<ShopModel>().SellsForMedals).Select(FontUtil.GetFontIconStringFromScale));
        return sold == "" ? "" : Localization.Format("popup_not_enough_scales_medals", sold);
    }

    private void SetupForResourceStorage(CapacityType capacityType)
    {
        // Replaces the title that OnShow has just written. The key comes from the member's name,
        // so Fishery gives popup_title_fishery_full.
        PopupView.Title.ShowWithLocalization($"popup_title_{capacityType.ToString().ToLowerInvariant()}_full");
        PopupView.UpgradeCapacityUpsell.Show(capacityType, Capacity.AmountToBeLost);
        var icon = FontUtil.GetFontIconStringFromResourceType(Capacity.ResourceType);
        // The icon fills both {0} places, the current capacity {1} and the future one {2}, so 500
        // and 800 read as MAX 500 and then MAX 800.
        PopupView.InfoBox.ResourceCapacity.Show(Numbers.Fill(StorageFormat, icon, Capacity.CurrentCapacity, Capacity.FutureCapacity));
        PopupView.InfoBox.Show();
    }

    private void ShowCapacity(CapacityType capacityType)
    {
        PopupView.InfoBox.ExtraCapacity.ShowCapacity(Capacity, capacityType);
        PopupView.InfoBox.Show();
    }

    private void ShowInfoText()
    {
        // Key and text are both handed on, and either may be null.
        PopupView.InfoBox.InfoText.Show(MessageLocalizationKey, MessageText);
        PopupView.InfoBox.Show();
    }

    /// <summary>A storage before and after the offer is taken, and what doesn't fit without that.</summary>
    public readonly record struct CapacityStruct(ResourceType ResourceType, int AmountToBeLost, int CurrentAmount, int CurrentCapacity, int FutureCapacity);
}
