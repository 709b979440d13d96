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
        Requests.ShowResourceTooltip.Invoke(ResourceType.Bundle, false);
        _game.Stage.Run();
        Assert.Equal(AssetDatabase.ResourceIcons.GetIcon(ResourceType.Egg)!.Icon.LoadSync(), _game.Stage.FindAll("TooltipView/head/icon").Single().GetComponent<Picture>()!.Art);

        // Quests, tasks and the arena have yet to open for him, and the shop is empty.
        Assert.Equal(["FromBattles"], View.GetComponentsInChildren<SourceChip>().Select(static chip => chip.Transform.Parent!.GameObject.Name));

        _game.Stage.Press(Key.Back);
        Assert.False(View.IsVisible());

        Requests.ShowResourceTooltip.Invoke(ResourceType.Coin, false);
        _game.Stage.Run(frames: 18);
        var beside = new System.Numerics.Vector2(0, 900);
        _game.Stage.Hands.MoveTo(beside);
        _game.Stage.Hands.PressButton();
        _game.Stage.Hands.ReleaseButton();
        _game.Stage.Run();
        Assert.False(View.IsVisible());
    }

    [Fact]
    public void A_tap_that_closes_a_tooltip_does_nothing_else()
    {
        var room = _game.Stage.Open("<template name='Room' fill='0'><button id='below' size='200 200' at='400 -800'><touch fill='0'/></button></template>");
        room.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Popups;
        var heard = new List<string>();
        _game.Stage.Find<Button>("below").Click.AddListener(() => heard.Add("below"));
        Requests.ShowResourceTooltip.Invoke(ResourceType.Egg, false);
        for (var tap = 0; tap < 2; tap++)
        {
            _game.Stage.Run(frames: 60);
            _game.Stage.Hands.MoveTo(new(400, -800));
            _game.Stage.Hands.PressButton();
            _game.Stage.Run();
            _game.Stage.Hands.ReleaseButton();
            _game.Stage.Run();
            heard.Add(View.IsVisible() ? "open" : "closed");
        }

        Assert.Equal(["closed", "below", "closed"], heard);
    }

    [Fact]
    public void A_tap_on_a_button_beside_a_tooltip_presses_it_unless_it_has_opened_the_tooltip()
    {
        var room = _game.Stage.Open("""
            <template name='Room' fill='0'>
              <use id='ask' template='BlueButton' at='-300 -800'/><use id='open' template='GreenButton' at='300 -800'/>
            </template>
            """);
        room.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Popups;
        var opened = 0;
        _game.Stage.Find<Button>("ask").Click.AddListener(() => Requests.ShowResourceTooltip.Invoke(ResourceType.Egg, false));
        _game.Stage.Find<Button>("open").Click.AddListener(() => opened++);

        Assert.Equal([(true, 0), (false, 0), (true, 0), (false, 1)], new[] { -300, -300, -300, 300 }.Select(x =>
        {
            _game.Stage.Run(frames: 60);
            _game.Stage.Hands.MoveTo(new(x, -800));
            _game.Stage.Hands.PressButton();
            _game.Stage.Run();
            _game.Stage.Hands.ReleaseButton();
            _game.Stage.Run();
            return (View.IsVisible(), opened);
        }));
    }

    [Theory]
    [InlineData(-800, true, true)]
    [InlineData(-800, false, true)]
    [InlineData(0, false, false)]
    public void Who_goes_on_through_a_list_beside_a_tooltip_has_read_it(int y, bool drags, bool goesOn)
    {
        var room = _game.Stage.Open("<template name='Room' fill='0'><scroll id='list' fill='0'><column anchor='top' size='1152 0'><touch min='1152 4000'/></column></scroll></template>");
        room.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Popups;
        var list = _game.Stage.Find<ScrollView>("list");
        Requests.ShowResourceTooltip.Invoke(ResourceType.Egg, false);
        _game.Stage.Run(frames: 30);

        _game.Stage.Hands.MoveTo(new(400, y));
        if (drags)
        {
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
        Assert.Equal((goesOn, !goesOn), (list.VerticalNormalizedPosition < 1, View.IsVisible()));
    }

    [Fact]
    public void A_card_tells_about_its_resource_and_keeps_nothing_of_the_one_before()
    {
        var card = Templates.Get<ResourceCardUI>("RewardCard").Instantiate(View.Transform, active: true);
        card.SetCard(ResourceType.Coin, 1500, isFull: true, locked: true);
        Assert.Equal("<style=box-earned>×1,500</style>", _game.Stage.Find<Label>("amount").Text);
        Assert.NotNull(_game.Stage.Find<Picture>("rim").Material);

        card.SetCard(ResourceType.Fish, 3, isFull: false, locked: false);
        Assert.Equal("×3", _game.Stage.Find<Label>("amount").Text);
        Assert.Null(_game.Stage.Find<Picture>("rim").Material);
        Assert.Equal(Swatches.ResourceCard.GetFrame(ResourceType.Fish).Color, _game.Stage.Find<Picture>("rim").Color);

        card.GetComponent<UIHoldableButton>()!.Click.Invoke();
        Assert.True(View.IsVisible());
    }

    [Fact]
    public void Every_resource_that_can_be_won_has_a_picture_of_its_own()
    {
        Assert.Empty(AssetDatabase.ResourceIcons.FindProblems());
        Assert.DoesNotContain(ResourceType.Medal, AssetDatabase.ResourceIcons.GetLootableResourceTypes());

        var icons = new GameObject().AddComponent<ResourceIcons>();
        var coin = AssetDatabase.ResourceIcons.GetIcon(ResourceType.Coin)!.Icon;
        icons.Icons = [new() { Type = ResourceType.Coin, Icon = coin }, new() { Type = ResourceType.Coin, Icon = coin }, new() { Type = ResourceType.Egg }];
        Assert.Equal(3, icons.FindProblems().Count());
        Assert.Empty(icons.GetLootableResourceTypes());
    }
}
