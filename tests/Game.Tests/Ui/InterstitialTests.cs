using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

public sealed class InterstitialTests : IDisposable
{
    private readonly TestNavigation _game = new();
    private readonly List<(string Id, bool ActionWanted)> _pressed = [];

    private KelvarNavigationManager Navigation => _game.Manager;

    private InterstitialGenericPopupView? View => Navigation.Model.CurrentPopup as InterstitialGenericPopupView;

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(InterstitialEventType.News, true)]
    [InlineData(InterstitialEventType.Gacha, true)]
    [InlineData(InterstitialEventType.SpecialOffer, false)]
    [InlineData(InterstitialEventType.OpenUrl, false)]
    public void The_button_closes_the_popup_when_it_leads_elsewhere(InterstitialEventType type, bool closes)
    {
        Show(new Event("A") { Type = type });

        _game.Stage.Tap("action");
        _game.Stage.Run(frames: 30);

        Assert.Equal(closes, View is null);
        Assert.Equal([("A", true)], _pressed);
    }

    [Fact]
    public void The_player_chooses_among_several_and_can_always_leave()
    {
        var second = new Event("B") { TemplateId = "Unheard of" };
        Show(new Event("A"), second, new Event("C") { IsActive = false });
        Assert.Equal("A", View!.CurrentItem!.TrackingId);

        Choose("B");
        Assert.Same(second, View.CurrentItem);
        Choose("C");
        Assert.Same(second, View.CurrentItem);
        Assert.Single(Kelvar.Engine.Stage.Current.PermanentScene.Roots.SelectMany(root => root.GetComponentsInChildren<ErrorPopupHandler>()));

        Stage.Current.FindComponent<ErrorPopupHandler>()!.ClosePopup();
        _game.Stage.Run(frames: 30);
        _game.Stage.Tap("close");
        _game.Stage.Run(frames: 30);
        Assert.Null(View);
    }

    [Fact]
    public void With_nothing_due_the_popup_closes_by_itself()
    {
        Show();

        Assert.Null(View);
    }

    private void Show(params IInterstitialEvent[] due)
    {
        Navigation.ShowPopup<InterstitialPopupHandler>(out var popup);
        popup.Initialize(new(due, (item, wanted) => _pressed.Add((item.TrackingId, wanted))));
        _game.Stage.Run(frames: 40);
    }

    private void Choose(string id)
    {
        View!.GetComponentsInChildren<InterstitialThumbnailComponentBlock>().First(thumbnail => thumbnail.InterstitialId == id).OnThumbnailPress();
        _game.Stage.Run(frames: 30);
    }

    private sealed class Event(string id) : IInterstitialEvent
    {
        public string TrackingId => id;

        public InterstitialEventType Type { get; init; }

        public string? TemplateId { get; init; }

        public string TitleLocalizationId => "global_loading";

        public string? SubtitleLocalizationId => null;

        public string? DescriptionLocalizationId => null;

        public bool ShowNewTag => false;

        public Sprite? DownloadedSprite => null;

        public bool IsActive { get; init; } = true;

        public TimeSpan? EndIn => null;

        public string GetButtonText() => "Go";
    }
}
