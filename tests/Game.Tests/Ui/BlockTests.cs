/*
 * Checks the blocks that popups are built from: what they show, in which order, and what is left
 * of them after reuse. Open shows a popup through FilledPopupHandler, whose OnShow runs the given
 * fill action, and returns the view once the game has settled. Add puts a single block template
 * into the grid of such a popup. Texts lists the labels found below a component, so comparing
 * lists checks their order as well as their content.
 */
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar.Game.Tests.Ui;

public sealed class BlockTests : IDisposable
{
    private readonly TestNavigation _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Blocks_stand_in_the_order_of_asking_and_come_back_as_they_were_authored()
    {
        var first = Open(view =>
        {
            view.Message.Show("Above");
            view.Message.SetColor(Color.White);
            view.Title.Show("Below");
            view.Title.ShowLevel(7);
            // The action fails the test if it runs, which catches a handler that survives into the
            // next popup using this button.
            view.ConfirmationButton.ShowButton(new(() => Assert.Fail("The button of a closed popup was heard."), null, "Old", Color.Parse("Kit/Red")));
            view.ConfirmationButton.Interactable = false;
            Templates.Get("SplitterBlock").Instantiate(view.Grid.Anchor);
        });
        var message = first.Message;
        // The message was asked for first and so stands above the title. The level comes before
        // the title's own text although ShowLevel was called after Show.
        Assert.Equal(["Above", "7", "Below", "Old"], Texts(first));
        first.OnBackOut();
        _game.Settle();

        var second = Open(view =>
        {
            view.Title.Show("Title");
            view.Message.Show("Message");
            view.ConfirmationButton.ShowButton(new(null, null, "New"));
        });
        // The new button has no action of its own, so this tap would be noticed only if the action
        // from the first popup were still attached.
        _game.Stage.Tap("button");

        // The same block object comes back, so the colour, the disabled state, the button art and
        // the splitter set for the first popup must all have been undone.
        Assert.Same(message, second.Message);
        Assert.Equal(["Title", "Message", "New"], Texts(second));
        Assert.False(message.GetComponent<Label>()!.HasOwnColor);
        Assert.Equal(("ui/button_green", true), (_game.Stage.Find<Picture>("button").Art!.Name, second.ConfirmationButton.Interactable));
        Assert.Empty(second.Grid.GetComponentsInChildren<Picture>());
    }

    [Fact]
    public void A_row_shows_the_buttons_it_has_room_for_and_takes_a_double_tap_for_one()
    {
        var taps = 0;
        var view = Open(static _ => { });
        // Five buttons are given and four appear; E is dropped. Their actions add 100, so a tap
        // that still reached one of them after the row is refilled would stand out in the count.
        view.MultiButtons.ShowButtons([.. "ABCDE".Select(letter => new ButtonsComponentBlock.ButtonDefinition(() => taps += 100, null, $"{letter}"))]);
        Assert.Equal(["A", "B", "C", "D"], Texts(view));

        // A text key wins over the literal text, so Unseen does not appear. An empty key, like the
        // null above, falls back to the literal.
        view.MultiButtons.ShowButtons([new(() => taps++, "global_cancel_btn", "Unseen"), new(null, "", "Text")]);
        Assert.Equal(["Cancel", "Text"], Texts(view));

        _game.Settle();
        _game.Stage.Tap("first");
        // This tap follows at once and is ignored, so the count stays at 1. After 1.1 seconds a
        // tap is heard again and makes it 2.
        _game.Stage.Tap("first");
        Assert.Equal(1, taps);
        _game.Stage.Run(seconds: 1.1f);
        _game.Stage.Tap("first");
        Assert.Equal(2, taps);
    }

    [Fact]
    public void A_list_tells_the_entry_that_was_swiped_to_and_forgets_those_of_before()
    {
        var chosen = new List<IScrollableItem>();
        var view = Open(view => view.ScrollingList.Show([new Entry("A"), new Entry("B"), new Entry("C")], chosen.Add));
        // This replaces A, B and C. The swipe then goes from D to E and reports E; merely showing
        // the list reports nothing, or chosen would hold more than one entry.
        view.ScrollingList.Show([new Entry("D"), new Entry("E")], chosen.Add);
        Swipe();
        Assert.Equal(["D", "E"], Texts(view));
        Assert.Equal([new Entry("E")], chosen);
        Assert.Equal([false, true], view.GetComponentsInChildren<PageDot>().Select(dot => dot.FilledImage.Active));

        // With one entry there is nothing to swipe to, so chosen keeps its single element and no
        // page dots remain.
        view.ScrollingList.Show([new Entry("F")], chosen.Add);
        Swipe();
        Assert.Single(chosen);
        Assert.Empty(view.GetComponentsInChildren<PageDot>());

        void Swipe()
        {
            _game.Settle();
            _game.Stage.Drag("pages", new(-500, 0));
            _game.Settle();
        }
    }

    [Fact]
    public void Stars_are_earned_open_or_absent_and_one_can_shine()
    {
        var stars = Add<StarTierComponentBlock>("StarRow");
        // Two of four gives two earned stars and two open ones, and the highlight adds a glow
        // between the first and the second. Pictures that are switched off are left out of the
        // comparison.
        stars.ShowWithActiveTiers(2, 4);
        stars.ShowHighlight(1);

        Assert.Equal(
            ["icons/star", "ui/glow", "icons/star", "ui/star_off", "ui/star_off"],
            stars.GetComponentsInChildren<Picture>().Where(picture => picture.Enabled).Select(picture => picture.Art!.Name));
    }

    [Theory]
    [InlineData(Availability.Draft | Availability.Breedery | Availability.Events, "Draws, Breeding", "Breed")]
    [InlineData(Availability.ArenaShop | Availability.Hatchery, "Arena shop")]
    [InlineData(Availability.AlphaChest | Availability.ArenaShop, "Raid chest")]
    [InlineData(Availability.Map, "Hearts won on the map")]
    [InlineData(Availability.Vip | Availability.AlphaChest, "This dragon only comes to members.")]
    [InlineData(Availability.None, "This dragon only shows itself on special occasions.")]
    [InlineData(Availability.Quests, "This dragon only shows itself on special occasions.")]
    public void The_player_reads_where_a_dragon_can_be_had(Availability availability, params string[] texts)
    {
        ApplicationFacade.RegisterModel<PlayerModel>();
        var block = Add<AvailabilityComponentBlock>("AvailabilityBlock");

        block.Show(availability, isGreen: false, static () => { });

        // The first label is skipped and so not checked. Some sources hide others: Vip wins over
        // AlphaChest, and AlphaChest over ArenaShop. Quests alone reads the same as None.
        Assert.Equal(texts, Texts(block).Skip(1));
    }

    [Fact]
    public void The_burst_of_a_bar_covers_one_step_and_tells_its_owner_when_to_fill_it()
    {
        var heard = new List<string?>();
        var effect = Templates.Get<ProgressBarEffect>(nameof(ProgressBarEffect)).Instantiate(_game.Model.PopupRoot);
        effect.SetScale(800, 5);
        effect.SetCallback(reached => heard.Add(AnimationEventUtil.GetText(reached)));

        _game.Stage.Run(frames: 90);

        // A width of 800 over 5 steps makes 160 for one step.
        Assert.Equal(160, effect.Transform.SizeDelta.X);
        Assert.Equal(["Unlock", "AnimEnd"], heard);
    }

    private static IEnumerable<string> Texts(Component root) => root.GetComponentsInChildren<Label>().Select(label => label.Text);

    private T Add<T>(string template) where T : Component => Templates.Get<T>(template).Instantiate(Open(static _ => { }).Grid.Anchor);

    private GenericPopupView Open(Action<GenericPopupView> fill)
    {
        _game.Manager.ShowPopup<FilledPopupHandler>(out var handler);
        // Set after ShowPopup has returned, so OnShow has to run later, while the game settles.
        // Called any earlier it would find Fill null and leave the popup empty.
        handler.Fill = fill;
        _game.Settle();
        return handler.PopupView;
    }

    /// <summary>
    /// Records compare by value, so a fresh Entry("E") equals the one that the list reports.
    /// </summary>
    private sealed record Entry(string Name) : IScrollableItem
    {
        public void Fill(GameObject visual) => visual.GetComponentInChildren<Label>()!.Text = Name;
    }

    private sealed class FilledPopupHandler : PopupHandlerBase<GenericPopupView>
    {
        public Action<GenericPopupView>? Fill { get; set; }

        public override bool CanBackOut => true;

        public override void OnShow() => Fill?.Invoke(PopupView);
    }
}
