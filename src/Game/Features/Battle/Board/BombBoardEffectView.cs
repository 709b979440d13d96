using System.Globalization;
using System.Numerics;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A keg that counts the turns until it goes off. When it is destroyed, the battle waits for its explosion.</summary>
public sealed class BombBoardEffectView : BoardEffectView
{
    private const float ScaleOfExplosion = 3.2f;
    private const int ExplosionShake = 4;

    private Action? _exploded;
    private bool _isDue;

    protected override void OnDestroyEffect(Action onDone)
    {
        if (this.IsAlive)
        {
            _exploded += onDone;
        }
        else
        {
            onDone();
        }
    }

    protected override void OnDestroyed() => _exploded?.Invoke();

    protected override void InternalDiminish(int durabilityRemoved, int totalDurability)
    {
        var turnsLeft = Math.Max(totalDurability - durabilityRemoved, 0);
        _isDue = totalDurability > 0 && turnsLeft == 0;
        SetText(totalDurability > 0 ? turnsLeft.ToString(CultureInfo.InvariantCulture) : "!");
    }

    /// <summary>One that is cleared away in time only falls apart.</summary>
    protected override void PlayExpiration()
    {
        if (_isDue)
        {
            Transform.LocalScale = new Vector3(ScaleOfExplosion, ScaleOfExplosion, 1);
            Transform.SetAsLastSibling();
            Layer.ShakeScreen(ExplosionShake);
        }
    }
}
