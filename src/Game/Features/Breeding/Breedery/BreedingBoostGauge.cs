using System.Numerics;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The boost as a bar of five steps, with the stars of the rarity that it favours and the time until it lapses.</summary>
public sealed partial class BreedingBoostGauge : Component
{
    public const int MaxBoost = BreedingPair.MaxBoost;

    /// <summary>Units a second that the glow moves for each point of its speed.</summary>
    private const float GlowPace = 60;

    private static readonly float[] GlowSpeeds = [0, 3, 4, 5, 6, 9];

    [Authored] private RectTransform _bar;

    /// <summary>Uncovers the bar's colours and its glow from the left.</summary>
    [Authored] private RectTransform _fill;

    [Authored] private RectTransform _glow;
    [Authored] private Picture _heart;
    [Authored] private Label _caption;
    [Authored] private StarTierComponentBlock _stars;
    [Authored] private Label[] _smallTexts = [];
    [Authored] private Label[] _largeTexts = [];
    [Authored] private TimerComponent _timer;
    [Authored] private GameObject _infoButton;
    [Authored] private ProgressBarEffect _stepEffectTemplate;

    private ProgressBarEffect? _stepEffect;
    private int _shownBoost;

    private static BreedingModel Model => ApplicationFacade.GetModel<BreedingModel>();

    /// <summary>A step that is being celebrated stays empty until its moment.</summary>
    public void SetupBoostGauge(bool showInfoButton, bool showTimer)
    {
        if (Model.HasBoostLapsed())
        {
            Model.ResetOddsBoost();
        }

        var (boost, remaining) = (Model.GetLatestBoostState().BreedingOddsBoost, Model.GetTimeRemaining());
        if (!_stepEffect.IsAlive)
        {
            SetSlider(boost);
        }

        // The stars of a pair's rarest babies end the sentence, which has an end of its own without a pair.
        _caption.Text = LocalizationManager.GetLocalizedValue((Model.HighestPossibleRarity == DragonRarity.Invalid, boost > 0) switch
        {
            (true, false) => "breed_boost_caption",
            (true, true) => "breed_boost_caption_now",
            (false, false) => "breed_boost_caption_pair",
            (false, true) => "breed_boost_caption_pair_now",
        });
        _stars.ShowWithActiveTiers((int)Model.HighestPossibleRarity + 1, (int)Model.HighestPossibleRarity + 1);
        _infoButton.Active = showInfoButton;
        _timer.SetTime(showTimer && boost > 0 ? remaining * TimeModel.MsToSeconds : 0, () => SetupBoostGauge(showInfoButton, showTimer));
    }

    /// <summary>Lets the latest step fill under a burst.</summary>
    public void PlayBarVfx()
    {
        var boost = Math.Min(Model.GetLatestBoostState().BreedingOddsBoost, MaxBoost);
        if (boost < 1)
        {
            return;
        }

        Clear();
        SetSlider(boost - 1);
        _stepEffect = _stepEffectTemplate.Instantiate(_bar);
        _stepEffect.Transform.Position = _largeTexts[boost - 1].Transform.Position;
        _stepEffect.SetScale(_bar.Size.X, MaxBoost);
        _stepEffect.SetCallback(reached => OnMfxAnimationEvent(reached, boost));
    }

    public void Clear()
    {
        _stepEffect?.GameObject.Destroy();
        _stepEffect = null;
    }

    /// <summary>The whole bar explains itself, not only its small button.</summary>
    public void OnInfoButtonClicked()
    {
        if (_infoButton.Active)
        {
            ApplicationFacade.GetEventBus<TooltipEventBus>().ShowBreedingOddsTooltip.Invoke();
        }
    }

    protected override void OnDisabled() => Clear();

    protected override void OnFrame()
    {
        if (_shownBoost > 0)
        {
            var way = _bar.Size.X + _glow.Size.X;
            _glow.AnchoredPosition = new Vector2((float)(FrameTime.GameTime * GlowSpeeds[_shownBoost] * GlowPace % way) - _glow.Size.X, 0);
        }
    }

    private static string TextOfStep(int step) => Numbers.Percent((double)OrvaneConfig.BreedBoostIncrement * step);

    private void OnMfxAnimationEvent(AnimationEvent reached, int boost)
    {
        if (reached.Name == "Unlock")
        {
            SetSlider(boost);
        }
        else if (reached.Name == "AnimEnd")
        {
            Clear();
        }
    }

    private void SetSlider(int boost)
    {
        _shownBoost = Math.Clamp(boost, 0, MaxBoost);
        _fill.SizeDelta = _fill.SizeDelta with { X = _bar.Size.X * _shownBoost / MaxBoost };
        _heart.Color = Color.White.WithAlpha(boost > 0 ? 1 : 0.55f);
        for (var step = 1; step <= MaxBoost; step++)
        {
            var (small, large) = (_smallTexts[step - 1], _largeTexts[step - 1]);
            small.Text = large.Text = TextOfStep(step);
            (small.GameObject.Active, large.GameObject.Active) = (step > _shownBoost, step == _shownBoost);
        }
    }
}
