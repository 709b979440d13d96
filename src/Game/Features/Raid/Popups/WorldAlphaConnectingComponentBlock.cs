/*
 * Shows the loading step of the raid model as a bar, a count and a line of text. Show takes hold
 * of the model and draws the current step; from then on OnFrame polls it and redraws only on a
 * change. ResetState lets go of the model, which stops the polling.
 */
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;
using LoadingSteps = Kelvar.WorldAlphaModel.LoadingSteps;

namespace Kelvar;

/// <summary>The guild's banner, and how far the way into the raid has come.</summary>
public sealed partial class WorldAlphaConnectingComponentBlock : ComponentBlockBase
{
    [Authored] private Picture _guildIcon;
    [Authored] private TextSlicedSlider _progress;
    [Authored] private Label _stepText;

    private WorldAlphaModel? _model;
    private LoadingSteps _shownStep;

    public override void Show()
    {
        _model = ApplicationFacade.GetModel<WorldAlphaModel>();
        RaidDisplay.ShowGuildIcon(_guildIcon);
        ShowStep(_model.CurrentBattleLoadingStep);
        base.Show();
    }

    public override void ResetState() => _model = null;

    protected override void OnFrame()
    {
        if (_model != null && _model.CurrentBattleLoadingStep != _shownStep)
        {
            ShowStep(_model.CurrentBattleLoadingStep);
        }
    }

    private void ShowStep(LoadingSteps step)
    {
        _shownStep = step;
        // The step's number drives all three: at 2 the count starts with "2/" and the text key
        // ends in "step2".
        _progress.SetValue((int)step, (int)LoadingSteps.TotalStepCount);
        _progress.SetText(RaidDisplay.Format("{0}/{1}", (int)step, (int)LoadingSteps.TotalStepCount));
        _stepText.Text = LocalizationManager.GetLocalizedValue($"global_guild_alpha_connecting_step{(int)step}");
    }
}
