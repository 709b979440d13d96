using System.Globalization;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A keg that counts the turns until it goes off. When it is destroyed, the battle waits for its explosion.</summary>
public sealed class BombBoardEffectView : BoardEffectView
{
    private Action? _exploded;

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

    protected override void InternalDiminish(int durabilityRemoved, int totalDurability) =>
        SetText(totalDurability > 0 ? Math.Max(totalDurability - durabilityRemoved, 0).ToString(CultureInfo.InvariantCulture) : "!");
}
