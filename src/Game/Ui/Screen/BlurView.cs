using System.Collections;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// The blurred still of the screen behind popups. It fades in and out, and lets touches through as soon as it is on its way out.
/// </summary>
public sealed partial class BlurView : Component
{
    private const float FadeSeconds = 0.14f;

    private readonly HashSet<object> _owners = [];
    private Backdrop _image = null!;
    private CanvasGroup _group = null!;

    /// <summary>The blur stays for as long as somebody wants it.</summary>
    public void Show(object owner)
    {
        _owners.Add(owner);
        if (!GameObject.Active)
        {
            GameObject.Active = true;
            _group.Alpha = 0;
        }

        FadeTo(1);
    }

    public void Hide(object owner)
    {
        _owners.Remove(owner);
        if (_owners.Count == 0 && GameObject.Active)
        {
            FadeTo(0);
        }
    }

    /// <summary>Takes the still anew, such as when something that was in it has gone.</summary>
    public void Refresh()
    {
        _image.Enabled = false;
        _image.Enabled = true;
    }

    protected override void OnCreated()
    {
        _image = GameObject.GetOrAddComponent<Backdrop>();
        _group = GameObject.GetOrAddComponent<CanvasGroup>();
    }

    private void FadeTo(float alpha)
    {
        StopAllRoutines();
        _group.CatchesPointer = alpha > 0;
        StartRoutine(Fade(alpha));
    }

    private IEnumerator Fade(float target)
    {
        while (_group.Alpha != target)
        {
            yield return null;
            var step = FrameTime.UnscaledDeltaTime / FadeSeconds;
            _group.Alpha = target > _group.Alpha ? MathF.Min(target, _group.Alpha + step) : MathF.Max(target, _group.Alpha - step);
        }

        GameObject.Active = target > 0;
    }
}
