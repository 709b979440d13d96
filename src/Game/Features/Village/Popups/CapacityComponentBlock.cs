/*
 * Puts two counts side by side, the same amount against the present capacity and against the
 * future one, with an icon for the kind of capacity.
 */
using Kelvar.Engine;

namespace Kelvar;

/// <summary>How many eggs or dragons the player has, of how many fit now and of how many would.</summary>
public sealed partial class CapacityComponentBlock : ComponentBlockBase
{
    /// <summary>
    /// Only the capacity is coloured, since the tag opens after the slash. With 12 held, room for
    /// 20 now and 25 later, the two texts read 12/20 and 12/25.
    /// </summary>
    private const string CurrentFormat = "{0}/<color=#F33220>{1}";
    private const string FutureFormat = "<style=green-arrow>{0}/<color=#63F559>{1}";

    [Authored] private ImageComponentBlock _icon;
    [Authored] private TextComponentBlock _currentCount;
    [Authored] private TextComponentBlock _futureCount;
    [Authored] private Sprite _eggSprite;
    [Authored] private Sprite _rosterSprite;

    public void ShowCapacity(UpsellPopupHandler.CapacityStruct capacity, CapacityType capacityType)
    {
        _currentCount.Show(Numbers.Fill(CurrentFormat, capacity.CurrentAmount, capacity.CurrentCapacity));
        _futureCount.Show(Numbers.Fill(FutureFormat, capacity.CurrentAmount, capacity.FutureCapacity));
        if (capacityType is CapacityType.Egg or CapacityType.Roster)
        {
            _icon.ShowWithImage(capacityType == CapacityType.Egg ? _eggSprite : _rosterSprite, null);
        }
        else
        {
            // Other capacity types have no sprite here, so the icon is hidden while both counts
            // stay.
            _icon.Hide();
        }

        Show();
    }

    public override void ResetState() => HideAndReset(_currentCount, _futureCount, _icon);
}
