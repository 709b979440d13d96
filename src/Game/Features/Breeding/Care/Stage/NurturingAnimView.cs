/*
 * Runs one show at a time as a routine, started by an event on the NurturingEventBus. Begin clears
 * what the last show left, brings the scenery close and starts Play, which wraps either Release or
 * RankUp and reports the end with SequenceComplete. Both shows wait for the dragon's Train event,
 * so that light and banner fit its leap. Cards, effect and banner stay in place after a show until
 * ResetAnimations removes them.
 */
using System.Collections;
using AudioSystem;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using static Kelvar.NurturingConfig;

namespace Kelvar;

/// <summary>Plays the two shows of the care screen: released dragons turning into strength, and a dragon growing by its training.</summary>
public sealed partial class NurturingAnimView : Component
{
    /// <summary>The moment of a dragon's leap at which it changes.</summary>
    public const string TrainEvent = "Train";

    /// <summary>A smaller shine for a dragon that has only learned something on its way to the next level.</summary>
    private const string LearnClip = "learn";

    /// <summary>
    /// With ten cards the fan takes about 10 * 0.06 + 0.55 = 1.15 seconds before the cards go.
    /// Further released dragons get no card.
    /// </summary>
    private const int MostCards = 10;
    private const float WhitenSeconds = 0.45f;
    private const float RecolorSeconds = 0.7f;

    /// <summary>How much faster dragons grow for whoever has just watched another one.</summary>
    private const float LaterPace = 1.5f;

    private static readonly WaitForSeconds ComingClose = new(0.35f);
    private static readonly WaitForSeconds BetweenCards = new(0.06f);
    private static readonly WaitForSeconds FanShown = new(0.55f);
    private static readonly WaitForSeconds LightsFly = new(0.2f);

    private readonly List<ReleasedCard> _cards = [];

    [Authored] private NurturingStage _stage;
    [Authored] private ReleasedCard _cardTemplate;
    [Authored] private RectTransform _cardSlideRoot;
    [Authored] private Label _dragonSelectedCountText;
    [Authored] private GameObject _grown;
    [Authored] private Label _grownText;
    [Authored] private StarTierComponentBlock _grownStars;
    [Authored] private GameObject _releaseAllAnim;
    [Authored] private GameObject _levelUpMfxTemplate;
    [Authored] private RankUpBackground _trainAnimTemplate;
    [Authored] private AudioEvent _cardSound;
    [Authored] private AudioEvent _burstSound;

    private Routine? _sequence;
    /// <summary>
    /// Either the shine of a release or the background of a training. It is kept here so that
    /// ResetAnimations can destroy it, even when a show is broken off.
    /// </summary>
    private GameObject? _effect;

    private static NurturingModel Model => ApplicationFacade.GetModel<NurturingModel>();

    private static NurturingEventBus Events => ApplicationFacade.GetEventBus<NurturingEventBus>();

    public void RegisterEvents(BusConnections connections)
    {
        connections.Connect(Events.BeginReleaseCardsSequence, OnBeginReleaseCardsSequence);
        connections.Connect(Events.BeginRankUpSequence, OnBeginRankUpSequence);
    }

    /// <summary>
    /// Can be called at any moment, also in the middle of a show or before a dragon or an
    /// environment is there.
    /// </summary>
    public void ResetAnimations()
    {
        // The routine is stopped first, or it could go on to add cards and effects after they are
        // cleared away.
        _sequence?.Stop();
        _cards.ForEach(static card => card.Discard());
        _cards.Clear();
        _effect?.Destroy();
        _effect = null;
        _releaseAllAnim.Active = _grown.Active = false;
        _dragonSelectedCountText.Text = "";
        _stage.SetFlash(0);
        // A training may have left the dragon at LaterPace.
        _stage.Dragon?.Timeline.Speed = 1;
        _stage.Environment?.SetClose(false);
    }

    /// <summary>
    /// The list is copied as the event comes in, because the body of Release doesn't run until the
    /// scenery is close. Changes to the model meanwhile don't touch the show.
    /// </summary>
    private void OnBeginReleaseCardsSequence() => Begin(Release([.. Model.ReleasedDragons.Take(MostCards)]));

    /// <summary>
    /// The dragon must already have its new tier by now, since RankUp compares it with the tier
    /// below.
    /// </summary>
    private void OnBeginRankUpSequence() => Begin(RankUp(Model.CurrentPlayerDragonData!));

    private void Begin(IEnumerator show)
    {
        // This has to come before SetClose(true) and the new routine, for it moves the scenery
        // back and stops whatever _sequence holds.
        ResetAnimations();
        _stage.Environment?.SetClose(true);
        Events.SequenceStarted.Invoke();
        _sequence = StartRoutine(Play(show));
    }

    private IEnumerator Play(IEnumerator show)
    {
        yield return ComingClose;
        // Looked up after the wait. Without a dragon the show is skipped, but SequenceComplete is
        // still sent, so that nobody who waits for it is left hanging.
        if (_stage.Dragon != null)
        {
            yield return show;
            yield return _stage.Dragon.WaitForStateEnd(LevelUpState);
            _dragonSelectedCountText.Text = "";
        }

        Events.SequenceComplete.Invoke();
    }

    private IEnumerator Release(List<ConsumedDragonIds> released)
    {
        yield return DoCardBuildupSequence(released);
        _cards.ForEach(static card => card.Go());

        // Sheep only go home, and nothing may look as if they burst.
        _releaseAllAnim.Active = released.Exists(static dragon => DragonDatabase.Get().GetDragonById(dragon.DragonId)!.Species != DragonSpecies.Sheep);
        _dragonSelectedCountText.Text = "";
        AudioPlayer.PlayOnce(_burstSound);
        yield return LightsFly;
        _effect = _levelUpMfxTemplate.Instantiate(_stage.Environment!.EffectRoot);
        // No level was gained, so the smaller clip is played.
        if (!Model.IsLevelUpInfoSet())
        {
            _effect.GetComponent<AnimationPlayer>()!.Play(LearnClip);
        }

        Events.AnimationsBus.LevelUpEvolve.Invoke();
        yield return _stage.Dragon!.WaitForEvent(TrainEvent);
        yield return Flash(0.6f, 0, RecolorSeconds);
    }

    private IEnumerator DoCardBuildupSequence(List<ConsumedDragonIds> released)
    {
        // Tells how many cards are coming and how many dragons may be released at once.
        _dragonSelectedCountText.Text = Numbers.Fill(
            LocalizationManager.GetLocalizedValue("nur_leveling_selected_dragons_subtitle"), released.Count, OrvaneConfig.LoadedConfig?.NurturingConfig?.ReleasingDragonsMaxCount);
        foreach (var (index, dragon) in released.Index())
        {
            // Each card goes into the list as soon as it exists, so that a reset between two cards
            // discards those already dealt.
            _cards.Add(_cardTemplate.Instantiate(_cardSlideRoot));
            _cards[^1].Come(DragonDatabase.Get().GetDragonById(dragon.DragonId)!, index, released.Count);
            AudioPlayer.PlayOnce(_cardSound);
            yield return BetweenCards;
        }

        yield return FanShown;
    }

    private IEnumerator RankUp(PlayerDragonData dragon)
    {
        // Read once for the whole show: it sets the pace here and decides at the end whether the
        // wings are shown.
        var isKnown = Model.SeenWithStar.Contains(true);
        var pace = isKnown ? LaterPace : 1;
        var (kind, form) = (dragon.Data!, dragon.Data!.GetForm(dragon.Tier));
        // Several tiers can share a form. If this tier has the same one as the tier below, no
        // model is loaded and the text speaks of a new star.
        var hasGrown = form != kind.GetForm(dragon.Tier - 1);
        if (hasGrown)
        {
            // The wait is set up before the loading is asked for, so that a model that is ready at
            // once isn't missed.
            var loaded = Events.NewTierModelLoadingComplete.GetYieldInstruction();
            Events.LoadNewTierModel.Invoke(dragon.Id, form);
            yield return loaded;
        }

        Events.AnimationsBus.RankUpEvolve.Invoke();
        _stage.Dragon!.Timeline.Speed = pace;
        yield return _stage.Dragon.WaitForEvent(TrainEvent);
        yield return DoRankUpBackgroundAnimation(kind.ClassType, pace);
        // The screen is fully white now, which hides the exchange of the models.
        Events.SwapDragonModels.Invoke(LevelUpState, TrainEvent);
        // Set again because _stage.Dragon may be another puppet after the swap, which doesn't know
        // the pace of the old one.
        _stage.Dragon.Timeline.Speed = pace;
        _grownText.Text = Numbers.Fill(LocalizationManager.GetLocalizedValue(hasGrown ? "nur_train_grown" : "nur_train_new_star"), LocalizationUtils.GetDragonName(dragon.Id));
        _grownStars.ShowWithActiveTiers(dragon.Tier, dragon.Tier);
        _grown.Active = true;
        AudioPlayer.PlayOnce(_burstSound);
        // From 1.4 it takes 0.4 / 1.4 of the time to fall to 1, so that at pace 1 it stays white
        // for 0.2 of the 0.7 seconds.
        yield return Flash(1.4f, 0, RecolorSeconds / pace);
        if (hasGrown && !isKnown)
        {
            yield return _stage.Dragon.WaitForStateEnd(LevelUpState);
            _stage.Dragon.Play(ShowWingsState);
            yield return _stage.Dragon.WaitForStateEnd(ShowWingsState);
        }
    }

    /// <summary>Ends at the moment of the change, when nothing but light is seen.</summary>
    private IEnumerator DoRankUpBackgroundAnimation(DragonClass dragonClass, float pace)
    {
        var background = _trainAnimTemplate.Instantiate(_stage.Environment!.EffectRoot);
        // Started before the whitening, so that both run side by side. The change is waited for
        // afterwards, with the screen held white.
        var change = background.Play(dragonClass, pace);
        _stage.Dragon!.Play(GatheringState);
        _effect = background.GameObject;
        yield return Flash(0, 1, WhitenSeconds / pace);
        yield return change;
    }

    /// <summary>Above 1 it stays white for a while.</summary>
    private IEnumerator Flash(float from, float to, float seconds)
    {
        for (var time = 0f; time < seconds; time += FrameTime.DeltaTime)
        {
            _stage.SetFlash(Math.Min(float.Lerp(from, to, time / seconds), 1));
            yield return null;
        }

        // The loop ends short of the last value, so it is set here exactly. Otherwise a faint
        // light would stay after fading, or the white would not quite cover the swap.
        _stage.SetFlash(to);
    }
}
