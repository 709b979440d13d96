using Kelvar.Data;

namespace Kelvar.Battle;

/// <summary>What the player has picked up in a battle so far, like things together and the rare ones first.</summary>
public sealed class LootBagContent : IInspectable
{
    private readonly List<LootItem> _shownContents = [];
    private int _nextReceivedIndex;

    public IReadOnlyList<LootItem> Contents => _shownContents;

    /// <summary>The bag keeps a copy, as stacking changes it and the battle still needs its drops.</summary>
    public void AddShownContent(LootItem? item)
    {
        if (item is null || _shownContents.Exists(item.StackOnto))
        {
            return;
        }

        var entry = item.Copy();
        entry.ReceivedOrderIndex = _nextReceivedIndex++;
        _shownContents.Add(entry);
        _shownContents.Sort();
    }
}
