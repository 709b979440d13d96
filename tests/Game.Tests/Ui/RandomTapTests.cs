/*
 * Taps, popups, screen changes and the back key are thrown at the navigation in an order drawn
 * from a seeded random, after which everything must close again. The constructor builds a game
 * with three small screens and fills it with interstitials. The test then alternates between one
 * random act and a few frames of running, closes patiently what is left, and asserts that no
 * popup, banner, motion or block remains. All draws come from a single Random, so an added or
 * removed draw changes the whole run that follows it for that seed.
 */
using System.Numerics;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Ui;

/// <summary>A player who taps anywhere, faster than anything can open.</summary>
public sealed class RandomTapTests : IDisposable
{
    /// <summary>
    /// Counts the random acts, and also caps the tries to close what they left, so that a popup
    /// that won't close ends in a failed assertion and not in an endless loop.
    /// </summary>
    private const int Steps = 700;

    private static readonly Type[] Screens = [typeof(ATestView), typeof(BTestView), typeof(SmallTestView)];

    /// <summary>
    /// Each screen gets a template of its own name that holds just the component of that name, so a
    /// type added to Screens needs nothing more here.
    /// </summary>
    private readonly TestNavigation _game = new(Screens.Select(screen =>
        (screen.Name, $"<template name=\"{screen.Name}\"><component type=\"{screen.Name}\"/></template>")));

    private readonly TestInterstitials _interstitials;

    public RandomTapTests()
    {
        _interstitials = new(_game);
        _interstitials.Offer("new player", runes: 6);
        _interstitials.Add("offer", """ "temp": "Bargain", "it": "spe", "fid": "deal" """);
        _interstitials.Add("dragon", """ "temp": "Dragon", "it": "gac", "fid": "draw_epic", "drg": "skyvo_rubyfloat|BIN_DRAGONS" """);
        _interstitials.Add("page", """ "temp": "News", "it": "url", "fid": "https://example.org" """);
        _interstitials.Add("ended", """ "temp": "Quests", "it": "que" """, hours: 1);
        ApplicationFacade.RegisterModel<NurturingModel>().LevelUpInformation = new() { DragonUid = "mine", XpCap = 1, MaxTier = 4, AbilityUpgraded = true };
        _interstitials.Schedule.Now = TestInterstitials.Hour;
        // Answers a purchase at once by calling both callbacks in this order. Adding delegates
        // lets either one be null, but not both.
        ApplicationFacade.GetEventBus<ShopEventBus>().BuyInterstitialOffer.Connect(purchase => (purchase.Callback + purchase.RewardSequenceCallback)!());
    }

    private KelvarNavigationManager Navigation => _game.Manager;

    private GameObject Everything => Navigation.Model.ContextRoot!.GameObject;

    public void Dispose()
    {
        // The story is static and would otherwise carry over into the next test.
        TestScreen.Story.Clear();
        _interstitials.Dispose();
        _game.Dispose();
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Taps_of_any_speed_lead_into_no_dead_end(int seed)
    {
        var random = new Random(seed);
        for (var step = 0; step < Steps; step++)
        {
            Act(random);
            // In the first fifty of each hundred steps 0 to 3 frames pass, in the rest 0 to 23.
            // With zero frames two acts fall into the same frame, before anything could react to
            // the first.
            _game.Stage.Run(frames: random.Next(step % 100 < 50 ? 4 : 24));
        }

        GetOutOfEverything();

        var model = Navigation.Model;
        Assert.Equal((0, 0, 0), (model.PopupStack.Count, model.TopBannerQueue.Count, CorePopup.OpenCount));
        Assert.Empty(Everything.GetComponentsInChildren<PopupMotion>());
        Assert.Empty(Everything.GetComponentsInChildren<ComponentBlockBase>());
        Assert.Null(_interstitials.Model.View);
        // Nothing may be left at the origin of the stage that a pointer would still hit.
        Assert.Empty(FindAt(Vector2.Zero));
    }

    private void Act(Random random)
    {
        // Numbers 13 to 25 have no case and become taps, as do 5, 6, 10 and 12 when their guard
        // fails. So at least half of the acts are taps, and the guards keep the rarer acts rare.
        switch (random.Next(26))
        {
            case 0:
                // The handler comes back before its popup has been answered, so its texts and
                // follow-ups are set after the call to show it.
                Navigation.ShowPopup<ConfirmationPopupHandler>(out var confirmation);
                (confirmation.ShowClose, confirmation.MessageText) = (true, "Message");
                confirmation.Question.Then(() => Navigation.ShowPopup<InfoPopupHandler>());
                break;
            case 1:
                Navigation.ShowPopup<YesNoPopupHandler>(out var question);
                question.Question.Otherwise(Navigation.BackOut);
                break;
            case 2:
                Navigation.ShowPopup<ActionPopupHandler>(out var action);
                // Either no action at all or one that reports its end immediately, while the popup
                // may still be opening.
                action.Action = random.Next(2) == 0 ? null : done => done("global_loading");
                break;
            case 3 or 4:
                // The draw needs four unseen items or more, which is why the constructor adds that
                // many.
                InterstitialImplementation.ShowInterstitial(_interstitials.Parameters(_interstitials.Model.UnseenInterstitialItems[random.Next(4)]));
                break;
            case 5 when random.Next(4) == 0:
                Navigation.EnqueueTopBanner<TestNoticeHandler>(out _).AddFulfilled(_ => Navigation.DoShowAllTopBanners());
                break;
            case 6 when random.Next(4) == 0:
                ApplicationFacade.GetResource<ErrorPopupPool>().Get().Show(ErrorType.Unknown);
                break;
            case 7:
                Navigation.GoToView(Screens[random.Next(Screens.Length)]);
                break;
            case 8:
                Navigation.BackOut();
                break;
            case 9:
                _game.Stage.Press(Key.Back);
                break;
            case 10 when random.Next(5) == 0:
                Navigation.ClearContext();
                break;
            case 11:
                new TestMail { Type = random.GetItems(Enum.GetValues<MailboxItemType>(), 1)[0], ExpirationTime = 0 }.Show(Navigation);
                break;
            case 12 when random.Next(2) == 0:
                Navigation.ShowPopup<LevelUpPopupHandler>(out var levelUp);
                levelUp.PlayerDragonData = new() { Id = "skyvo_rubyfloat", AbilityRank = 2 };
                break;
            default:
                TapAnything(random);
                break;
        }
    }

    /// <summary>A patient player answers errors and new levels by their buttons, and closes the rest with the back key, one thing at a time.</summary>
    private void GetOutOfEverything()
    {
        _game.Settle();
        var model = Navigation.Model;
        // Each round closes one thing and then waits until the game has settled, as the next round
        // decides by what is open then.
        for (var tries = 0; tries < Steps && (CorePopup.OpenCount > 0 || model.CurrentPopup != null || model.IsToolTipDisplayed()); tries++)
        {
            // Errors go first. The pattern matches one button or more and takes the last, while an
            // empty list falls through to the next branch.
            if (model.ErrorPopupRoot!.GameObject.GetComponentsInChildren<Button>() is [.., var topmost])
            {
                Tap(topmost);
            }
            else if (!model.IsToolTipDisplayed() && model.CurrentPopup?.GetComponentsInChildren<LevelProgressComponentBlock>() is [_])
            {
                Tap(model.CurrentPopup.GetComponentsInChildren<Button>()[^1]);
            }
            else
            {
                _game.Stage.Press(Key.Back);
            }

            _game.Stage.Run(seconds: 1);
            _game.Settle();
        }

        // The count is taken once, so the loop ends even if a banner fails to leave the queue.
        for (var banners = model.TopBannerQueue.Count; banners > 0; banners--)
        {
            Navigation.DoShowAllTopBanners();
            _game.Stage.Run(seconds: 6);
            _game.Settle();
        }
    }

    /// <summary>A random button that is in sight, more often one of the last, whatever lies over it.</summary>
    private void TapAnything(Random random)
    {
        var buttons = Everything.GetComponentsInChildren<Button>();
        if (buttons.Count > 0)
        {
            // The inner draw sets how far back the outer one may reach. Of four buttons the last
            // is hit in 25 of 48 cases, the first in 1 of 16. An empty list must be kept out, as
            // it has no last element.
            Tap(buttons[^(1 + random.Next(1 + random.Next(buttons.Count)))]);
        }
    }

    /// <summary>Anything but the button that ends the game.</summary>
    private void Tap(Button button)
    {
        // Only the centre of the button is used, so the press goes to a place and not to the
        // button itself.
        var place = StageSpace.ToStage(button.Transform.TransformPoint(new Vector3(button.Transform.Rect.Center, 0)));
        // Looks at everything under that point, so a tap is also dropped when the quit button is
        // merely beneath something else.
        if (FindAt(place).Exists(static found => found.Name == "quit"))
        {
            return;
        }

        var input = _game.Stage.Stage.Input;
        input.MovePointer(place);
        input.PressPointer();
        // The stage runs between press and release, so that they don't arrive together.
        _game.Stage.Run();
        input.ReleasePointer();
    }

    private List<GameObject> FindAt(Vector2 position)
    {
        var found = new List<GameObject>();
        _game.Stage.Stage.Pointer.FindAt(position, found);
        return found;
    }
}
