/*
 * Shows one reward, either as an icon or, for a resource where there is a cell, in that cell. Each
 * display method looks up what it needs first and returns false before it changes anything when
 * nothing is found. A failed call therefore leaves the earlier reward standing, and whoever reuses
 * the slot has to call Clear first.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <summary>The place of what a mail brings. Each way of showing answers whether it could.</summary>
public sealed partial class MailRewardSlot : Component
{
    [Authored] private RewardIconUI _icon;

    /// <summary>Takes the resources, if there is one.</summary>
    [Authored] private GameObject? _cell;

    [Authored] private Picture? _cellIcon;
    [Authored] private Label? _cellAmount;

    /// <summary>
    /// Asks for the slot as well, since Clear switches off the slot itself and the flags below it
    /// may still be on.
    /// </summary>
    public bool ShowsIcon => GameObject.Active && _icon.GameObject.Active;

    public bool ShowsCell => GameObject.Active && _cell?.Active == true;

    public void Clear()
    {
        _icon.ResetImage();
        _icon.Clear();
        GameObject.Active = false;
    }

    public bool DisplayResourceCard(ResourceType resource, long amount)
    {
        if (AssetDatabase.ResourceIcons.GetIcon(resource)?.Icon is not { } art)
        {
            return false;
        }

        // Without a cell the resource falls back to the icon. The icon is set up in both cases,
        // but stays hidden while the cell is used.
        Show(inCell: _cell != null);
        _icon.SetupResource(resource, amount, showAmount: true);
        _cellIcon?.Art = art;
        _cellAmount?.Text = StringUtil.FormatLong(amount, ignoreThousandSymbol: true);
        return true;
    }

    public bool DisplayDragonCard(string? dragonId, long amount)
    {
        if (DragonDatabase.Get().GetDragonById(dragonId) is not { } kind)
        {
            return false;
        }

        Show(inCell: false);
        // The icon takes an int here, so the amount has to fit into one.
        _icon.SetupUI(kind, (int)amount, RewardComponentBlock.NoAmount);
        return true;
    }

    public bool DisplayTrustCard(string? dragonId, long amount)
    {
        if (DragonDatabase.Get().GetDragonById(dragonId) == null)
        {
            return false;
        }

        Show(inCell: false);
        _icon.SetupTrustForExploration(_icon.DragonCardContainer, dragonId, Numbers.Times(amount), activateGlow: false, inspectable: true, isLoot: false);
        return true;
    }

    public bool DisplayChest(string? chestId, string rewardGuid)
    {
        if (AssetDatabase.ChestTemplateAsset.GetChestInfo(chestId) == null)
        {
            return false;
        }

        Show(inCell: false);
        _icon.SetupChest(chestId, rewardGuid);
        return true;
    }

    /// <summary>
    /// May be told true only where there is a cell, otherwise the icon would go and nothing take
    /// its place.
    /// </summary>
    private void Show(bool inCell)
    {
        (GameObject.Active, _icon.GameObject.Active) = (true, !inCell);
        _cell?.Active = inCell;
    }
}
