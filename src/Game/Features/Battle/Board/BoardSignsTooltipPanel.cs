/*
 * Turns a list of signs into tooltip content by cloning one template line for each, in list order.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Explains everything that lies on one gem.</summary>
public sealed partial class BoardSignsTooltipPanel : ToolTipPanel<IReadOnlyList<BoardSign>>
{
    [Authored] private RectTransform _lines;
    [Authored] private BoardSignLine _lineTemplate;

    protected override List<ComponentBlockBase> InitializeComponentBlocks() => [];

    /// <summary>
    /// Runs lazily: lines come into being only while the caller enumerates the result, and
    /// enumerating it twice would create them twice.
    /// </summary>
    protected override IEnumerable<GameObject> SetupContent(IReadOnlyList<BoardSign> signs)
    {
        foreach (var sign in signs)
        {
            var line = _lineTemplate.Instantiate(_lines);
            line.Show(sign);
            yield return line.GameObject;
        }
    }
}
