using System.Numerics;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

/// <summary>A player who taps anywhere, faster than anything can open.</summary>
public sealed class RandomTapTests : IDisposable
{
    private const int Steps = 700;

    private readonly TestNavigation _game = new();

    private KelvarNavigationManager Navigation => _game.Manager;

    public static TheoryData<int> Seeds => [1, Random.Shared.Next()];

    public void Dispose() => _game.Dispose();

    [Theory]
    [MemberData(nameof(Seeds), DisableDiscoveryEnumeration = true)]
    public void Taps_of_any_speed_lead_into_no_dead_end(int seed)
    {
        TestContext.Current.TestOutputHelper!.WriteLine($"Seed {seed}");
        var random = new Random(seed);
        for (var step = 0; step < Steps; step++)
        {
            Act(random);
            _game.Stage.Run(frames: random.Next(8));
        }

        // A patient player gets out of everything: back closes what is left, one thing at a time.
        _game.Settle();
        for (var i = Navigation.Model.PopupStack.Count; i > 0; i--)
        {
            Navigation.BackOut();
            _game.Stage.Run(frames: 30);
        }

        Assert.Empty(Navigation.Model.PopupStack);
        Assert.Empty(Navigation.Model.PopupRoot!.GameObject.GetComponentsInChildren<GenericPopupView>());
        Assert.Empty(Navigation.Model.PopupRoot.GameObject.GetComponentsInChildren<ComponentBlockBase>());
        Assert.False(Navigation.Model.PopupBlur!.GameObject.Active);
        Assert.Empty(FindAt(Vector2.Zero));
    }

    private void Act(Random random)
    {
        switch (random.Next(8))
        {
            case 0:
                Navigation.ShowPopup<ConfirmationPopupHandler>(out var confirmation);
                (confirmation.ShowClose, confirmation.MessageText) = (true, "Message");
                confirmation.ButtonCallback = () => Navigation.ShowPopup<InfoPopupHandler>();
                break;
            case 1:
                Navigation.ShowPopup<YesNoPopupHandler>(out var question);
                question.CancelCallback = Navigation.BackOut;
                break;
            case 2:
                Navigation.ShowPopup<ActionPopupHandler>(out var action);
                action.Action = done => done("global_loading");
                break;
            case 3:
                Navigation.BackOut();
                break;
            case 4 when random.Next(10) == 0:
                Navigation.ClearContext();
                break;
            default:
                TapAnything(random);
                break;
        }
    }

    /// <summary>The middle of a random button that is in sight, whatever lies over it.</summary>
    private void TapAnything(Random random)
    {
        var buttons = Navigation.Model.PopupRoot!.GameObject.GetComponentsInChildren<Button>();
        if (buttons.Count == 0)
        {
            return;
        }

        var place = buttons[random.Next(buttons.Count)].Transform;
        var input = _game.Stage.Stage.Input;
        input.MovePointer(StageSpace.ToStage(place.TransformPoint(new Vector3(place.Rect.Center, 0))));
        input.PressPointer();
        _game.Stage.Run();
        input.ReleasePointer();
    }

    private List<GameObject> FindAt(Vector2 position)
    {
        var found = new List<GameObject>();
        _game.Stage.Stage.Pointer.FindAt(position, found);
        return found.FindAll(static it => it.GetComponentInParent<Canvas>() is { SortingLayer: SortingLayer.Popups });
    }
}
