using System.Collections;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// The blurred still of the screen behind popups. It fades in and out, and lets touches through as soon as it begins to fade out.
/// </summary>
public sealed partial class BlurView : Component
{
    /// <summary>The still is this many times smaller than half the screen.</summary>
    public const float Divider = 2.5f;

    private const float FadeSeconds = 0.14f;

    /// <summary>How long it waits at most for what may follow a popup.</summary>
    private const float PatienceSeconds = 0.6f;

    private readonly HashSet<object> _owners = [];
    private Backdrop _image = null!;
    private CanvasGroup _group = null!;
    private Routine? _fading;

    /// <summary>Whether another popup comes after the one that leaves, or may come with the server's answer.</summary>
    private static bool IsMoreExpected =>
        ApplicationFacade.GetModel<KelvarNavigationModel>().ComingPopups.Any(static popup => popup.CanDisplayBlur()) || ScreenGate.IsDeedOpen;

    /// <summary>Whether it stays only for what may come next.</summary>
    public bool IsLingering => GameObject.Active && _owners.Count == 0 && _group.CatchesPointer;

    /// <summary>Set before it is shown, the still is taken a frame later.</summary>
    public bool WaitFrameForRender { get; set; }

    /// <summary>The blur stays for as long as somebody wants it.</summary>
    public void Show(object owner)
    {
        _owners.Add(owner);
        if (!GameObject.Active)
        {
            GameObject.Active = true;
            _group.Alpha = 0;
        }

        _group.CatchesPointer = true;
        FadeTo(1);
    }

    public void Hide(object owner)
    {
        _owners.Remove(owner);
        if (_owners.Count == 0 && GameObject.Active)
        {
            FadeTo(0, Linger());
        }
    }

    /// <summary>Takes the still anew in the next frame if it is seen, such as when something that was in it goes.</summary>
    public void Refresh()
    {
        if (GameObject.ActiveInHierarchy)
        {
            WaitFrameForRender = true;
            StartRoutine(YieldRenderToTexture());
        }
    }

    /// <summary>Takes the still of this very frame. It holds only what lies below, never a popup.</summary>
    public void RenderToTexture()
    {
        _image.Enabled = true;
        _image.Retake();
    }

    public IEnumerator YieldRenderToTexture()
    {
        yield return null;
        if (WaitFrameForRender)
        {
            RenderToTexture();
            WaitFrameForRender = false;
        }
    }

    protected override void OnCreated()
    {
        _image = GameObject.GetOrAddComponent<Backdrop>();
        _image.Resolution = (int)(StageSpace.Size.Y / 2 / Divider);
        _image.Enabled = false;
        _group = GameObject.GetOrAddComponent<CanvasGroup>();
    }

    protected override void OnEnabled()
    {
        if (WaitFrameForRender)
        {
            StartRoutine(YieldRenderToTexture());
        }
        else
        {
            RenderToTexture();
        }
    }

    protected override void OnDisabled() => _image.Enabled = false;

    private void FadeTo(float alpha, IEnumerator? delay = null)
    {
        _fading?.Stop();
        _fading = StartRoutine(Fade(alpha, delay));
    }

    /// <summary>Between two popups the bright screen would only flash up. What the first one asks for is done right after it has begun to leave.</summary>
    private static IEnumerator Linger()
    {
        yield return null;
        for (var time = 0f; time < PatienceSeconds && IsMoreExpected; time += FrameTime.SteadyDeltaTime)
        {
            yield return null;
        }
    }

    private IEnumerator Fade(float target, IEnumerator? delay)
    {
        yield return delay;
        _group.CatchesPointer = target > 0;
        while (_group.Alpha != target)
        {
            yield return null;
            var step = FrameTime.SteadyDeltaTime / FadeSeconds;
            _group.Alpha = target > _group.Alpha ? MathF.Min(target, _group.Alpha + step) : MathF.Max(target, _group.Alpha - step);
        }

        GameObject.Active = target > 0;
    }
}
