using Kelvar.Data;
using Kelvar.Engine;
using OmbrelNet.Localization;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Stands in the place of the raid's card until the next alpha comes, and says who that will be.</summary>
public sealed partial class WorldAlphaDetailWaiting : Component
{
    [Authored] private TimerComponent _timer;
    [Authored] private Picture _guildIcon;
    [Authored] private Label _alphaName;
    [Authored] private RectTransform _cardAnchor;

    private DragonCardUI? _card;
    private DragonData? _alpha;

    /// <param name="timeToNextAlpha">Milliseconds.</param>
    public void Setup(long timeToNextAlpha)
    {
        RaidDisplay.ShowGuildIcon(_guildIcon);
        ShowAlpha(DragonDatabase.Get().GetDragonById(ApplicationFacade.GetModel<WorldAlphaModel>().GetCurrentWorldAlphaId()));

        // A second more, so that the raid has begun when the tab looks again.
        _timer.SetTime(
            timeToNextAlpha > 0 ? (timeToNextAlpha * TimeModel.MsToSeconds) + 1 : 0,
            ApplicationFacade.GetEventBus<WorldAlphaEventBus>().UpdateAlphaDetailView.Invoke,
            WorldAlphaDetail.GetTimerText(LocalizationManager.GetLocalizedValue("global_starts_in")));
    }

    public void OnAlphaPressed()
    {
        if (_alpha != null)
        {
            RaidDisplay.Describe(_alpha);
        }
    }

    public void ClearCard() => DragonCardPool.GiveBack(ref _card);

    protected override void OnDestroyed() => ClearCard();

    private void ShowAlpha(DragonData? alpha)
    {
        ClearCard();
        _alpha = alpha;
        _card = alpha == null ? null : RaidDisplay.ShowCard(alpha, _cardAnchor);
        _alphaName.Text = alpha == null ? LocalizationManager.GetLocalizedValue("raid_next") : LocalizationUtils.GetDragonName(alpha.Id!);
    }
}
