using Kelvar.Engine;
using static OmbrelNet.Localization.LocalizationManager;

namespace Kelvar;

/// <summary>The ways to end a wait: a button for runes, and beside it one for a video when there is one.</summary>
public sealed partial class SpeedUpButtons : Component
{
    private const string VideoSign = "<sprite=34>";

    /// <summary>The price comes where the wait was begun. Who clicks there once more, because he has noticed no change, doesn't mean to pay.</summary>
    private const double SecondsToLook = 2;

    [Authored] private Button _runes;
    [Authored] private Label _runesText;
    [Authored] private Button _video;
    [Authored] private Label _videoText;

    /// <summary>Whether the video's sign stands above the time instead of before it.</summary>
    [Authored] private bool _hasTwoLines;

    private PlacementCategory _placement = null!;
    private string _offer = "";
    private int _lastFrame = -1;
    private bool _isFree;

    public bool Interactable
    {
        set => _runes.Interactable = _video.Interactable = value;
    }

    /// <param name="timeLeft">Milliseconds.</param>
    /// <param name="offer">The text of the button for runes, with "{0}" for the price.</param>
    public void Show(PlacementCategory placement, int cost, long timeLeft, string offer = "popup_speedup_content_runes_btn")
    {
        (_placement, _isFree, _offer) = (placement, cost < 1, offer);
        GameObject.Active = true;
        Interactable = VideoSpeedUp.GetState(placement) != RewardVideoPlacementState.WaitingForReward;
        Refresh(cost, timeLeft);
    }

    /// <summary>With the time the price falls, and another video comes. Nobody has to watch one for what costs nothing.</summary>
    public void Refresh(int cost, long timeLeft)
    {
        var state = VideoSpeedUp.GetState(_placement);
        var sign = state == RewardVideoPlacementState.ReadyToCollect ? GetLocalizedValue("market_free_banner") : VideoSign;
        _video.GameObject.Active = state >= RewardVideoPlacementState.ReadyToWatch && cost > 0;
        _video.Interactable = _runes.Interactable;
        _videoText.Text = string.Join(_hasTwoLines ? "<br>" : " ", new[] { sign, VideoSpeedUp.GetEffectText(_placement, timeLeft) }.Distinct());
        _runesText.Text = cost < 1
            ? $"{GetLocalizedValue("spend_finish_now")}<br><size=36>{GetLocalizedValue("market_free_banner")}</size>"
            : Numbers.Fill(GetLocalizedValue(_offer), cost);
    }

    /// <summary>Whoever has news of the wait hides them, and shows them at once again.</summary>
    protected override void OnEnabled()
    {
        if (_lastFrame != FrameTime.FrameCount && !_isFree)
        {
            _runes.Renew(SecondsToLook);
        }
    }

    protected override void OnDisabled() => _lastFrame = FrameTime.FrameCount;
}
