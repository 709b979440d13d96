using Kelvar.Battle;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>
/// The ground that an enemy holds, as wide as the columns whose shots reach it. It flares up when a shot strikes, also one that lands beside the
/// figure. For longer it would only be a stain between the enemies.
/// </summary>
public sealed partial class EnemyGround : Component
{
    [Authored] private Picture _shape;
    [Authored] private float _fadeTime = 0.2f;

    private float _opacity;

    public void Flare() => _opacity = 1;

    /// <param name="middle">Where the dragon stands, in columns from the middle of the board.</param>
    public void Cover(BattleDragonModel dragon, float middle, float columnWidth)
    {
        List<int> columns = [.. Enumerable.Range(0, BattleSystem.GridWidth).Where(dragon.IsOver)];
        Transform.AnchoredPosition = Transform.AnchoredPosition with { X = (((columns[0] + columns[^1] + 1 - BattleSystem.GridWidth) / 2f) - middle) * columnWidth };
        _shape.Transform.Size = _shape.Transform.Size with { X = columns.Count * columnWidth };
        _shape.Color = AssetDatabase.GetTileColorsAssets("gems")!.GetColor(dragon.ElementColor).WithAlpha(0);
    }

    protected override void OnFrame()
    {
        _opacity = Math.Max(0, _opacity - (FrameTime.DeltaTime / _fadeTime));
        _shape.Color = _shape.Color.WithAlpha(_opacity);
    }
}
