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
        Assert.Equal(AssetDatabase.ResourceIcons.GetIcon(ResourceType.Egg)!.Icon.LoadSync(), _game.Stage.Find<Transform>("head").Find("icon")!.GetComponent<Picture>()!.Art);

        // Quests, tasks and the arena have yet to open for him.
        Assert.Equal(["FromBattles", "FromShop"], View.GetComponentsInChildren<SourceChip>().Select(static chip => chip.Transform.Parent!.GameObject.Name));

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
    public void A_tap_beside_a_tooltip_does_what_it_hits_unless_that_has_opened_it_or_costs_something_or_nobody_aims_at_it()
    {
        var room = _game.Stage.Open("""
            <template name='Room' fill='0'>
              <button id='surroundings' fill='0'><touch fill='0'/></button>
              <button id='way' size='480 200' at='-300 -800'><touch fill='0'/></button>
              <button id='about' size='200 200' at='-400 -800'><touch fill='0'/></button>
              <button id='other' size='200 200' at='400 -800'><touch fill='0'/></button>
              <button id='dear' size='200 200' at='400 -500'><touch fill='0'/><label text='Learn &lt;sprite=2&gt;50'/></button>
            </template>
            """);
        room.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Popups;
        var heard = new List<string>();
        foreach (var name in new[] { "surroundings", "way", "about", "other", "dear" })
        {
            _game.Stage.Find<Button>(name).Click.AddListener(() => heard.Add(name));
        }

        _game.Stage.Find<Button>("about").Click.AddListener(() => Requests.ShowResourceTooltip.Invoke(ResourceType.Egg, false));
        foreach (var (x, y) in new[] { (-400, -800), (-400, -800), (-400, -800), (0, -800), (-400, -800), (400, -500), (-400, -800), (-100, -800), (-100, -800), (-400, -800), (400, -800) })
        {
            _game.Stage.Run(frames: 60);
            _game.Stage.Hands.MoveTo(new(x, y));
            _game.Stage.Hands.PressButton();
            _game.Stage.Run();
            _game.Stage.Hands.ReleaseButton();
            _game.Stage.Run();
            heard.Add(View.IsVisible() ? "open" : "closed");
        }

        Assert.Equal("about open closed about open closed about open closed about open closed way closed about open other closed", string.Join(' ', heard));
    }

    /// <summary>A tap on a card that has no other use would tell the same again.</summary>
    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void A_tap_on_the_card_that_was_held_closes_what_it_has_told(bool canBeChosen, int choices)
    {
        var (chosen, card) = (0, ApplicationFacade.GetResource<DragonCardPool>().Get());
        var room = _game.Stage.Open("<template name='Room' fill='0'><object id='place' at='-400 -800'/></template>");
        room.GetComponentInParent<Canvas>()!.SortingLayer = SortingLayer.Popups;
        card.PlaceUnder(_game.Stage.Find<RectTransform>("place"));
        card.DragonId = "beltu_hushbell";
        card.GetOrCreateInspector().ReadyInspection(new DragonData(), static _ => Requests.ShowResourceTooltip.Invoke(ResourceType.Egg, false));
        card.EventBus.ButtonClick.Connect(canBeChosen ? (_, _) => chosen++ : null);
        _game.Stage.Run(frames: 60);

        Press(frames: 40);
        Assert.True(View.IsVisible());
        Press(frames: 2);
        Assert.Equal((false, choices), (View.IsVisible(), chosen));

        void Press(int frames)
        {
            _game.Stage.Hands.MoveTo(Inspection.MiddleOf(card.Transform));
            _game.Stage.Hands.PressButton();
            _game.Stage.Run(frames);
            _game.Stage.Hands.ReleaseButton();
            _game.Stage.Run(frames: 60);
        }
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
