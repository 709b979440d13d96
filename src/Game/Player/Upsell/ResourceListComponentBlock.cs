/*
 * Lays out a row of resources by copying an authored card for each entry, and each copy fills in
 * its own icon and amount.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>Resources with their amounts, side by side.</summary>
public sealed partial class ResourceListComponentBlock : ComponentBlockBase
{
    [Authored] private ResourceCard _card;

    /// <summary>
    /// Adds to the cards that are already there, so ResetState has to come before another call if
    /// the old ones are to go.
    /// </summary>
    public void Show(IReadOnlyDictionary<ResourceType, int> resources)
    {
        foreach (var (type, amount) in resources)
        {
            _card.Instantiate(Transform).Show(type, amount);
        }

        Show();
    }

    /// <summary>
    /// The cards were created under this block's transform, so removing its children clears the
    /// row.
    /// </summary>
    public override void ResetState() => Transform.DestroyChildren();
}

/// <summary>A resource and how much of it.</summary>
public sealed partial class ResourceCard : Component
{
    [Authored] private Picture _icon;
    [Authored] private Label _amount;

    public void Show(ResourceType type, int amount)
    {
        // A type without an icon leaves the picture without art.
        _icon.Art = AssetDatabase.ResourceIcons.GetIcon(type)?.Icon;
        _amount.Text = StringUtil.FormatLong(amount, ignoreThousandSymbol: true);
    }
}
