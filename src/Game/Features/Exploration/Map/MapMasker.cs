using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Cloud that lies on the flanks of a terrace until the player gets there, and then drifts off to both sides.</summary>
public sealed partial class MapMasker : Component
{
    public const float MaxBurn = 5;

    private const float Drift = 0.4f;

    [Authored] private CanvasGroup _veil;
    [Authored] private float _revealDuration = 1;

    private float _burnAmount;
    private bool _isRevealing;

    /// <summary>The height from which on a node counts as being there.</summary>
    [Authored]
    public float LiftsAt { get; set; }

    public void ShowMapDirectly() => UpdateBurnAmount(MaxBurn);

    public void ShowMapWithAnimation() => _isRevealing = _burnAmount < MaxBurn;

    /// <param name="value">0 is all cloud, <see cref="MaxBurn"/> none.</param>
    public void UpdateBurnAmount(float value)
    {
        _burnAmount = Math.Min(value, MaxBurn);
        var share = Easing.GetEasingFunction(EasingType.QuadEaseInOut)(_burnAmount / MaxBurn);
        _veil.Alpha = 1 - share;
        Transform.LocalScale = new Vector3(1 + (Drift * share), 1, 1);
        GameObject.Active = _burnAmount < MaxBurn;
        _isRevealing &= GameObject.Active;
    }

    protected override void OnFrame()
    {
        if (_isRevealing)
        {
            UpdateBurnAmount(_burnAmount + (MaxBurn * FrameTime.DeltaTime / _revealDuration));
        }
    }
}
