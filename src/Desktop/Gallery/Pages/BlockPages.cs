/*
 * Fills one popup per page with blocks, so that they can be looked at in their different states.
 * Each entry of the table pairs a page name with a fill method, and Page wraps the two in a
 * PopupPage. When that page runs its callback, a popup is shown through SamplePopupHandler and
 * gets the fill method as its Fill. A fill method works on the GenericPopupView it is given: it
 * shows blocks that the view already holds, or puts further ones under the view's grid with Add.
 */
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using static Kelvar.Desktop.Gallery.SampleText;

namespace Kelvar.Desktop.Gallery.Pages;

/// <summary>The blocks that popups are made of, in each of their states.</summary>
internal static class BlockPages
{
    /// <summary>
    /// The entries hold the methods themselves, so building this table runs none of them. A new
    /// page needs a fill method that takes a GenericPopupView and an entry here.
    /// </summary>
    public static readonly GalleryPage[] All =
    [
        Page("texts", Texts),
        Page("fields", Fields),
        Page("sliders", Sliders),
        Page("stars", Stars),
        Page("list", List),
        Page("buttons", Buttons),
        Page("info-box", InfoBox),
        Page("availability", Availabilities),
        Page("notice", Notice),
        Page("subscription-terms", SubscriptionTerms),
    ];

    private static void Texts(GenericPopupView view)
    {
        SampleVillage.Prepare();
        view.Title.ShowWithLocalization("global_hub_meadery");
        view.Title.SubtitleText.Show(Say("Where the coins of the village are made", "Wo die Münzen des Dorfes entstehen"));
        view.Title.ShowLevel(7);
        view.Header.ShowWithImage(Sprites.Get("home/buildings/coin_hall"), null);
        view.Message.Show(QuestionPages.Question);
        view.Splitter.Show();
        view.UnlockLevel.Show(12);
        view.Buffer.Show(48);
        view.ErrorCode.Show(Say("Error 121", "Fehler 121"));
    }

    private static void Fields(GenericPopupView view)
    {
        view.Title.Show(Say("Fields", "Felder"));
        view.Input.DefaultText = Say("Name of your village", "Name deines Dorfes");
        view.Input.Show();
        // This second field has its text in InputContent, where the one above has a DefaultText,
        // so an empty and a filled field can be compared.
        var written = Add<InputComponentBlock>(view, "InputBlock");
        written.InputContent = Say("Gullhaven", "Möwenhafen");
        string[] reasons = [Say("Too loud", "Zu laut"), Say("Too quiet", "Zu leise"), Say("Something else", "Etwas anderes")];
        // Both dropdowns share the same reasons. This one has a text for the state in which
        // nothing is chosen, the next one starts with a selection.
        Add<DropdownComponentBlock>(view, "DropdownBlock").Show(new(reasons, DefaultOptionLocalizationKey: Key("Choose a reason", "Wähle einen Grund")));
        Add<DropdownComponentBlock>(view, "DropdownBlock").Show(new(reasons, DefaultSelection: 1));
        // One box for each state of the toggle, off first and then on.
        foreach (var isOn in (bool[])[false, true])
        {
            var box = Add<CheckboxComponentBlock>(view, "CheckboxBlock");
            box.Text.Show(Say("Don't ask again", "Nicht mehr fragen"));
            box.Toggle.IsOn = isOn;
        }

        view.Spinner.Show();
    }

    private static void Sliders(GenericPopupView view)
    {
        view.Title.Show(Say("Bars", "Balken"));
        // The values are out of 100, so the bars run from full down to empty, with both ends
        // included.
        foreach (var value in (int[])[100, 40, 20, 0])
        {
            Add<SliderComponentBlock>(view, "SliderBlock").ShowWithValues(value, 100);
        }

        Add<SliderComponentBlock>(view, "RoundSliderBlock").ShowWithValues(40, 100);
        Add<GaugeComponentBlock>(view, "SegmentGauge").ShowWithFill(0);
        var gauge = Add<GaugeComponentBlock>(view, "SegmentGauge");
        // The gauge stands at 3 before FillStep leads it to 4. The step plays once as the page is
        // filled, and again at each press of the button, since FillStep first sets the gauge back.
        gauge.ShowWithFill(3);
        view.ConfirmationButton.ShowButton(new(() => FillStep(gauge, 4), null, Say("One more", "Noch eins")));
        FillStep(gauge, 4);
    }

    /// <summary>
    /// Fills one segment with an effect. The step counts from one: for 4 the gauge goes back to 3,
    /// the effect is put under Children[3], and its callback raises the fill to 4. The gauge needs
    /// at least as many children as the step, and a step of 0 would ask for Children[-1].
    /// </summary>
    private static void FillStep(GaugeComponentBlock gauge, int step)
    {
        gauge.SetFill(step - 1);
        var effect = Templates.Get<ProgressBarEffect>(nameof(ProgressBarEffect)).Instantiate(gauge.Transform.Children[step - 1]);
        // The effect is made as wide as the whole gauge, reckoned from the first segment: six
        // segments of 50 would give 300. This takes the segments to be equally wide.
        effect.SetScale(gauge.Transform.Children[0].Size.X * gauge.Transform.Children.Count, gauge.Transform.Children.Count);
        // The callback can come for several points of the animation. Setting the same fill again
        // changes nothing, and the effect is destroyed only at the point whose text is "AnimEnd",
        // so it can play to its end.
        effect.SetCallback(reached =>
        {
            gauge.SetFill(step);
            if (AnimationEventUtil.GetText(reached) == "AnimEnd")
            {
                effect.GameObject.Destroy();
            }
        });
    }

    private static void Stars(GenericPopupView view)
    {
        view.Title.Show(Say("Ranks and classes", "Ränge und Klassen"));
        Add<StarTierComponentBlock>(view, "StarRow").ShowWithActiveTiers(0, 3);
        Add<StarTierComponentBlock>(view, "StarRow").ShowWithActiveTiers(2, 5);
        // The highlight is put on after the row has its tiers, so this row differs from the plain
        // ones around it.
        var rising = Add<StarTierComponentBlock>(view, "StarRow");
        rising.ShowWithActiveTiers(3, 5);
        rising.ShowHighlight(2);
        Add<StarTierComponentBlock>(view, "StarRow").ShowWithActiveTiers(6, 6);
        // The banners get a row of their own under the grid, which sets them side by side instead
        // of each being a block of the popup.
        var banners = new GameObject("banners", view.Grid.Anchor).AddComponent<Row>();
        (banners.Align, banners.Spacing) = (Alignment.Center, 24);
        // Values below zero are left out. A class added to the enum with a value of zero or more
        // gets its banner here without further work.
        foreach (var dragonClass in Enum.GetValues<DragonClass>().Where(static kind => kind >= 0))
        {
            Templates.Get<BannerComponentBlock>("ClassBanner").Instantiate(banners.Transform).Show(dragonClass);
        }
    }

    private static void List(GenericPopupView view)
    {
        view.Title.Show(Say("Which one?", "Welches?"));
        view.Timer.Show(5400, TimerComponent.JustGo, Say("Open for {0}", "Noch geöffnet: {0}"));
        SampleItem[] buildings = [new("coin_hall", "global_hub_meadery"), new("fishery", "global_hub_fishery"), new("hatchery", "global_hub_hatchery")];
        view.ScrollingList.Show(buildings, null);
        // The button leads to view.OnBackOut, so pressing it has the same effect as backing out of
        // the popup.
        view.ConfirmationButton.ShowButton(new(view.OnBackOut, null, Say("Visit", "Besuchen")));
    }

    private static void Buttons(GenericPopupView view)
    {
        view.Title.Show(Say("Buttons", "Knöpfe"));
        view.MultiButtons.ShowButtons([Button("Keep", "Behalten", "Green"), Button("Give", "Verschenken", "Purple"), Button("Release", "Freilassen", "Red")]);
        view.YesNoButtons.ShowButtons(new(null, "global_accept_btn"), new(null, "global_cancel_btn"));
        view.MultiVerticalButtons.ShowButtons([Button("Friends", "Freunde", "Green"), Button("Guild", "Gilde", "Blue"), Button("Everybody", "Alle", "Gold")]);
        view.ConfirmationButton.ShowButton(new(null, null, Say("Not yet", "Noch nicht")));
        // The button is shown first and then switched off, which gives the page its disabled
        // state.
        view.ConfirmationButton.Interactable = false;
    }

    private static void InfoBox(GenericPopupView view)
    {
        view.Title.ShowWithLocalization("global_hub_fishery");
        // The box is made of blocks itself, and each of them is shown on its own. A part that
        // should be missing is simply not shown.
        var box = view.InfoBox;
        box.Title.Show(Say("The upgrade costs", "Der Ausbau kostet"));
        box.Resources.Show("<sprite=3> 4500   <sprite=2> 800");
        box.Splitter.Show();
        box.InfoText.Show(Say("Until it is done, the boats stay in the harbour.", "Bis er fertig ist, bleiben die Boote im Hafen."));
        box.ResourceCapacity.Show("<sprite=2> 800 <sprite=9> <color=#63F559>1200");
        box.WaitTime.Show(Say("Building time: 2h 30m", "Bauzeit: 2 Std. 30 Min."));
        box.WarningBanner.Show(Say("What doesn't fit into the store is lost.", "Was nicht mehr ins Lager passt, geht leider verloren."));
        box.DoNotShowAgain.Text.Show(Say("Don't ask again", "Nicht mehr fragen"));
        box.DoNotShowAgain.Show();
        view.ConfirmationButton.ShowButton(new(view.OnBackOut, "global_ok"));
    }

    private static void Availabilities(GenericPopupView view)
    {
        SampleVillage.Prepare();
        var unlockLevels = OrvaneConfig.LoadedConfig!.ProgressionConfig!.FeaturesUnlockLevel!;
        // TryAdd gives true only if the feature had no level yet, so wasLocked also tells whether
        // the entry belongs to this page. A level that is already there stays as it is.
        var wasLocked = unlockLevels.TryAdd(Feature.Subscription, 1);
        view.Title.Show(Say("Book of dragons", "Drachenbuch"));
        // Availability values are flags, so several places can be joined into one block. This is
        // also the one call that asks for green.
        Show(Availability.Draft | Availability.Hatchery | Availability.Breedery, isGreen: true);
        Show(Availability.Breedery);
        Show(Availability.Vip);
        Show(Availability.ArenaShop);
        Show(Availability.None);
        // Takes back just the entry added above. Without this the shared config would keep the
        // level for whatever reads it after this page.
        if (wasLocked)
        {
            unlockLevels.Remove(Feature.Subscription);
        }

        // Captures the view, so each call above adds one more block to the same grid and gives it
        // the same way out.
        void Show(Availability availability, bool isGreen = false) =>
            Add<AvailabilityComponentBlock>(view, "AvailabilityBlock").Show(availability, isGreen, view.OnBackOut);
    }

    private static void Notice(GenericPopupView view)
    {
        view.Title.ShowWithLocalization("global_hub_fishery");
        view.Message.Show(Say("A second boat lies at the pier.", "Am Steg liegt ein zweites Boot."));
        var notice = Add<TopBannerComponentBlock>(view, "SampleNotice");
        notice.ShowNotification();
        // The template must carry an ImagesContainer on the same object as the banner, else this
        // throws.
        notice.GetComponent<ImagesContainer>()!.SetColor(Color.Parse("Kit/Gold"));
    }

    /// <summary>
    /// Makes a button without an action. The colour is the last part of a name in the Kit palette:
    /// "Green" becomes "Kit/Green".
    /// </summary>
    private static ButtonsComponentBlock.ButtonDefinition Button(string english, string german, string color) =>
        new(null, null, Say(english, german), Color.Parse("Kit/" + color));

    private static void SubscriptionTerms(GenericPopupView view)
    {
        view.Title.ShowWithLocalization("global_legal_title");
        Add<LegalsComponentBlock>(view, "LegalsBlock").Show();
        view.Grid.Show();
    }

    /// <summary>
    /// The fill method doesn't run here. ShowPopup returns the handler before Fill is set, so the
    /// handler can't count on Fill while ShowPopup is still running.
    /// </summary>
    private static PopupPage Page(string name, Action<GenericPopupView> fill) => new(name, navigation =>
    {
        navigation.ShowPopup<SamplePopupHandler>(out var popup);
        popup.Fill = fill;
    });

    /// <summary>
    /// Makes a new instance at each call, so a template can be used several times in one popup. The
    /// template must hold a block of type TBlock.
    /// </summary>
    private static TBlock Add<TBlock>(GenericPopupView view, string template) where TBlock : ComponentBlockBase =>
        Templates.Get<TBlock>(template).Instantiate(view.Grid.Anchor);
}
