/*
 * Builds a row of stunValue steps and lights them as the count rises. ShowWithGem has to come
 * first, since it makes the steps and stores the sprite with which ShowStunCounterWithFill lights
 * them. Count keeps the last value shown, so that the next call can tell which steps are new.
 */
using System.Numerics;
using Kelvar.Engine;
using OmbrelNet.Localization;

namespace Kelvar;

/// <summary>Which colour stuns an alpha, and how many tiles of it have hit so far.</summary>
public sealed partial class StunCounterComponentBlock : ComponentBlockBase
{
    [Authored] private Label _stunCount;
    [Authored] private Picture _gem;
    [Authored] private Picture _stepTemplate;
    [Authored] private RectTransform _steps;
    [Authored] private GameObject _fullGlow;

    private Sprite? _litStep;

    public int Count { get; private set; }

    public void ShowWithGem(Sprite? gem, Sprite litStep, int stunValue)
    {
        (_gem.Art, _litStep) = (gem, litStep);
        _steps.DestroyChildren();
        // Centres the row on 0: with a width of 200 and 4 steps the pitch is 50, and x runs
        // through -75, -25, 25 and 75.
        var pitch = _steps.Size.X / stunValue;
        for (var i = 0; i < stunValue; i++)
        {
            var step = _stepTemplate.Instantiate(_steps).Transform;
            step.AnchoredPosition = new Vector2((i - ((stunValue - 1) / 2f)) * pitch, 0);
            step.Size = step.Size with { X = pitch * 1.2f };
        }

        ResetState();
        Show();
    }

    public void ShowStunCounterWithFill(int stunCount)
    {
        var steps = _steps.GetComponentsInChildren<Picture>(includeInactive: true);
        for (var i = 0; i < steps.Count; i++)
        {
            steps[i].Art = i < stunCount ? _litStep : _stepTemplate.Art;
            // Going from 1 to 3 plays the steps at index 1 and 2 only; a falling count plays none.
            if (i >= Count && i < stunCount)
            {
                steps[i].GetComponent<AnimationPlayer>()?.Play();
            }
        }

        // It stays full for as long as the stun lasts, and nobody should wait for another one.
        Count = stunCount;
        _fullGlow.Active = stunCount > 0 && stunCount >= steps.Count;
        _stunCount.Text = _fullGlow.Active ? LocalizationManager.GetLocalizedValue("battle_ui_stun_lasts") : Numbers.OutOf(stunCount, steps.Count);
    }

    public override void ResetState() => ShowStunCounterWithFill(0);
}
