using System.Collections;
using System.Numerics;
using Kelvar.Engine;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>What a top banner shows. It slides in, and the player can swipe it away to either side.</summary>
public partial class NotificationComponentBlock : ComponentBlockBase
{
    private const float SwipeLength = 75;
    private const float LongestClip = 0.5f;

    [Authored] private AnimationPlayer _bannerAnimation;
    [Authored] private ScrollView _uiScrollable;

    private Vector2 _originalPosition;

    /// <summary>While false, the banner stays although its time is over.</summary>
    protected bool _canClose = true;

    public virtual void OnShow()
    {
        Show();
        Transform.RebuildLayout();
        _originalPosition = _uiScrollable.Content.AnchoredPosition;
        _uiScrollable.Changed.RemoveListener(ExitOnScroll);
        _uiScrollable.Changed.AddListener(ExitOnScroll);
        _bannerAnimation.Play("up");
    }

    /// <summary>To be stepped once a frame. A banner that was swiped away or had to make way is gone already.</summary>
    public IEnumerator AnimateClose()
    {
        while (!_canClose && GameObject.ActiveInHierarchy)
        {
            yield return null;
        }

        if (GameObject.ActiveInHierarchy)
        {
            yield return Play("down");
            Hide();
        }
    }

    public override void ResetState()
    {
        _uiScrollable.Changed.RemoveListener(ExitOnScroll);
        _uiScrollable.Content.AnchoredPosition = Vector2.Zero;
        _canClose = true;
    }

    private void ExitOnScroll(Vector2 position)
    {
        var moved = _uiScrollable.Content.AnchoredPosition.X - _originalPosition.X;
        if (MathF.Abs(moved) > SwipeLength)
        {
            _uiScrollable.Changed.RemoveListener(ExitOnScroll);
            StartRoutine(CloseSideways(moved < 0 ? "left" : "right"));
        }
        else
        {
            _uiScrollable.Content.AnchoredPosition = _originalPosition;
        }
    }

    private IEnumerator CloseSideways(string clip)
    {
        yield return Play(clip);
        HideAndReset();

        // Otherwise the next one would wait for its time, and it would come again if it had to make way meanwhile.
        GetComponentInParent<TopBannerViewBase>()?.CurrentHandler?.Close();
    }

    /// <summary>Takes no longer than is seen: popups and screens wait their turn behind a banner that leaves.</summary>
    private IEnumerator Play(string clip)
    {
        if (!_bannerAnimation.IsPlayingClip(clip))
        {
            _bannerAnimation.Play(clip);
        }

        var latest = new WaitForSecondsRealtime(LongestClip);
        while (_bannerAnimation.IsPlayingClip(clip) && latest.KeepWaiting)
        {
            yield return null;
        }
    }
}
