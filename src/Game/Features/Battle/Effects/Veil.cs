using Kelvar.Engine;

namespace Kelvar;

/// <summary>A colour that lies over a part of the screen for as long as anybody asks for it.</summary>
public sealed partial class Veil : Component
{
    [Authored] private Picture _picture;
    [Authored] private Color _color;
    [Authored] private float _fadeIn = 0.15f;
    [Authored] private float _fadeOut = 0.25f;

    /// <summary>Whether it keeps the pointer from what it hides, until it begins to fade.</summary>
    [Authored] private bool _catchesPointer;

    private Color _tint;
    private int _requests;
    private float _strength;

    public void Show(Color? color = null)
    {
        _requests++;
        _color = color ?? _color;
        _tint = _strength > 0 ? _tint : _color;
        _picture.Enabled = true;
        Fade(0);
    }

    public void Hide() => _requests--;

    protected override void OnCreated() => _picture.Enabled = false;

    protected override void OnFrame()
    {
        if (_picture.Enabled)
        {
            Fade(FrameTime.DeltaTime / (_requests > 0 ? _fadeIn : -_fadeOut));
            _picture.Enabled = _requests > 0 || _strength > 0;
        }
    }

    private void Fade(float change)
    {
        _strength = Math.Clamp(_strength + change, 0, 1);
        _picture.CatchesPointer = _catchesPointer && _requests > 0;

        // Who asks while it still lies there from somebody else turns its colour, without a jump.
        _tint = Color.Lerp(_tint, _color, Math.Clamp(change, 0, 1));
        _picture.Color = _tint.WithAlpha(_tint.A * _strength);
    }
}
