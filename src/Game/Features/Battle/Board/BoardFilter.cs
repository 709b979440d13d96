using Kelvar.Engine;

namespace Kelvar;

/// <summary>Dims a part of the battle, and keeps the pointer from it, while the player has nothing to do there.</summary>
public sealed partial class BoardFilter : Component
{
    [Authored] private Picture _image;
    [Authored] private float _fadeTime = 0.33f;

    private Action? _callback;
    private float _targetFilterOpacity;
    private float _opacity;

    public bool IsShown { get; private set; }

    /// <summary>A fade that is still under way counts as done.</summary>
    public void Toggle(bool show, Action callback)
    {
        Finish();
        IsShown = show;
        _image.CatchesPointer = show;
        _callback = callback;
        Fade(0);
    }

    protected override void OnCreated()
    {
        _targetFilterOpacity = _image.Color.A;
        _image.CatchesPointer = false;
        Fade(0);
    }

    protected override void OnFrame()
    {
        if (_callback is not null)
        {
            Fade(FrameTime.DeltaTime / (IsShown ? _fadeTime : -_fadeTime));
        }
    }

    private void Fade(float change)
    {
        _opacity = Math.Clamp(_opacity + change, 0, 1);
        _image.Color = _image.Color.WithAlpha(_opacity * _targetFilterOpacity);
        _image.Enabled = IsShown || _opacity > 0;
        if (_opacity == (IsShown ? 1 : 0))
        {
            Finish();
        }
    }

    private void Finish()
    {
        var callback = _callback;
        _callback = null;
        callback?.Invoke();
    }
}
