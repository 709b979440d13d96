/*
 * Tests when a tooltip opens and closes, and what taps, drags and the wheel do to the things
 * around and beneath it. The constructor starts a TestGame with its views; requests go out through
 * the tooltip event bus, and the shared view tells whether a tooltip is visible. Tests of input
 * open a room from inline markup, put its canvas on the popup layer, ask for a tooltip and then
 * move the stage's hands. Frames have to run between the steps, since a tap that comes soon after
 * the opening doesn't close the tooltip. Cards and resource icons are checked here as well.
 */
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class TooltipTests : IDisposable
{
    private readonly TestGame _game = new();

    public TooltipTests() => _game.StartWithViews();

    private static TooltipView View => ApplicationFacade.GetModel<KelvarNavigationModel>().TooltipView!;

    private static TooltipEventBus Requests => ApplicationFacade.GetEventBus<TooltipEventBus>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void One_tooltip_is_open_until_the_player_taps_beside_it_or_goes_back()
    {
        Assert.False(View.IsVisible());
        Requests.ShowResourceTooltip.Invoke(ResourceType.Rune, false);
        Requests.ShowResourceTooltip.Invoke(ResourceType.Egg, false);
        // The second request takes the place of the first, and the one for a bundle changes
        // nothing: the icon is still that of the egg.
        Requests.ShowResourceTooltip.Invoke(ResourceType.Bundle, false);
        _game.Stage.Run();
        Assert.Equal(AssetDatabase.ResourceIcons.GetIcon(ResourceType.Egg)!.Icon.LoadSync(), _game.Stage.FindAll("TooltipView/head/icon").Single().GetComponent<Picture>()!.Art);

        // Quests, tasks and the arena have yet to open for him, and the shop is empty.
        Assert.Equal(["FromBattles"], View.GetComponentsInChildren<SourceChip>().Select(static chip => chip.Transform.Parent!.GameObject.Name));

        _game.Stage.Press(Key.Back);
        Assert.False(View.IsVisible());

        Requests.ShowResourceTooltip.Invoke(ResourceType.Coin, false);
        // Without these frames the tap would come too early to close the tooltip, as the test with
        // the double click shows.
        _game.Stage.Run(frames: 18);
        var beside = new System.Numerics.Vector2(0, 900);
        _game.Stage.Hands.MoveTo(beside);
        _game.Stage.Hands.PressButton();
        _game.Stage.Hands.ReleaseButton();
        _game.Stage.Run();
        Assert.False(View.IsVisible());
    }

    /// <summary>
    /// Every tap closes the tooltip, but just the button that lies free beside it also gets its
    /// click. The other rows hit, in order, a button under the tooltip, the cover that fills the
    /// room, one that is mostly hidden, and a close button.
    /// </summary>
    [Theory]
    [InlineData(400, -800, "beside")]
    [InlineData(0, 0, "")]
    [InlineData(-400, -800, "")]
    [InlineData(-500, 0, "")]
    [InlineData(0, -800, "")]
    public void A_tap_does_at_once_what_the_player_sees_beside_a_tooltip(int x, int y, string does)
    {
        var room = _game.Stage.Open("""
            <template name='Room' fill='0'>
              <button id='cover' fill='0'><touch fill='0'/></button>
              <button id='below' size='200 200'><touch fill='0'/></button><button id='beside' size='200 200' at='400 -800'><touch fill='0'/></button>
              <use id='leave' template='CloseButton' at='0 -800'/>
              <button id='mostlyBelow' size='300 200' at='-400 0'><touch fill='0'/></button>
            </template>
            """);
        room.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Popups;
        var heard = "";
        foreach (var name in new[] { "cover", "below", "beside", "mostlyBelow", "leave" })
        {
            _game.Stage.Find<Button>(name).Click.AddListener(() => heard += name);
        }

        Requests.ShowResourceTooltip.Invoke(ResourceType.Egg, false);
        TapAt(x, y);
        // The names heard are joined, so a second button that was clicked too would show up in the
        // text.
        Assert.Equal((does, false), (heard, View.IsVisible()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_tells_about_itself_at_every_tap_closes_its_tooltip_too(bool isHeldFirst)
    {
        OpenQuestion();
        // Three presses on the same spot open, close and open again. Select is lazy, so each press
        // happens when the comparison asks for its result, in that order.
        Assert.Equal([true, false, true], new[] { isHeldFirst, false, false }.Select(isHeld =>
        {
            // A press of 40 frames counts as holding, one of a single frame as a tap.
            TapAt(-300, -800, isHeld ? 40 : 1);
            return View.IsVisible();
        }));
    }

    [Fact]
    public void Who_asks_by_a_double_click_gets_time_to_read()
    {
        OpenQuestion();
        TapAt(-300, -800);
        // Six frames after the first tap instead of the usual 60: the same tap would close the
        // tooltip later on, but now it stays.
        TapAt(-300, -800, wait: 6);
        Assert.True(View.IsVisible());
    }

    /// <summary>
    /// A y of 0 lies on the tooltip and -800 beside it. Scrolling must work at both places, by
    /// dragging and by the wheel, and close the tooltip.
    /// </summary>
    [Theory]
    [InlineData(-800, true)]
    [InlineData(-800, false)]
    [InlineData(0, true)]
    [InlineData(0, false)]
    public void Who_goes_on_through_a_list_below_a_tooltip_has_read_it(int y, bool drags)
    {
        var room = _game.Stage.Open("<template name='Room' fill='0'><scroll id='list' fill='0'><column anchor='top' size='1152 0'><touch min='1152 4000'/></column></scroll></template>");
        room.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Popups;
        var list = _game.Stage.Find<ScrollView>("list");
        Requests.ShowResourceTooltip.Invoke(ResourceType.Egg, false);
        _game.Stage.Run(frames: 30);

        _game.Stage.Hands.MoveTo(new(400, y));
        if (drags)
        {
            // The drag is spread over frames, a short move and then a longer one, so that the list
            // sees a movement and not a tap.
            _game.Stage.Hands.PressButton();
            _game.Stage.Run();
            _game.Stage.Hands.MoveTo(new(400, y + 60));
            _game.Stage.Run();
            _game.Stage.Hands.MoveTo(new(400, y + 200));
            _game.Stage.Hands.ReleaseButton();
        }
        else
        {
            _game.Stage.Hands.TurnWheel(new(0, -1));
        }

        _game.Stage.Run(frames: 20);
        // The list starts at its top, which is position 1, so anything less means that it has
        // moved.
        Assert.Equal((true, false), (list.VerticalNormalizedPosition < 1, View.IsVisible()));
    }

    /// <summary>
    /// Over the tooltip the wheel leaves the first page, 0, where it is; beside it the wheel turns
    /// to page 1.
    /// </summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(-800, 1)]
    public void The_wheel_turns_no_page_that_a_tooltip_hides(int y, int page)
    {
        var room = _game.Stage.Open("""
            <template name='Room' fill='0'>
              <pages id='pages' size='1152 2048'><row anchor='left'><touch size='1152 2048'/><touch size='1152 2048'/></row></pages>
            </template>
            """);
        room.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Popups;
        Requests.ShowResourceTooltip.Invoke(ResourceType.Egg, false);
        _game.Stage.Run(frames: 30);

        _game.Stage.Hands.MoveTo(new(0, y));
        _game.Stage.Hands.TurnWheel(new(0, -1));
        _game.Stage.Run(frames: 20);
        Assert.Equal(page, _game.Stage.Find<PageView>("pages").SelectedIndex);
    }

    [Fact]
    public void A_card_tells_about_its_resource_and_keeps_nothing_of_the_one_before()
    {
        var card = Templates.Get<ResourceCardUI>("RewardCard").Instantiate(View.Transform, active: true);
        card.SetCard(ResourceType.Coin, 1500, isFull: true, locked: true);
        Assert.Equal("<style=box-earned>×1,500</style>", _game.Stage.Find<Label>("amount").Text);
        Assert.NotNull(_game.Stage.Find<Picture>("rim").Material);

        // The same card is filled a second time: the style around the amount and the material of
        // the rim from the first call must both be gone.
        card.SetCard(ResourceType.Fish, 3, isFull: false, locked: false);
        Assert.Equal("×3", _game.Stage.Find<Label>("amount").Text);
        Assert.Null(_game.Stage.Find<Picture>("rim").Material);
        Assert.Equal(Swatches.ResourceCard.GetFrame(ResourceType.Fish).Color, _game.Stage.Find<Picture>("rim").Color);

        // Invokes the click directly, without the hands, so neither place nor timing of a tap
        // matters.
        card.GetComponent<UIHoldableButton>()!.Click.Invoke();
        Assert.True(View.IsVisible());
    }

    [Fact]
    public void Every_resource_that_can_be_won_has_a_picture_of_its_own()
    {
        // The real icons must have no problem, and a medal must not count as something to be won.
        Assert.Empty(AssetDatabase.ResourceIcons.FindProblems());
        Assert.DoesNotContain(ResourceType.Medal, AssetDatabase.ResourceIcons.GetLootableResourceTypes());

        var icons = new GameObject().AddComponent<ResourceIcons>();
        var coin = AssetDatabase.ResourceIcons.GetIcon(ResourceType.Coin)!.Icon;
        // A set made to be wrong: coins twice with the same picture and an egg without one. That
        // gives three problems, and none of the types counts as loot.
        icons.Icons = [new() { Type = ResourceType.Coin, Icon = coin }, new() { Type = ResourceType.Coin, Icon = coin }, new() { Type = ResourceType.Egg }];
        Assert.Equal(3, icons.FindProblems().Count());
        Assert.Empty(icons.GetLootableResourceTypes());
    }

    /// <summary>Something that tells about itself when it is tapped or held.</summary>
    private void OpenQuestion()
    {
        var room = _game.Stage.Open("<template name='Room' fill='0'><button id='ask' size='200 200' at='-300 -800'><touch fill='0'/></button></template>");
        room.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Popups;
        var button = _game.Stage.Find<Button>("ask");
        // Tap and hold both ask for the same tooltip, which lets the tests compare a long first
        // press with a short one.
        button.Click.AddListener(Ask);
        button.HoldEnter.AddListener(Ask);

        static void Ask() => Requests.ShowResourceTooltip.Invoke(ResourceType.Egg, false);
    }

    /// <summary>
    /// Waits first, then presses for the given number of frames. The default wait of 60 lets an
    /// open tooltip accept the tap, and the last frame lets the release take effect before the
    /// caller looks.
    /// </summary>
    private void TapAt(int x, int y, int frames = 1, int wait = 60)
    {
        _game.Stage.Run(frames: wait);
        _game.Stage.Hands.MoveTo(new(x, y));
        _game.Stage.Hands.PressButton();
        _game.Stage.Run(frames);
        _game.Stage.Hands.ReleaseButton();
        _game.Stage.Run();
    }
}
