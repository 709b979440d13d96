/*
 * Wraps a DragonSelection for use in a popup: entries are added, the tap actions set and the block
 * shown, and the caller then sets OnButtonSet on the returned entries.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>A list of dragons in a popup. The caller gives each entry the way to draw it.</summary>
public sealed partial class DragonSelectionComponentBlock : ComponentBlockBase
{
    [Authored] private DragonSelection _dragonSelection;

    public List<DragonSelection.ButtonData> ShowWithDragons(IEnumerable<DragonData> kinds, Action<string, DragonCardUI>? onSelected, Action<IInspectable>? onInspected) =>
        ShowWith(_dragonSelection.AddDragons(kinds, updateCount: true), onSelected, onInspected);

    public List<DragonSelection.ButtonData> ShowWithDragons(
        IEnumerable<PlayerDragonData> dragons, Action<string, DragonCardUI>? onSelected, Action<IInspectable>? onInspected) =>
        ShowWith(_dragonSelection.AddDragons(dragons, updateCount: true), onSelected, onInspected);

    public override void ResetState() => _dragonSelection.Clear();

    /// <summary>
    /// The actions belong to the whole list, so a later call replaces them for earlier entries too.
    /// Entries are appended; ResetState must come between two separate lists.
    /// </summary>
    private List<DragonSelection.ButtonData> ShowWith(List<DragonSelection.ButtonData> entries, Action<string, DragonCardUI>? onSelected, Action<IInspectable>? onInspected)
    {
        _dragonSelection.SetOnClickActions(onSelected, onInspected);
        Show();
        return entries;
    }
}
