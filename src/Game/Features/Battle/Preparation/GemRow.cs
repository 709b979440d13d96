using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A few gems side by side, which stand for their colours.</summary>
public sealed partial class GemRow : Component
{
    [Authored] private Picture[] _gems = [];

    public void Show(IReadOnlyList<TileColor> colors)
    {
        foreach (var (index, gem) in _gems.Index())
        {
            gem.GameObject.Active = index < colors.Count;
            gem.Art = index < colors.Count ? AssetDatabase.GetDragonsCardAssets(colors[index])?.Gem.LoadSync() : null;
        }
    }
}
